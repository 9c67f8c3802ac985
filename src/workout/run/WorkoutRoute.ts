import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';
import {
  type DoubtfulPlace,
  getDistanceMetres,
  isPossible,
  MIN_JUMP_METRES,
  MIN_MOVED_METRES,
} from './doubtfulPlaces';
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

/** Steps and duration at some point of the workout. */
interface Progress {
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
  /** Duration when the phone reported `point`, in milliseconds without pauses. */
  readonly reportedMs: number;
  /** Whether the route hasn't moved away from its first position yet. */
  readonly isAtStart: boolean;
  /**
   * Set while the route stays at a place that may be wrong. The values below then don't change, as if the phone had no
   * position.
   */
  readonly doubtfulPlace: DoubtfulPlace | undefined;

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
 * Without satellites, phones report the place of a distant mast, or at the start the place where they were yesterday.
 * The route then jumps. The next positions show which place was wrong, and it's removed: the new one if the route jumps
 * again without having moved there, or the start if the route moves on at the new place, but never moved at the start.
 *
 * Adding a position takes the same time after two hours as after two minutes.
 */
export class WorkoutRoute {
  private readonly linePoints: MotionPoint[] = [];
  /** One sample for each of `linePoints`. */
  private readonly samples: RouteSample[] = [];
  /** Index in `linePoints` at which the route starts. The positions before it were wrong. */
  private startIndex = 0;

  constructor(private readonly stepsToMetres: (steps: number) => number) {}

  /** Returns a copy, because `linePoints` changes with the next position. */
  get points(): readonly MotionPoint[] {
    return this.linePoints.slice(this.startIndex);
  }

  /** The points without a place at the end that the user can't have reached. */
  get reachablePoints(): readonly MotionPoint[] {
    const { doubtfulPlace } = this.samples.at(-1) ?? {};
    const endIndex = doubtfulPlace?.isReachable ? undefined : doubtfulPlace?.index;
    return this.linePoints.slice(this.startIndex, endIndex);
  }

  getMetresAt(progress: Progress): number {
    const lastSample = this.samples.at(-1);
    return lastSample
      ? this.getLongerDistance(lastSample.metres, lastSample, progress)
      : this.stepsToMetres(progress.steps);
  }

  add(point: MotionPoint, progress: Progress): void {
    const isProbablyWrong = this.removeWrongPlace(point, progress);
    GpsCorrector.getInstance().addPosition(this.linePoints, point);
    this.samples.length = this.linePoints.length - 1;
    this.samples.push(this.createSample(point, progress, isProbablyWrong));
  }

  /**
   * Removes the last place if the next position shows that the phone has never been there. Returns whether the next
   * position is probably wrong, too, because phones without satellites may report one distant mast after another.
   */
  private removeWrongPlace(nextPoint: GpsPosition, { activeMs }: Progress): boolean {
    const lastSample = this.samples.at(-1);
    if (!lastSample?.doubtfulPlace) return false;
    const { index, point, previousPoint, isReachable } = lastSample.doubtfulPlace;
    const stepMetres = getDistanceMetres(lastSample.point, nextPoint);
    const hasJumped =
      stepMetres > MIN_MOVED_METRES && !isPossible(stepMetres, activeMs - lastSample.reportedMs);
    const hasReturned = getDistanceMetres(previousPoint, nextPoint) < getDistanceMetres(point, nextPoint);
    if (hasJumped || (hasReturned && !isReachable)) this.linePoints.length = index;
    return hasJumped && !hasReturned;
  }

