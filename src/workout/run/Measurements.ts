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

const NOTHING_YET: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Watches tell their figures every second or two. */
const LONGEST_SILENCE = 10_000;

/** Phone and watch tell in turns: nearly as long a way is not worth another change of all figures. */
const CLEARLY_LONGER_KM = 0.05;

/**
 * The phone measures the whole workout, and so does a watch that has joined: then its figures are shown. Once it has
 * been silent for too long, one of both has missed a part, and the longer way counts. The record takes what is shown.
 */
export class Measurements {
  private phone = NOTHING_YET;
  private watch = NOTHING_YET;
  /** How long the workout had gone on when the watch was last heard: in a pause it has nothing to tell. */
  private heardAfter = 0;
  /** The same of the phone. */
  private measuredAfter = 0;
  private isWatchShown = false;
  private hasWatchBeenSilent = false;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly announcements: Announcements,
  ) {}

  takeFromPhone(measurement: Measurement): void {
    const { activeMs } = this.exercise;
    // An app that has slept has heard nobody.
    if (activeMs - this.measuredAfter > LONGEST_SILENCE) this.heardAfter = activeMs;
    this.measuredAfter = activeMs;
    this.phone = measurement;
    if (!this.isWatchTelling) this.hasWatchBeenSilent ||= this.watch !== NOTHING_YET;
    else if (!this.hasWatchBeenSilent) return;
    this.show(this.isWatchTelling ? this.exercise.state.heartValue : 0);
  }

  takeFromWatch(measurement: Measurement, heartValue: number): void {
    this.watch = measurement;
    this.heardAfter = this.exercise.activeMs;
    this.show(heartValue);
  }

  private get isWatchTelling(): boolean {
    const { state, activeMs } = this.exercise;
    return state.isSportLink && activeMs - this.heardAfter <= LONGEST_SILENCE;
  }

  private show(heartValue: number): void {
    const { phone, watch } = this;
    const lead = this.isWatchShown ? 0 : CLEARLY_LONGER_KM;
    this.isWatchShown = this.hasWatchBeenSilent
      ? watch.distanceKm > phone.distanceKm + lead
      : watch !== NOTHING_YET;
    const shown = inWhole(this.isWatchShown ? watch : phone);
    this.exercise.setState({ ...shown, heartValue });
    this.announcements.distance(shown.distanceKm);
  }
}

/** A record has room for whole metres and kilocalories only. */
const inWhole = (measurement: Measurement): Measurement => ({
  ...measurement,
  // Kilometres made of whole metres may lie a hair below them.
  distanceKm: Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3,
  calory: Math.round(measurement.calory),
});
