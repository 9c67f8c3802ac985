import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';
import { POSITION_TIMEOUT_MS } from './gpsFix';

export interface MotionPoint extends GpsPosition {
  readonly timeStamp: string;
}

/** Positions within this distance count as the same place, because GPS is inaccurate. */
const SAME_PLACE_METRES = 5;
/**
 * If the GPS distance is a smaller share of the steps' distance than this, the user is on a treadmill. A slow walk has
 * a larger share.
 */
const MIN_GPS_TO_STEP_RATIO = 1 / 4;
/** It takes a minute to distinguish a treadmill from a slow walk. Most phones send a new position every second. */
const POSITIONS_PER_MINUTE = 60;

/** A longer step between two positions is a jump if it's also too fast. */
const MIN_JUMP_METRES = 300;
/** Nobody covers the distance of a jump at more than 90 km/h. */
const MAX_METRES_PER_SECOND = 25;
/** A wrong place doesn't move. So a place is right if the route moves this far away from it without a jump. */
const MIN_MOVED_METRES = 50;

const getDistanceMetres = (from: GpsPosition, to: GpsPosition): number =>
  GpsCorrector.getInstance()._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);

/** Steps and duration at some point of the workout. */
export interface Progress {
  readonly steps: number;
  /** Duration in milliseconds, without pauses. */
  readonly activeMs: number;
}

/**
 * The place where the latest positions have stayed. All values are those of the first position there. `metres` is the
 * distance from the start.
 */
interface Anchor extends Progress {
  readonly point: GpsPosition;
  readonly metres: number;
}

interface RouteSample {
  readonly point: GpsPosition;
  /** Distance from the start to this point. */
  readonly metres: number;
  readonly anchor: Anchor;
  /** Duration at this point, in milliseconds without pauses. */
  readonly activeMs: number;
  /** Whether the distance up to this point was calculated from steps. */
  readonly usesSteps: boolean;
}

/**
 * The route of a workout and its distance. The distance comes from GPS positions. While there are none, or they stay at
 * the same place, it's calculated from steps instead, and doesn't shrink afterwards.
 *
 * Some positions are wrong. At the start, for example, many phones report the place where they were yesterday. So the
 * start is doubtful, and so is each place to which the route has jumped, until the route has moved on from there. The
 * distance of a jump counts only then. If the route jumps away before that, the place is removed.
 *
 * Adding a position takes the same time after two hours as after two minutes.
 */
export class WorkoutRoute {
  private readonly linePoints: MotionPoint[] = [];
  /** One sample for each of `linePoints`. */
  private readonly samples: RouteSample[] = [];
  /** The first position at a doubtful place, and its index. Undefined if the route has moved on from there. */
  private doubtfulPlace: { readonly index: number; readonly point: GpsPosition } | undefined;

  constructor(private readonly stepsToMetres: (steps: number) => number) {}

  /** The complete route. Returns a copy, because `linePoints` changes with the next position. */
  get points(): readonly MotionPoint[] {
    return this.linePoints.slice();
  }

  /** The route without a doubtful place at its end, because the distance to that place doesn't count yet. */
  get countedPoints(): readonly MotionPoint[] {
    return this.linePoints.slice(0, this.countedLength);
  }

  /** Number of positions that count. The start (index 0) counts even while it's doubtful. */
  private get countedLength(): number {
    return this.doubtfulPlace?.index || this.samples.length;
  }

  getMetresAt(progress: Progress): number {
    const lastSample = this.samples[this.countedLength - 1];
    return lastSample
      ? this.getLongerDistance(lastSample.metres, lastSample, progress)
      : this.stepsToMetres(progress.steps);
  }

