import type { Announcements } from './Announcements';
import type { ExerciseCore } from './ExerciseCore';
import { averageSpeed } from './figures';

/** What somebody has measured of a workout so far. */
export interface Measurement {
  readonly distanceKm: number;
  readonly totalSteps: number;
  /** Kilocalories. */
  readonly calory: number;
  /** Speed or pace, as it is shown. */
  readonly speed: string;
}

type Lead = Omit<Measurement, 'speed'>;

const NOTHING_YET: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Watches tell their figures every second or two. */
const LONGEST_SILENCE = 10_000;

/** Phone and watch never measure quite the same: by so much their ways may differ. */
const NEARLY_KM = 0.05;

/**
 * The phone measures the whole workout, and so does a watch that has joined: then its figures are shown. When it falls
 * silent those of the phone are, until it tells nearly as long a way again. The record takes what is shown.
 */
export class Measurements {
  private phone = NOTHING_YET;
  /** What the watch had measured more than the phone when it told its figures; none before it has told any. */
  private lead: Lead | undefined;
  /** How long the workout had gone on when the watch was last heard: in a pause it has nothing to tell. */
  private heardAfter = 0;
  /** The same of the phone. */
  private measuredAfter = 0;
  /** It has been silent, and has not told nearly as long a way as the phone since. */
  private isWatchBehind = false;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly announcements: Announcements,
  ) {}

  takeFromPhone(measurement: Measurement): void {
    const { state, activeMs } = this.exercise;
    const hasJumped = measurement.distanceKm > this.phone.distanceKm + NEARLY_KM;
    // It has found its position again: of the way up to here the watch has told already.
    if (this.lead && hasJumped) this.lead = leadOf(this.figuresOfPhone, measurement);
    this.phone = measurement;
    // An app that has slept has heard nobody.
    const hasSlept = activeMs - this.measuredAfter > LONGEST_SILENCE;
    if (hasSlept || (!this.lead && !state.isSportLink)) this.heardAfter = activeMs;
    this.measuredAfter = activeMs;
    const isWatchSilent = activeMs - this.heardAfter > LONGEST_SILENCE;
    this.isWatchBehind ||= isWatchSilent;
    if (this.lead && !this.isWatchBehind) return;
    this.show(this.figuresOfPhone, isWatchSilent ? 0 : state.heartValue);
  }

  takeFromWatch(measurement: Measurement, heartValue: number): void {
    this.heardAfter = this.exercise.activeMs;
    this.isWatchBehind &&= measurement.distanceKm < this.figuresOfPhone.distanceKm - NEARLY_KM;
    if (this.isWatchBehind) {
      this.exercise.setState({ heartValue });
      return;
    }
    this.lead = leadOf(measurement, this.phone);
    this.show(measurement, heartValue);
  }

  /** The phone's own figures. They lead on from those of the watch where the way would fall back. */
  private get figuresOfPhone(): Measurement {
    const { exercise, phone, lead } = this;
    if (!lead || lead.distanceKm <= NEARLY_KM) return phone;
    const distanceKm = phone.distanceKm + lead.distanceKm;
    return {
      distanceKm,
      totalSteps: phone.totalSteps + lead.totalSteps,
      calory: phone.calory + lead.calory,
      speed: averageSpeed(exercise.sport.movement, distanceKm, exercise.seconds),
    };
  }

  private show(measurement: Measurement, heartValue: number): void {
    const shown = inWhole(measurement);
    this.exercise.setState({ ...shown, heartValue });
    this.announcements.distance(shown.distanceKm);
  }
}

const leadOf = (watch: Measurement, phone: Measurement): Lead => ({
  distanceKm: watch.distanceKm - phone.distanceKm,
  totalSteps: watch.totalSteps - phone.totalSteps,
  calory: watch.calory - phone.calory,
});

/** A record has room for whole metres and kilocalories only. */
const inWhole = (measurement: Measurement): Measurement => ({
  ...measurement,
  // Kilometres made of whole metres may lie a hair below them.
  distanceKm: Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3,
  calory: Math.round(measurement.calory),
});
