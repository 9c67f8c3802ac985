import type { VoiceAnnouncements } from './VoiceAnnouncements';
import type { WorkoutModel } from './WorkoutModel';
import { formatAverageSpeed } from './workoutValues';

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
interface WatchLead extends Omit<Measurement, 'speed'> {
  /** Those of the watch; 0 where it has not told enough to say. */
  readonly caloriesPerKm: number;
}

const INITIAL_MEASUREMENT: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Of a watch that has missed too much: the phone's own totals count. */
const NO_LEAD: WatchLead = { distanceKm: 0, totalSteps: 0, calory: 0, caloriesPerKm: 0 };

/** Watches tell their figures every second or two. */
const WATCH_TIMEOUT_MS = 10_000;

/** Phone and watch never measure quite the same: by so much their ways may differ. */
const DISTANCE_TOLERANCE_KM = 0.05;

/** On a shorter way, whole kilocalories don't tell how many a kilometre takes. */
const MIN_KM_FOR_CALORIE_RATE = 0.2;

/**
 * The phone measures the whole workout, and so does a watch that has joined: then its figures are shown. When it falls
 * silent the phone counts on from them, until the watch tells nearly as long a way again; when the app has slept, until it
 * tells any. Where it had missed more than half of the way, the phone's own totals are shown instead. The record takes
 * what is shown.
 */
export class MeasurementMerger {
  private phoneMeasurement = INITIAL_MEASUREMENT;
  /** None before the watch has told its figures. */
  private watchLead: WatchLead | undefined;
  /** How long the workout had gone on when the watch was last heard: in a pause it has nothing to tell. */
  private lastWatchDataMs = 0;
  /** The same of the phone. */
  private lastPhoneDataMs = 0;
  /** It has told its figures, and neither has it been silent since nor the app slept. */
  private showsWatchData = false;
  /** It has been silent, and has not told nearly as long a way as the phone since. */
  private isWatchBehind = false;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly voiceAnnouncements: VoiceAnnouncements,
  ) {}

  updateFromPhone(measurement: Measurement): void {
    const { state, activeMs } = this.workoutModel;
    const hasDistanceJumped =
      measurement.distanceKm > this.phoneMeasurement.distanceKm + DISTANCE_TOLERANCE_KM;
    // It has found its position again, and makes up for way that only the watch had told.
    if (this.watchLead && hasDistanceJumped)
      this.watchLead = reduceLead(this.watchLead, this.phoneMeasurement, measurement);
    this.phoneMeasurement = measurement;
    // An app that has slept has heard nobody.
    const wasSuspended = activeMs - Math.max(this.lastPhoneDataMs, this.lastWatchDataMs) > WATCH_TIMEOUT_MS;
    if (wasSuspended || (!this.watchLead && !state.isSportLink)) this.lastWatchDataMs = activeMs;
    this.lastPhoneDataMs = activeMs;
    const hasWatchTimedOut = activeMs - this.lastWatchDataMs > WATCH_TIMEOUT_MS;
    this.isWatchBehind ||= hasWatchTimedOut;
    this.showsWatchData &&= !wasSuspended && !hasWatchTimedOut;
    if (!this.showsWatchData)
      this.showMeasurement(this.extendedPhoneMeasurement, hasWatchTimedOut ? 0 : state.heartValue);
  }

  updateFromWatch(measurement: Measurement, heartValue: number): void {
    this.lastWatchDataMs = this.workoutModel.activeMs;
    this.isWatchBehind &&=
      measurement.distanceKm < this.extendedPhoneMeasurement.distanceKm - DISTANCE_TOLERANCE_KM;
    if (this.isWatchBehind) {
      this.workoutModel.setState({ heartValue });
      return;
    }
    this.showsWatchData = true;
    this.watchLead = getWatchLead(measurement, this.phoneMeasurement);
    this.showMeasurement(measurement, heartValue);
  }

  /** They count on from those of the watch. */
  private get extendedPhoneMeasurement(): Measurement {
    const { workoutModel, phoneMeasurement, watchLead } = this;
    if (!watchLead) return phoneMeasurement;
    const distanceKm = Math.max(0, phoneMeasurement.distanceKm + watchLead.distanceKm);
    return {
      distanceKm,
      totalSteps: phoneMeasurement.totalSteps + watchLead.totalSteps,
      calory: watchLead.caloriesPerKm
        ? distanceKm * watchLead.caloriesPerKm
        : phoneMeasurement.calory + watchLead.calory,
      speed: formatAverageSpeed(workoutModel.sport.movement, distanceKm, workoutModel.activeSeconds),
    };
  }

  private showMeasurement(measurement: Measurement, heartValue: number): void {
    const roundedMeasurement = roundMeasurement(measurement);
    this.workoutModel.setState({ ...roundedMeasurement, heartValue });
    this.voiceAnnouncements.announceDistance(roundedMeasurement.distanceKm);
  }
}

function getWatchLead(watch: Measurement, phone: Measurement): WatchLead {
  if (watch.distanceKm < phone.distanceKm / 2) return NO_LEAD;
  return {
    distanceKm: watch.distanceKm - phone.distanceKm,
    totalSteps: watch.totalSteps - phone.totalSteps,
    calory: watch.calory - phone.calory,
    caloriesPerKm: watch.distanceKm < MIN_KM_FOR_CALORIE_RATE ? 0 : watch.calory / watch.distanceKm,
  };
}

/** What is left of it after the phone has made up for some. */
function reduceLead(lead: WatchLead, previous: Measurement, current: Measurement): WatchLead {
  const reduceValue = (key: keyof WatchLead & keyof Measurement) =>
    Math.min(lead[key], Math.max(0, lead[key] + previous[key] - current[key]));
  return {
    ...lead,
    distanceKm: reduceValue('distanceKm'),
    totalSteps: reduceValue('totalSteps'),
    calory: reduceValue('calory'),
  };
}

/** A record has room for whole metres and kilocalories only. */
const roundMeasurement = (measurement: Measurement): Measurement => ({
  ...measurement,
  // Kilometres made of whole metres may lie a hair below them.
  distanceKm: Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3,
  calory: Math.round(measurement.calory),
});
