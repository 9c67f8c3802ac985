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

export const getDistanceMetres = (from: GpsPosition, to: GpsPosition): number =>
  GpsCorrector.getInstance()._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);

/** Steps, duration and time at some point of the workout. */
export interface Progress {
  readonly steps: number;
  /** Duration in milliseconds, without pauses. */
  readonly activeMs: number;
  /**
   * Time in milliseconds. It also advances during pauses. It comes from `WorkoutClock`, so it stays right if the user
   * changes the phone's time.
   */
  readonly time: number;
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
  /** Time when the phone first reported this point. Phones without a new position may repeat the last one. */
  readonly reportedAt: number;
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
 * Adding a position takes the same time after two hours as after two minutes.
 */
export class WorkoutRoute {
  private readonly linePoints: MotionPoint[] = [];
  /** One sample for each of `linePoints`. */
  private readonly samples: RouteSample[] = [];

  constructor(private readonly stepsToMetres: (steps: number) => number) {}

  /** Returns a copy, because `linePoints` changes with the next position. */
  get points(): readonly MotionPoint[] {
    return this.linePoints.slice();
  }

  get length(): number {
    return this.linePoints.length;
  }

  get lastSample(): RouteSample | undefined {
    return this.samples.at(-1);
  }

  getMetresAt(progress: Progress): number {
    const { lastSample } = this;
    return lastSample
      ? this.getLongerDistance(lastSample.metres, lastSample, progress)
      : this.stepsToMetres(progress.steps);
  }

  add(point: MotionPoint, progress: Progress): void {
    GpsCorrector.getInstance().addPosition(this.linePoints, point);
    this.samples.length = this.linePoints.length - 1;
    this.samples.push(this.createSample(point, progress));
  }

  /** Adds a position, but calculates the distance as if the phone had no new position. */
  addWithoutDistance(point: MotionPoint, { time }: Progress): void {
    const { lastSample } = this;
    if (!lastSample) return;
    this.linePoints.push(point);
    this.samples.push({ ...lastSample, point, reportedAt: time });
  }

  /** Removes the position with this index and all later ones. */
  removeFrom(index: number): void {
    this.linePoints.length = index;
    this.samples.length = index;
  }

  private createSample(point: GpsPosition, progress: Progress): RouteSample {
    const { activeMs, time } = progress;
    const { lastSample } = this;
    if (!lastSample) {
      const metres = this.stepsToMetres(progress.steps);
      const anchor = { ...progress, point, metres };
      return { point, reportedAt: time, metres, anchor, activeMs, usesSteps: false };
    }
    const newMetres = getDistanceMetres(lastSample.point, point);
    const reportedAt = newMetres > 0 ? time : lastSample.reportedAt;
    const gpsMetres = lastSample.metres + newMetres;
    // Decide this from the samples before this position, because in a tunnel a phone may keep sending its last
    // position.
    const usesSteps = this.shouldUseSteps(lastSample, progress);
    const isAtSamePlace = getDistanceMetres(lastSample.anchor.point, point) < SAME_PLACE_METRES;
    if (isAtSamePlace) {
      return {
        point,
        reportedAt,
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
    return { point, reportedAt, metres, anchor, activeMs, usesSteps: usesSteps && hasDrifted };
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
