import type { VoiceAnnouncements } from './VoiceAnnouncements';
import type { WorkoutModel } from './WorkoutModel';
import { formatAverageSpeed } from './workoutCalculations';

/** The values that the phone or the watch has measured so far. */
export interface Measurement {
  readonly distanceKm: number;
  readonly totalSteps: number;
  /** Energy in kilocalories. */
  readonly calory: number;
  /** Speed or pace as a formatted text. */
  readonly speed: string;
}

/** The watch's values. Those that it couldn't measure are undefined. */
type WatchMeasurement = { readonly [Key in keyof Measurement]: Measurement[Key] | undefined };

/** Difference between the values of watch and phone at the watch's last report. */
interface WatchOffset extends Omit<Measurement, 'speed'> {
  /** The watch's calories per kilometre, or 0 if its distance is still too short to calculate them. */
  readonly caloriesPerKm: number;
}

const INITIAL_MEASUREMENT: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0, speed: '0' };

/** Used if the watch has missed too much of the workout. Then only the phone's values count. */
const NO_OFFSET: WatchOffset = { distanceKm: 0, totalSteps: 0, calory: 0, caloriesPerKm: 0 };

/** Watches normally send their values every one or two seconds. */
const WATCH_TIMEOUT_MS = 10_000;

/** The distances of phone and watch may differ by this much, because they never measure exactly the same. */
const DISTANCE_TOLERANCE_KM = 0.05;

/** On shorter distances, calories per kilometre would be too inaccurate, because the watch sends whole kilocalories. */
const MIN_KM_FOR_CALORIE_RATE = 0.2;

/**
 * Combines the values of phone and watch. The phone measures the whole workout. While a watch takes part, its values
 * are shown.
 *
 * If the watch stops sending data, the phone continues from the watch's last values and adds what it has measured since
 * then. If the watch has missed more than half of the distance, the phone's own values are shown instead.
 *
 * The watch's values are shown again when the watch reports almost the same distance as the phone. After the app was
 * suspended, they are shown again with the watch's first report.
 *
 * The saved workout has the values that were shown last.
 */
