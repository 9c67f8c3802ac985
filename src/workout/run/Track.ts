import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';
import { POSITION_LOST_MS } from './location';

export interface MotionPoint extends GpsPosition {
  readonly timeStamp: string;
}

/** Whoever moves has left so small a place by the time that a position counts as lost. */
const PLACE_METRES = 5;

/** What the phone has counted by some moment of the workout. */
interface Count {
  readonly steps: number;
  /** Milliseconds of movement. */
  readonly activeMs: number;
}

/** Where the positions have stood since some moment, and the way up to there. */
interface Place extends Count {
  readonly point: GpsPosition;
  readonly metres: number;
}

interface Mark {
  /** The way up to a point of the line. */
  readonly metres: number;
  readonly place: Place;
}

/**
 * The way of a workout: that of its positions. While none comes, or they don't leave their place, the steps tell how it
 * goes on, and what they have told stays. A new position costs the same after two hours as after two minutes.
 */
export class Track {
  private readonly corrector = GpsCorrector.getInstance();
  private readonly line: MotionPoint[] = [];
  /** One for each point of the line. */
  private readonly marks: Mark[] = [];

  constructor(private readonly metresOf: (steps: number) => number) {}

  /** A copy, as it is now. */
  get points(): readonly MotionPoint[] {
    return this.line.slice();
  }

  metresAt(now: Count): number {
    const last = this.marks.at(-1);
    return last ? this.longerWay(last.metres, last.place, now) : this.metresOf(now.steps);
  }

  add(point: MotionPoint, now: Count): void {
    this.corrector.extendLine(this.line, point);
    this.marks.length = this.line.length - 1;
    this.marks.push(this.markOf(point, now));
  }

  private markOf(point: GpsPosition, now: Count): Mark {
    const before = this.line.at(-2);
    const last = this.marks.at(-1);
    if (!before || !last) {
      const metres = this.metresOf(now.steps);
      return { metres, place: { ...now, point, metres } };
    }
    const straight = last.metres + this.distance(before, point);
    if (this.distance(last.place.point, point) < PLACE_METRES) return { metres: straight, place: last.place };
    const metres = this.longerWay(straight, last.place, now);
    return { metres, place: { ...now, point, metres } };
  }

  private longerWay(metres: number, since: Place, { steps, activeMs }: Count): number {
    if (activeMs - since.activeMs <= POSITION_LOST_MS) return metres;
    return Math.max(metres, since.metres + this.metresOf(steps - since.steps));
  }

  private distance(from: GpsPosition, to: GpsPosition): number {
    return this.corrector._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
