import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';
import { POSITION_LOST_MS } from './location';

export interface MotionPoint extends GpsPosition {
  readonly timeStamp: string;
}

/** Positions tremble: those that lie so near each other are one place. */
const PLACE_METRES = 5;
/** A slow walker's positions make good more of his steps' way than this, those that drift around a treadmill less. */
const LEAST_SHARE = 1 / 4;
/** It takes so long to tell drift from a slow walk. Most phones have a new position every second. */
const POSITIONS_A_MINUTE = 60;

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
  /** Milliseconds of movement up to there. */
  readonly activeMs: number;
  /** Whether the steps have told the way up to there. */
  readonly isStepped: boolean;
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
    return last ? this.longerWay(last.metres, last, now) : this.metresOf(now.steps);
  }

  add(point: MotionPoint, now: Count): void {
    this.corrector.extendLine(this.line, point);
    this.marks.length = this.line.length - 1;
    this.marks.push(this.markOf(point, now));
  }

  private markOf(point: GpsPosition, now: Count): Mark {
    const { activeMs } = now;
    const before = this.line.at(-2);
    const last = this.marks.at(-1);
    if (!before || !last) {
      const metres = this.metresOf(now.steps);
      return { metres, place: { ...now, point, metres }, activeMs, isStepped: false };
    }
    const straight = last.metres + this.distance(before, point);
    // What held before this position came decides: a phone may go on telling its last one all through a tunnel.
    const isStepped = this.isStepped(last, now);
    if (this.distance(last.place.point, point) < PLACE_METRES) {
      return { metres: straight, place: last.place, activeMs, isStepped: isStepped || last.isStepped };
    }
    const metres = this.longerWay(straight, last, now);
    const { place } = this.marks[Math.max(0, this.marks.length - POSITIONS_A_MINUTE)] ?? last;
    const hasDrifted = this.isDrift(this.distance(place.point, point), place, now);
    return { metres, place: { ...now, point, metres }, activeMs, isStepped: isStepped && hasDrifted };
  }

  private longerWay(metres: number, last: Mark, now: Count): number {
    if (!this.isStepped(last, now)) return metres;
    return Math.max(metres, last.place.metres + this.steppedSince(last.place, now));
  }

  /** Whether there is no position, or none that leaves its place. */
  private isStepped({ place, activeMs, isStepped }: Mark, now: Count): boolean {
    if (now.activeMs - activeMs > POSITION_LOST_MS) return true;
    if (now.activeMs - place.activeMs <= POSITION_LOST_MS) return false;
    return isStepped || this.isDrift(PLACE_METRES, place, now);
  }

  private isDrift(metres: number, since: Place, now: Count): boolean {
    return metres < LEAST_SHARE * this.steppedSince(since, now);
  }

  private steppedSince(place: Place, { steps }: Count): number {
    return this.metresOf(steps - place.steps);
  }

  private distance(from: GpsPosition, to: GpsPosition): number {
    return this.corrector._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
