import type { Announcements } from './Announcements';
import type { ExerciseCore } from './ExerciseCore';

/** What somebody has measured of a workout so far. */
export interface Measurement {
  readonly distanceKm: number;
  readonly totalSteps: number;
  /** Kilocalories. */
  readonly calory: number;
  /** Speed or pace, as it is shown. */
  readonly speed: string;
}

export const NOTHING_YET: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Watches tell their figures every second or two. */
const LONGEST_SILENCE = 10_000;

/**
 * The phone measures the whole workout, and so does a watch that has joined. What the watch tells is shown; when it
 * falls silent, the phone's own figures take its place.
 */
export class Measurements {
  private phone = NOTHING_YET;
  private watch = NOTHING_YET;
  /** How long the workout had gone on when the watch was last heard: in a pause it has nothing to tell. */
  private heardAfter = 0;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly announcements: Announcements,
  ) {}

  /** That of the longer way: the other one has missed a part of it. */
  get best(): Measurement {
    return this.watch.distanceKm > this.phone.distanceKm ? this.watch : this.phone;
  }

  takeFromPhone(measurement: Measurement): void {
    this.phone = measurement;
    if (this.isWatchTelling) return;
    this.show(measurement.distanceKm > 0 ? measurement : this.best, 0);
  }

  takeFromWatch(measurement: Measurement, heartValue: number): void {
    this.watch = measurement;
    this.heardAfter = this.exercise.activeMs;
    this.show(measurement, heartValue);
  }

  private get isWatchTelling(): boolean {
    const { state, activeMs } = this.exercise;
    return state.isSportLink && activeMs - this.heardAfter <= LONGEST_SILENCE;
  }

  private show(measurement: Measurement, heartValue: number): void {
    this.exercise.setState({ ...measurement, heartValue });
    this.announcements.distance(measurement.distanceKm);
  }
}
