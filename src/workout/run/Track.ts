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
  private stepsBefore = 0;
  private stepsAtLast = 0;

  /** A copy, as it is now. */
  get points(): readonly MotionPoint[] {
    return this.line.slice();
  }

  get metres(): number {
    return this.ways.at(-1) ?? 0;
  }

  /** The steps of those before the first point and since the last one: no position tells of their way. */
  stepsBeside(steps: number): number {
    return this.stepsBefore + Math.max(0, steps - this.stepsAtLast);
  }

  /** `steps` are those of the whole workout up to there. */
  add(point: MotionPoint, steps = 0): void {
    if (this.line.length === 0) this.stepsBefore = steps;
    this.stepsAtLast = steps;
    this.corrector.extendLine(this.line, point);
    const before = this.line.at(-2);
    this.ways.length = this.line.length - 1;
    this.ways.push(before ? this.metres + this.distance(before, point) : 0);
  }

  private distance(from: GpsPosition, to: GpsPosition): number {
    return this.corrector._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
