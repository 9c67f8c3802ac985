import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';

/** A place that may be wrong, because the route has jumped there. */
export interface DoubtfulPlace {
  /** Index of the first position at this place. */
  readonly index: number;
  readonly point: GpsPosition;
  /** The last position before the jump. */
  readonly previousPoint: GpsPosition;
  /** Whether the user can have covered the distance since the last position. It then counts at once. */
  readonly isReachable: boolean;
  /** Distance that counts only once the place turns out to be right. */
  readonly pendingMetres: number;
}

/** A place is doubtful if the step to it is longer than this. */
export const MIN_JUMP_METRES = 1000;
/** A wrong place doesn't move. So a place is right if the route moves this far away from it without another jump. */
export const MIN_MOVED_METRES = 50;

/** Nobody does a workout at more than 180 km/h. */
const MAX_METRES_PER_SECOND = 50;
/** The limit is 54 km/h if the previous position may be outdated. */
const MAX_METRES_PER_SECOND_IF_OUTDATED = 15;

/** Returns whether somebody can have covered the distance from the previous position in this time. */
export function isPossible(metres: number, ms: number, isPreviousOutdated = false): boolean {
  const maxMetresPerSecond = isPreviousOutdated ? MAX_METRES_PER_SECOND_IF_OUTDATED : MAX_METRES_PER_SECOND;
  return metres * 1000 <= maxMetresPerSecond * ms;
}

export const getDistanceMetres = (from: GpsPosition, to: GpsPosition): number =>
  GpsCorrector.getInstance()._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
