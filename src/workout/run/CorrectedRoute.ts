import { getDistanceMetres, type MotionPoint, type Progress, WorkoutRoute } from './WorkoutRoute';

/** After a longer step between two positions, the new place may be wrong. */
const MIN_JUMP_METRES = 1000;
/** A wrong place doesn't move. So a place is right if the route moves this far away from it without a jump. */
const MIN_MOVED_METRES = 50;

/** Nobody does a workout at more than 180 km/h. */
const MAX_METRES_PER_SECOND = 50;
/** The limit is 54 km/h if the previous position may have been outdated. */
const MAX_METRES_PER_SECOND_IF_OUTDATED = 15;

/** A position, and the progress of the workout when the phone reported it. */
interface PositionReport extends Progress {
  readonly point: MotionPoint;
}

/** A place to which the route has made a step of more than a kilometre. */
interface DoubtfulPlace {
  readonly firstReport: PositionReport;
  readonly lastReport: PositionReport;
  /** Whether the user can have been fast enough to get there. Only then, `firstReport` is already part of the route. */
  readonly isReachable: boolean;
}

/**
 * The route of a workout without wrong places. Without satellites, phones report the place of a distant mast, or at the
 * start the place where they were yesterday.
 *
 * After a step of more than a kilometre, the new place is doubtful. The next positions show whether it's right:
 *
 * - If the route jumps away from it, the place was wrong and is removed.
 * - If the route moves on from there, the place is right. The start was then wrong if the route has never moved there.
 */
export class CorrectedRoute {
  private route: WorkoutRoute;
  /** Set while the latest positions stay at a doubtful place. */
  private doubtfulPlace: DoubtfulPlace | undefined;
  /** Whether the route has moved away from its first position. Until then, that position may be wrong. */
  private hasLeftStart = false;

  constructor(private readonly stepsToMetres: (steps: number) => number) {
    this.route = new WorkoutRoute(stepsToMetres);
  }

  /** All positions up to the latest one, even if that may be wrong. */
  get points(): readonly MotionPoint[] {
    const { points } = this.route;
    return this.doubtfulPlace ? [...points, this.doubtfulPlace.lastReport.point] : points;
  }

  /** The positions without a place at the end that the user can't have reached. */
  get reachablePoints(): readonly MotionPoint[] {
    return this.route.points;
  }

  getMetresAt(progress: Progress): number {
    return this.route.getMetresAt(progress);
  }

  add(point: MotionPoint, progress: Progress): void {
    const report = { ...progress, point };
    const place = this.doubtfulPlace;
    if (!place) {
      this.addToRoute(report);
    } else if (getDistanceMetres(place.firstReport.point, point) < MIN_MOVED_METRES) {
      this.doubtfulPlace = { ...place, lastReport: report };
    } else {
      const metres = getDistanceMetres(place.lastReport.point, point);
      // Phones may report several positions at once, so a short step isn't a jump.
      const isWrong = metres > MIN_MOVED_METRES && !isPossible(metres, place.lastReport, report);
      if (isWrong && place.isReachable) this.route.removeLast();
      if (!isWrong && !place.isReachable) this.addConfirmedPlace(place.firstReport);
      this.addToRoute(report, isWrong);
    }
  }

  /** Adds a position, unless the user can't have been fast enough to get there. */
  private addToRoute(report: PositionReport, wasPreviousPlaceWrong = false): void {
    const { startPoint, lastSample } = this.route;
    const { point } = report;
    this.doubtfulPlace = undefined;
    if (startPoint && lastSample) {
      const metres = getDistanceMetres(lastSample.point, point);
      if (metres > MIN_JUMP_METRES) {
        const maxSpeed = this.hasLeftStart ? MAX_METRES_PER_SECOND : MAX_METRES_PER_SECOND_IF_OUTDATED;
        // After a wrong place, the new one is often wrong, too: phones report one distant mast after another.
        const isReachable = !wasPreviousPlaceWrong && isPossible(metres, lastSample, report, maxSpeed);
        this.doubtfulPlace = { firstReport: report, lastReport: report, isReachable };
        if (!isReachable) return;
      } else {
        this.hasLeftStart ||= getDistanceMetres(startPoint, point) >= MIN_MOVED_METRES;
      }
    }
    this.route.add(point, report);
  }

  /** Adds a place that seemed to be unreachable, but turned out to be right. */
  private addConfirmedPlace(report: PositionReport): void {
    const { lastSample } = this.route;
    if (!this.hasLeftStart || !lastSample) {
      // The start was wrong, so the route starts here.
      this.route = new WorkoutRoute(this.stepsToMetres);
      this.route.add(report.point, report);
      return;
    }
    const metres = getDistanceMetres(lastSample.point, report.point);
    // In a tunnel, a phone may repeat its last position. So measure the time since the position last changed.
    const isCounted = isPossible(metres, lastSample.anchor, report, MAX_METRES_PER_SECOND_IF_OUTDATED);
    this.route.add(report.point, report, isCounted ? metres : 0);
  }
}

/** Returns whether somebody can have covered this distance between the two times. */
function isPossible(
  metres: number,
  start: Pick<Progress, 'activeMs'>,
  end: Progress,
  maxMetresPerSecond = MAX_METRES_PER_SECOND,
): boolean {
  return metres * 1000 <= maxMetresPerSecond * (end.activeMs - start.activeMs);
}