  add(point: MotionPoint, progress: Progress): void {
    // If the route jumps away from a doubtful place, that place was wrong.
    if (this.isNewPlace(point, progress)) this.removeDoubtfulPlace();
    if (this.isNewPlace(point, progress)) {
      this.doubtfulPlace = { index: this.samples.length, point };
    } else if (this.doubtfulPlace && getDistanceMetres(this.doubtfulPlace.point, point) >= MIN_MOVED_METRES) {
      this.doubtfulPlace = undefined;
    }
    this.linePoints.push(point);
    this.samples.push(this.createSample(point, progress));
  }

  /** Returns whether the route starts at this point or jumps to it. */
  private isNewPlace(point: GpsPosition, { activeMs }: Progress): boolean {
    const lastSample = this.samples.at(-1);
    if (!lastSample) return true;
    const metres = getDistanceMetres(lastSample.point, point);
    // In a pocket, many phones repeat their last position. So the time counts since they first reported it.
    const seconds = (activeMs - lastSample.anchor.activeMs) / 1000;
    return metres > MIN_JUMP_METRES && metres > MAX_METRES_PER_SECOND * seconds;
  }

  private removeDoubtfulPlace(): void {
    if (!this.doubtfulPlace) return;
    this.linePoints.length = this.doubtfulPlace.index;
    this.samples.length = this.doubtfulPlace.index;
    this.doubtfulPlace = undefined;
  }

  private createSample(point: GpsPosition, progress: Progress): RouteSample {
    const { activeMs } = progress;
    const lastSample = this.samples.at(-1);
    if (!lastSample) {
      const metres = this.stepsToMetres(progress.steps);
      const anchor = { ...progress, point, metres };
      return { point, metres, anchor, activeMs, usesSteps: false };
    }
    const gpsMetres = lastSample.metres + getDistanceMetres(lastSample.point, point);
    // Decide this from the samples before this position, because in a tunnel a phone may keep sending its last
    // position.
    const usesSteps = this.shouldUseSteps(lastSample, progress);
    const isAtSamePlace = getDistanceMetres(lastSample.anchor.point, point) < SAME_PLACE_METRES;
    if (isAtSamePlace) {
      return {
        point,
        metres: gpsMetres,
        anchor: lastSample.anchor,
        activeMs,
        usesSteps: usesSteps || lastSample.usesSteps,
      };
    }
    const metres = this.getLongerDistance(gpsMetres, lastSample, progress);
    const indexOneMinuteAgo = Math.max(0, this.samples.length - POSITIONS_PER_MINUTE);
    const { anchor: anchorOneMinuteAgo } = this.samples[indexOneMinuteAgo] ?? lastSample;
    const metresFromAnchor = getDistanceMetres(anchorOneMinuteAgo.point, point);
    const hasDrifted = this.isDrift(metresFromAnchor, anchorOneMinuteAgo, progress);
    const anchor = { ...progress, point, metres };
    return { point, metres, anchor, activeMs, usesSteps: usesSteps && hasDrifted };
  }

  private getLongerDistance(gpsMetres: number, lastSample: RouteSample, progress: Progress): number {
    if (!this.shouldUseSteps(lastSample, progress)) return gpsMetres;
    return Math.max(
      gpsMetres,
      lastSample.anchor.metres + this.getStepMetresSince(lastSample.anchor, progress),
    );
  }

  /**
   * Returns whether to calculate the distance from steps, because there is no position or it stays at the same place.
   */
  private shouldUseSteps({ anchor, activeMs, usesSteps }: RouteSample, progress: Progress): boolean {
    if (progress.activeMs - activeMs > POSITION_TIMEOUT_MS) return true;
    if (progress.activeMs - anchor.activeMs <= POSITION_TIMEOUT_MS) return false;
    return usesSteps || this.isDrift(SAME_PLACE_METRES, anchor, progress);
  }

  private isDrift(metres: number, anchor: Anchor, progress: Progress): boolean {
    return metres < MIN_GPS_TO_STEP_RATIO * this.getStepMetresSince(anchor, progress);
  }

  private getStepMetresSince(anchor: Anchor, { steps }: Progress): number {
    return this.stepsToMetres(steps - anchor.steps);
  }
}
