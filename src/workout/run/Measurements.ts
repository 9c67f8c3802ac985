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

/** What the watch had measured more than the phone when it told its figures. */
interface Lead extends Omit<Measurement, 'speed'> {
  /** Those of the watch; 0 where it has not told enough to say. */
  readonly caloriesPerKm: number;
}

const NOTHING_YET: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Of a watch that has missed too much: the phone's own totals count. */
const NO_LEAD: Lead = { distanceKm: 0, totalSteps: 0, calory: 0, caloriesPerKm: 0 };

/** Watches tell their figures every second or two. */
const LONGEST_SILENCE = 10_000;

/** Phone and watch never measure quite the same: by so much their ways may differ. */
const NEARLY_KM = 0.05;

/** On a shorter way, whole kilocalories don't tell how many a kilometre takes. */
const TELLING_KM = 0.2;

/**
 * The phone measures the whole workout, and so does a watch that has joined: then its figures are shown. When it falls
 * silent the phone counts on from them, until the watch tells nearly as long a way again; when the app has slept, until it
 * tells any. Where it had missed more than half of the way, the phone's own totals are shown instead. The record takes
 * what is shown.
 */
export class Measurements {
  private phone = NOTHING_YET;
  /** None before the watch has told its figures. */
  private lead: Lead | undefined;
  /** How long the workout had gone on when the watch was last heard: in a pause it has nothing to tell. */
  private heardAfter = 0;
  /** The same of the phone. */
  private measuredAfter = 0;
  /** It has told its figures, and neither has it been silent since nor the app slept. */
  private isWatchShown = false;
  /** It has been silent, and has not told nearly as long a way as the phone since. */
  private isWatchBehind = false;

  constructor(
    private readonly exercise: ExerciseCore,
    private readonly announcements: Announcements,
  ) {}

  takeFromPhone(measurement: Measurement): void {
    const { state, activeMs } = this.exercise;
    const hasJumped = measurement.distanceKm > this.phone.distanceKm + NEARLY_KM;
    // It has found its position again, and makes up for way that only the watch had told.
    if (this.lead && hasJumped) this.lead = shortened(this.lead, this.phone, measurement);
    this.phone = measurement;
    // An app that has slept has heard nobody.
    const hasSlept = activeMs - Math.max(this.measuredAfter, this.heardAfter) > LONGEST_SILENCE;
    if (hasSlept || (!this.lead && !state.isSportLink)) this.heardAfter = activeMs;
    this.measuredAfter = activeMs;
    const isWatchSilent = activeMs - this.heardAfter > LONGEST_SILENCE;
    this.isWatchBehind ||= isWatchSilent;
    this.isWatchShown &&= !hasSlept && !isWatchSilent;
    if (!this.isWatchShown) this.show(this.figuresOfPhone, isWatchSilent ? 0 : state.heartValue);
  }

  takeFromWatch(measurement: Measurement, heartValue: number): void {
    this.heardAfter = this.exercise.activeMs;
    this.isWatchBehind &&= measurement.distanceKm < this.figuresOfPhone.distanceKm - NEARLY_KM;
    if (this.isWatchBehind) {
      this.exercise.setState({ heartValue });
      return;
    }
    this.isWatchShown = true;
    this.lead = leadOf(measurement, this.phone);
    this.show(measurement, heartValue);
  }

  /** They count on from those of the watch. */
  private get figuresOfPhone(): Measurement {
    const { exercise, phone, lead } = this;
    if (!lead) return phone;
    const distanceKm = Math.max(0, phone.distanceKm + lead.distanceKm);
    return {
      distanceKm,
      totalSteps: phone.totalSteps + lead.totalSteps,
      calory: lead.caloriesPerKm ? distanceKm * lead.caloriesPerKm : phone.calory + lead.calory,
      speed: averageSpeed(exercise.sport.movement, distanceKm, exercise.seconds),
    };
  }

  private show(measurement: Measurement, heartValue: number): void {
    const shown = inWhole(measurement);
    this.exercise.setState({ ...shown, heartValue });
    this.announcements.distance(shown.distanceKm);
  }
}

function leadOf(watch: Measurement, phone: Measurement): Lead {
  if (watch.distanceKm < phone.distanceKm / 2) return NO_LEAD;
  return {
    distanceKm: watch.distanceKm - phone.distanceKm,
    totalSteps: watch.totalSteps - phone.totalSteps,
    calory: watch.calory - phone.calory,
    caloriesPerKm: watch.distanceKm < TELLING_KM ? 0 : watch.calory / watch.distanceKm,
  };
}

/** What is left of it after the phone has made up for some. */
function shortened(lead: Lead, before: Measurement, now: Measurement): Lead {
  const rest = (key: keyof Lead & keyof Measurement) =>
    Math.min(lead[key], Math.max(0, lead[key] + before[key] - now[key]));
  return {
    ...lead,
    distanceKm: rest('distanceKm'),
    totalSteps: rest('totalSteps'),
    calory: rest('calory'),
  };
}

/** A record has room for whole metres and kilocalories only. */
const inWhole = (measurement: Measurement): Measurement => ({
  ...measurement,
  // Kilometres made of whole metres may lie a hair below them.
  distanceKm: Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3,
  calory: Math.round(measurement.calory),
});