  private createSample(point: GpsPosition, progress: Progress, isProbablyWrong: boolean): RouteSample {
    const lastSample = this.samples.at(-1);
    if (!lastSample) return this.createFirstSample(point, progress);
    const { doubtfulPlace } = lastSample;
    const movedMetres = getDistanceMetres(doubtfulPlace?.point ?? lastSample.point, point);
    if (doubtfulPlace && movedMetres < MIN_MOVED_METRES) {
      return { ...lastSample, point, reportedMs: progress.activeMs };
    }
    if (doubtfulPlace && lastSample.isAtStart) {
      this.startIndex = doubtfulPlace.index;
      return this.createFirstSample(point, progress, movedMetres);
    }
    const newMetres = movedMetres + (doubtfulPlace?.pendingMetres ?? 0);
    const nextSample = this.createNextSample(lastSample, point, progress, newMetres);
    const hasJumped = isProbablyWrong || getDistanceMetres(lastSample.point, point) > MIN_JUMP_METRES;
    return hasJumped ? this.createJumpSample(lastSample, nextSample, isProbablyWrong) : nextSample;
  }

  /** Returns the first sample at a doubtful place. The distance to it counts only if the user can have covered it. */
  private createJumpSample(
    lastSample: RouteSample,
    nextSample: RouteSample,
    isProbablyWrong: boolean,
  ): RouteSample {
    const { point, reportedMs } = nextSample;
    const metres = getDistanceMetres(lastSample.point, point);
    const isReachable =
      !isProbablyWrong && isPossible(metres, reportedMs - lastSample.reportedMs, lastSample.isAtStart);
    // In a tunnel, a phone may keep sending its last position. So the user has had more time than since that report.
    const isPending = !isReachable && isPossible(metres, reportedMs - lastSample.anchor.activeMs, true);
    const doubtfulPlace = {
      index: this.samples.length,
      point,
      previousPoint: lastSample.point,
      isReachable,
      pendingMetres: isPending ? metres : 0,
    };
    return { ...(isReachable ? nextSample : lastSample), point, reportedMs, doubtfulPlace };
  }

  private createFirstSample(point: GpsPosition, progress: Progress, movedMetres = 0): RouteSample {
    const { activeMs, steps } = progress;
    const metres = Math.max(movedMetres, this.stepsToMetres(steps));
    return {
      point,
      reportedMs: activeMs,
      isAtStart: movedMetres < MIN_MOVED_METRES,
      doubtfulPlace: undefined,
      metres,
      anchor: { ...progress, point, metres },
      activeMs,
      usesSteps: false,
    };
  }

  private createNextSample(
    lastSample: RouteSample,
    point: GpsPosition,
    progress: Progress,
    newMetres: number,
  ): RouteSample {
    const { activeMs } = progress;
    const gpsMetres = lastSample.metres + newMetres;
    // Decide this from the samples before this position, because in a tunnel a phone may keep sending its last
    // position.
    const usesSteps = this.shouldUseSteps(lastSample, progress);
    const isAtSamePlace = getDistanceMetres(lastSample.anchor.point, point) < SAME_PLACE_METRES;
    const startPoint = this.linePoints[this.startIndex] ?? point;
    const position = {
      point,
      reportedMs: activeMs,
      activeMs,
      isAtStart: lastSample.isAtStart && getDistanceMetres(startPoint, point) < MIN_MOVED_METRES,
      doubtfulPlace: undefined,
    };
    if (isAtSamePlace) {
      return {
        ...position,
        metres: gpsMetres,
        anchor: lastSample.anchor,
        usesSteps: usesSteps || lastSample.usesSteps,
      };
    }
    const metres = this.getLongerDistance(gpsMetres, lastSample, progress);
    const indexOneMinuteAgo = Math.max(0, this.samples.length - POSITIONS_PER_MINUTE);
    const { anchor: anchorOneMinuteAgo } = this.samples[indexOneMinuteAgo] ?? lastSample;
    const metresFromAnchor = getDistanceMetres(anchorOneMinuteAgo.point, point);
    const hasDrifted = this.isDrift(metresFromAnchor, anchorOneMinuteAgo, progress);
    return {
      ...position,
      metres,
      anchor: { ...progress, point, metres },
      usesSteps: usesSteps && hasDrifted,
    };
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