export class MeasurementMerger {
  private phoneMeasurement = INITIAL_MEASUREMENT;
  /** Undefined until the watch has sent its first values. */
  private watchOffset: WatchOffset | undefined;
  /**
   * Duration of the workout at the watch's last report. Pauses don't count, because the watch sends nothing during a
   * pause.
   */
  private lastWatchDataMs = 0;
  /** Duration of the workout at the phone's last measurement. */
  private lastPhoneDataMs = 0;
  /** Whether the watch's values are shown. Turns false if the watch stops sending data or the app is suspended. */
  private showsWatchData = false;
  /** Whether the watch has stopped sending data, and hasn't reported nearly the phone's distance since. */
  private isWatchBehind = false;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly voiceAnnouncements: VoiceAnnouncements,
  ) {}

  updateFromPhone(measurement: Measurement): void {
    const hasDistanceJumped =
      measurement.distanceKm > this.phoneMeasurement.distanceKm + DISTANCE_TOLERANCE_KM;
    // The phone has found its position again and adds the distance that only the watch had measured.
    if (this.watchOffset && hasDistanceJumped)
      this.watchOffset = reduceOffset(this.watchOffset, this.phoneMeasurement, measurement);
    this.phoneMeasurement = measurement;
    const hasWatchTimedOut = this.detectWatchTimeout();
    if (this.showsWatchData) return;
    const heartValue = hasWatchTimedOut ? 0 : this.workoutModel.state.heartValue;
    this.showMeasurement(this.adjustedPhoneMeasurement, heartValue);
  }

  /**
   * Switches to the phone's values if the watch has stopped sending data or the app was suspended. Returns whether the
   * watch has stopped sending data.
   */
  private detectWatchTimeout(): boolean {
    const { state, activeMs } = this.workoutModel;
    // While the app was suspended, it couldn't receive data from the watch.
    const wasSuspended = activeMs - Math.max(this.lastPhoneDataMs, this.lastWatchDataMs) > WATCH_TIMEOUT_MS;
    if (wasSuspended || (!this.watchOffset && !state.isSportLink)) this.lastWatchDataMs = activeMs;
    this.lastPhoneDataMs = activeMs;
    const hasWatchTimedOut = activeMs - this.lastWatchDataMs > WATCH_TIMEOUT_MS;
    this.isWatchBehind ||= hasWatchTimedOut;
    this.showsWatchData &&= !wasSuspended && !hasWatchTimedOut;
    return hasWatchTimedOut;
  }

  updateFromWatch(watchMeasurement: WatchMeasurement, heartValue: number): void {
    this.lastWatchDataMs = this.workoutModel.activeMs;
    const phoneMeasurement = this.adjustedPhoneMeasurement;
    const measurement = {
      distanceKm: watchMeasurement.distanceKm ?? phoneMeasurement.distanceKm,
      totalSteps: watchMeasurement.totalSteps ?? phoneMeasurement.totalSteps,
      calory: watchMeasurement.calory ?? phoneMeasurement.calory,
      speed: watchMeasurement.speed ?? phoneMeasurement.speed,
    };
    this.isWatchBehind &&= measurement.distanceKm < phoneMeasurement.distanceKm - DISTANCE_TOLERANCE_KM;
    if (this.isWatchBehind) {
      this.workoutModel.setState({ heartValue });
      return;
    }
    this.showsWatchData = true;
    this.watchOffset = getWatchOffset(measurement, this.phoneMeasurement);
    // The watch has sent no calories, so its calories per kilometre are unknown.
    if (watchMeasurement.calory === undefined) this.watchOffset = { ...this.watchOffset, caloriesPerKm: 0 };
    this.showMeasurement(measurement, heartValue);
  }

  /** The watch's last values plus what the phone has measured since then. */
  private get adjustedPhoneMeasurement(): Measurement {
    const { workoutModel, phoneMeasurement, watchOffset } = this;
    if (!watchOffset) return phoneMeasurement;
    const distanceKm = Math.max(0, phoneMeasurement.distanceKm + watchOffset.distanceKm);
    return {
      distanceKm,
      totalSteps: phoneMeasurement.totalSteps + watchOffset.totalSteps,
      calory: watchOffset.caloriesPerKm
        ? distanceKm * watchOffset.caloriesPerKm
        : phoneMeasurement.calory + watchOffset.calory,
      speed: formatAverageSpeed(workoutModel.sport.movement, distanceKm, workoutModel.activeSeconds),
    };
  }

  private showMeasurement(measurement: Measurement, heartValue: number): void {
    const roundedMeasurement = roundMeasurement(measurement);
    this.workoutModel.setState({ ...roundedMeasurement, heartValue });
    this.voiceAnnouncements.announceDistance(roundedMeasurement.distanceKm);
  }
}

function getWatchOffset(watchMeasurement: Measurement, phoneMeasurement: Measurement): WatchOffset {
  if (watchMeasurement.distanceKm < phoneMeasurement.distanceKm / 2) return NO_OFFSET;
  return {
    distanceKm: watchMeasurement.distanceKm - phoneMeasurement.distanceKm,
    totalSteps: watchMeasurement.totalSteps - phoneMeasurement.totalSteps,
    calory: watchMeasurement.calory - phoneMeasurement.calory,
    caloriesPerKm:
      watchMeasurement.distanceKm < MIN_KM_FOR_CALORIE_RATE
        ? 0
        : watchMeasurement.calory / watchMeasurement.distanceKm,
  };
}

/** Reduces the offset by what the phone has measured between the two measurements. */
function reduceOffset(offset: WatchOffset, previous: Measurement, current: Measurement): WatchOffset {
  const reduceValue = (key: keyof WatchOffset & keyof Measurement) =>
    Math.min(offset[key], Math.max(0, offset[key] + previous[key] - current[key]));
  return {
    ...offset,
    distanceKm: reduceValue('distanceKm'),
    totalSteps: reduceValue('totalSteps'),
    calory: reduceValue('calory'),
  };
}

/** Rounds the values, because a record only has whole metres and kilocalories. */
const roundMeasurement = (measurement: Measurement): Measurement => ({
  ...measurement,
  // The inner rounding corrects floating-point errors, which would otherwise cost a metre.
  distanceKm: Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3,
  calory: Math.round(measurement.calory),
});
