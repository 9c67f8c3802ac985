import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';
import { POSITION_TIMEOUT_MS } from './gpsFix';

export interface MotionPoint extends GpsPosition {
  readonly timeStamp: string;
}

/** Positions tremble: those that lie so near each other are one place. */
const SAME_PLACE_METRES = 5;
/** A slow walker's positions make good more of his steps' way than this, those that drift around a treadmill less. */
const MIN_GPS_SHARE = 1 / 4;
/** It takes so long to tell drift from a slow walk. Most phones have a new position every second. */
const POSITIONS_PER_MINUTE = 60;

/** What the phone has counted by some moment of the workout. */
interface Progress {
  readonly steps: number;
  /** Milliseconds of movement. */
  readonly activeMs: number;
}

/** Where the positions have stood since some moment, and the way up to there. */
interface Anchor extends Progress {
  readonly point: GpsPosition;
  readonly metres: number;
}

interface RouteSample {
  /** The way up to a point of the line. */
  readonly metres: number;
  readonly anchor: Anchor;
  /** Milliseconds of movement up to there. */
  readonly activeMs: number;
  /** Whether the steps have told the way up to there. */
  readonly usesSteps: boolean;
}

/**
 * The way of a workout: that of its positions. While none comes, or they don't leave their place, the steps tell how it
 * goes on, and what they have told stays. A new position costs the same after two hours as after two minutes.
 */
export class WorkoutRoute {
  private readonly corrector = GpsCorrector.getInstance();
  private readonly line: MotionPoint[] = [];
  /** One for each point of the line. */
  private readonly samples: RouteSample[] = [];

  constructor(private readonly stepsToMetres: (steps: number) => number) {}

  /** A copy, as it is now. */
  get points(): readonly MotionPoint[] {
    return this.line.slice();
  }

  getMetresAt(progress: Progress): number {
    const lastSample = this.samples.at(-1);
    return lastSample
      ? this.getLongerDistance(lastSample.metres, lastSample, progress)
      : this.stepsToMetres(progress.steps);
  }

  add(point: MotionPoint, progress: Progress): void {
    this.corrector.addPosition(this.line, point);
    this.samples.length = this.line.length - 1;
    this.samples.push(this.createSample(point, progress));
  }

  private createSample(point: GpsPosition, progress: Progress): RouteSample {
    const { activeMs } = progress;
    const previousPoint = this.line.at(-2);
    const lastSample = this.samples.at(-1);
    if (!previousPoint || !lastSample) {
      const metres = this.stepsToMetres(progress.steps);
      return { metres, anchor: { ...progress, point, metres }, activeMs, usesSteps: false };
    }
    const gpsMetres = lastSample.metres + this.getDistanceMetres(previousPoint, point);
    // What held before this position came decides: a phone may go on telling its last one all through a tunnel.
    const usesSteps = this.shouldUseSteps(lastSample, progress);
    if (this.getDistanceMetres(lastSample.anchor.point, point) < SAME_PLACE_METRES) {
      return {
        metres: gpsMetres,
        anchor: lastSample.anchor,
        activeMs,
        usesSteps: usesSteps || lastSample.usesSteps,
      };
    }
    const metres = this.getLongerDistance(gpsMetres, lastSample, progress);
    const { anchor } = this.samples[Math.max(0, this.samples.length - POSITIONS_PER_MINUTE)] ?? lastSample;
    const hasDrifted = this.isDrift(this.getDistanceMetres(anchor.point, point), anchor, progress);
    return { metres, anchor: { ...progress, point, metres }, activeMs, usesSteps: usesSteps && hasDrifted };
  }

  private getLongerDistance(gpsMetres: number, lastSample: RouteSample, progress: Progress): number {
    if (!this.shouldUseSteps(lastSample, progress)) return gpsMetres;
    return Math.max(
      gpsMetres,
      lastSample.anchor.metres + this.getStepMetresSince(lastSample.anchor, progress),
    );
  }

  /** Whether there is no position, or none that leaves its place. */
  private shouldUseSteps({ anchor, activeMs, usesSteps }: RouteSample, progress: Progress): boolean {
    if (progress.activeMs - activeMs > POSITION_TIMEOUT_MS) return true;
    if (progress.activeMs - anchor.activeMs <= POSITION_TIMEOUT_MS) return false;
    return usesSteps || this.isDrift(SAME_PLACE_METRES, anchor, progress);
  }

  private isDrift(metres: number, anchor: Anchor, progress: Progress): boolean {
    return metres < MIN_GPS_SHARE * this.getStepMetresSince(anchor, progress);
  }

  private getStepMetresSince(anchor: Anchor, { steps }: Progress): number {
    return this.stepsToMetres(steps - anchor.steps);
  }

  private getDistanceMetres(from: GpsPosition, to: GpsPosition): number {
    return this.corrector._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
