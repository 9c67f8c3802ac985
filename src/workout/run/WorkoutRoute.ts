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

/** A longer step between two positions is a jump. */
const MIN_JUMP_METRES = 300;
/** The limit is lower if the previous place is doubtful, because phones often report an old place nearby at first. */
const MIN_JUMP_FROM_DOUBTFUL_PLACE_METRES = 100;
/** Nobody covers the distance of a jump at more than 90 km/h. */
const MAX_METRES_PER_SECOND = 25;
/** The limit is 54 km/h at the start, because phones often report yesterday's place until they find the satellites. */
const MAX_METRES_PER_SECOND_AT_START = 15;
/** A wrong place doesn't move. So a place is right if the route moves this far away from it without a jump. */
const MIN_MOVED_METRES = 50;

const getDistanceMetres = (from: GpsPosition, to: GpsPosition): number =>
  GpsCorrector.getInstance()._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);

/** Steps and duration at some point of the workout. */
export interface Progress {
  readonly steps: number;
  /** Duration in milliseconds, without pauses. */
  readonly activeMs: number;
  /** Duration of all pauses so far, in milliseconds. The default is 0. */
  readonly pausedMs?: number;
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
  /**
   * Duration with pauses, in milliseconds, when the phone first reported this point. In a pocket, many phones repeat
   * their last position.
   */
  readonly reportedAt: number;
  /** Distance from the start to this point. */
  readonly metres: number;
  readonly anchor: Anchor;
  /** Duration at this point, in milliseconds without pauses. */
  readonly activeMs: number;
  /** Whether the distance up to this point was calculated from steps. */
  readonly usesSteps: boolean;
}

const getTotalMs = ({ activeMs, pausedMs = 0 }: Progress) => activeMs + pausedMs;

/** The start of the route, or a place to which it has jumped. */
interface DoubtfulPlace {
  /** Index of the first position at this place. */
  readonly index: number;
  readonly point: GpsPosition;
  /** Whether the user can have been fast enough to get there. */
  readonly isReachable: boolean;
}

/**
 * The route of a workout and its distance. The distance comes from GPS positions. While there are none, or they stay at
 * the same place, it's calculated from steps instead, and doesn't shrink afterwards.
 *
 * Some places are wrong, although the phone calls them accurate. At the start, for example, many phones report where
 * they were yesterday. So the start is doubtful, and so is each place to which the route jumps, until the route has
 * moved on from there. If the route jumps away before that, the place is removed, unless the user can have been fast
 * enough both times. The distance to a place counts only if the user can have been fast enough.
 *
 * Adding a position takes the same time after two hours as after two minutes.
 */
export class WorkoutRoute {
  private readonly linePoints: MotionPoint[] = [];
  /** One sample for each of `linePoints`. */
  private readonly samples: RouteSample[] = [];
  /** Set while the latest positions stay at a doubtful place. */
  private doubtfulPlace: DoubtfulPlace | undefined;

  constructor(private readonly stepsToMetres: (steps: number) => number) {}

  /** The complete route. Returns a copy, because `linePoints` changes with the next position. */
  get points(): readonly MotionPoint[] {
    return this.linePoints.slice();
  }

  /** The route without a place at its end that seems unreachable. */
  get reachablePoints(): readonly MotionPoint[] {
    const place = this.doubtfulPlace;
    return place && !place.isReachable ? this.points.slice(0, place.index) : this.points;
  }

  getMetresAt(progress: Progress): number {
    const lastSample = this.samples.at(-1);
    return lastSample
      ? this.getLongerDistance(lastSample.metres, lastSample, progress)
      : this.stepsToMetres(progress.steps);
  }

  add(point: MotionPoint, progress: Progress): void {
    const { doubtfulPlace } = this;
    const lastSample = this.samples.at(-1);
    const metres = lastSample ? getDistanceMetres(lastSample.point, point) : 0;
    const seconds = (getTotalMs(progress) - (lastSample?.reportedAt ?? 0)) / 1000;
    const maxSpeed = doubtfulPlace?.index === 0 ? MAX_METRES_PER_SECOND_AT_START : MAX_METRES_PER_SECOND;
    const isReachable = metres <= maxSpeed * seconds;
    const isJump = metres > (doubtfulPlace ? MIN_JUMP_FROM_DOUBTFUL_PLACE_METRES : MIN_JUMP_METRES);
    if (isJump && doubtfulPlace && !(doubtfulPlace.isReachable && isReachable)) {
      // The user can't have gone there and left again so fast.
      this.removeFrom(doubtfulPlace.index);
      this.add(point, progress);
      return;
    }
    if (isJump || !lastSample) this.doubtfulPlace = { index: this.samples.length, point, isReachable };
    else if (doubtfulPlace && getDistanceMetres(doubtfulPlace.point, point) >= MIN_MOVED_METRES)
      this.doubtfulPlace = undefined;
    this.linePoints.push(point);
    this.samples.push(this.createSample(point, progress));
  }

  /** Removes a doubtful place, whose first position has this index. */
  private removeFrom(index: number): void {
    this.linePoints.length = index;
    this.samples.length = index;
    this.doubtfulPlace = undefined;
  }

  private createSample(point: GpsPosition, progress: Progress): RouteSample {
    const { activeMs } = progress;
    const now = getTotalMs(progress);
    const lastSample = this.samples.at(-1);
    if (!lastSample) {
      const metres = this.stepsToMetres(progress.steps);
      const anchor = { ...progress, point, metres };
      return { point, reportedAt: now, metres, anchor, activeMs, usesSteps: false };
    }
    // At a place that seems to be unreachable, calculate the distance as if there were no position.
    const place = this.doubtfulPlace;
    if (place && !place.isReachable) return { ...lastSample, point: place.point };
    const newMetres = getDistanceMetres(lastSample.point, point);
    const reportedAt = newMetres > 0 ? now : lastSample.reportedAt;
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
