import { GpsCorrector, type GpsPosition } from '../../device/GpsCorrector';

export interface MotionPoint extends GpsPosition {
  readonly timeStamp: string;
}

/** The way of a workout. A new position costs the same after two hours as after two minutes. */
export class Track {
  private readonly corrector = GpsCorrector.getInstance();
  private readonly line: MotionPoint[] = [];
  /** The way up to each point of the line. */
  private readonly ways: number[] = [];

  /** A copy, as it is now. */
  get points(): readonly MotionPoint[] {
    return this.line.slice();
  }

  get metres(): number {
    return this.ways.at(-1) ?? 0;
  }

  add(point: MotionPoint): void {
    this.corrector.extendLine(this.line, point);
    const before = this.line.at(-2);
    this.ways.length = this.line.length - 1;
    this.ways.push(before ? this.metres + this.distance(before, point) : 0);
  }

  private distance(from: GpsPosition, to: GpsPosition): number {
    return this.corrector._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
