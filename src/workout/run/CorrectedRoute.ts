import { getDistanceMetres, type MotionPoint, type Progress, WorkoutRoute } from './WorkoutRoute';

/** A longer step between two positions is a jump. */
const MIN_JUMP_METRES = 300;
/** Two masts may be close to each other. So at a doubtful place, a shorter step is a jump if it's impossibly fast. */
const MIN_IMPOSSIBLE_JUMP_METRES = 100;
/** A wrong place doesn't move. So a place is right if the route moves this far away from it without a jump. */
const MIN_MOVED_METRES = 50;

/** Nobody covers the distance of a jump at more than 90 km/h. */
const MAX_METRES_PER_SECOND = 25;
/** The limit is 54 km/h at the start, because phones often report yesterday's place until they find the satellites. */
const MAX_METRES_PER_SECOND_AT_START = 15;

/** The start of the route, or a place to which it has jumped. */
interface DoubtfulPlace {
  /** Index of the first position at this place. */
  readonly index: number;
  readonly point: MotionPoint;
  /** Whether the user can have been fast enough to get there. */
  readonly isReachable: boolean;
}

/**
 * The route of a workout without wrong places. Without satellites, phones report the place of a distant mast, or at the
 * start the place where they were yesterday. But a jump to a distant place can also be right: in a pocket, many phones
 * repeat their last position for minutes.
 *
 * So the distance of a jump counts if the user can have covered it since the position last changed. The new place stays
 * doubtful until the route has moved on from there. If the route jumps away before that, the place is removed, unless
 * the user can have been fast enough both times.
 */
export class CorrectedRoute {
  private readonly route: WorkoutRoute;
  /** Set while the latest positions stay at a doubtful place. */
  private doubtfulPlace: DoubtfulPlace | undefined;

  constructor(stepsToMetres: (steps: number) => number) {
    this.route = new WorkoutRoute(stepsToMetres);
  }

  /** The complete route. The place at its end may be wrong. */
  get points(): readonly MotionPoint[] {
    return this.route.points;
  }

  /** The route without a place at its end that the user can't have reached. */
  get reachablePoints(): readonly MotionPoint[] {
    const place = this.doubtfulPlace;
    return place && !place.isReachable ? this.points.slice(0, place.index) : this.points;
  }

  getMetresAt(progress: Progress): number {
    return this.route.getMetresAt(progress);
  }

  add(point: MotionPoint, progress: Progress): void {
    const { lastSample } = this.route;
    if (!lastSample) {
      this.addDoubtfulPlace(point, progress, true);
      return;
    }
    const place = this.doubtfulPlace;
    const metres = getDistanceMetres(lastSample.point, point);
    const maxSpeed = place?.index === 0 ? MAX_METRES_PER_SECOND_AT_START : MAX_METRES_PER_SECOND;
    const isReachable = metres * 1000 <= maxSpeed * (progress.time - lastSample.reportedAt);
    const isJump = metres > MIN_JUMP_METRES || (place && metres > MIN_IMPOSSIBLE_JUMP_METRES && !isReachable);
    if (!isJump) {
      this.addNearbyPosition(point, progress);
    } else if (place && !(place.isReachable && isReachable)) {
      this.route.removeFrom(place.index);
      this.doubtfulPlace = undefined;
      this.add(point, progress);
    } else {
      this.addDoubtfulPlace(point, progress, isReachable);
    }
  }

  private addDoubtfulPlace(point: MotionPoint, progress: Progress, isReachable: boolean): void {
    if (isReachable) this.route.add(point, progress);
    else this.route.addWithoutDistance(point, progress);
    this.doubtfulPlace = { index: this.route.length - 1, point, isReachable };
  }

  private addNearbyPosition(point: MotionPoint, progress: Progress): void {
    const place = this.doubtfulPlace;
    const isStillThere = place && getDistanceMetres(place.point, point) < MIN_MOVED_METRES;
    if (!isStillThere) this.doubtfulPlace = undefined;
    // At a place that seems to be unreachable, calculate the distance as if there were no position.
    if (!isStillThere || place.isReachable) this.route.add(point, progress);
  }
}
