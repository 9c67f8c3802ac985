import type { VoiceAnnouncements } from './VoiceAnnouncements';
import type { WorkoutModel } from './WorkoutModel';
import { formatAverageSpeed } from './workoutCalculations';

/** The values that the phone or the watch has measured so far. */
export interface Measurement {
  readonly distanceKm: number;
  readonly totalSteps: number;
  /** Energy in kilocalories. */
  readonly calory: number;
}

/** The watch's values. Those that it couldn't measure are undefined. */
type WatchMeasurement = { readonly [Key in keyof Measurement]: number | undefined } & {
  /** Speed or pace as a formatted text. */
  readonly speed: string | undefined;
};

interface Total extends Measurement {
  /**
   * The watch's calories per kilometre. The calories continue at this rate if the watch stops sending data. If the rate
   * is unknown (0 or undefined), they continue at the phone's rate.
   */
  readonly caloriesPerKm?: number;
}

const INITIAL_MEASUREMENT: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0 };

/** Watches normally send their values every one or two seconds. */
const WATCH_TIMEOUT_MS = 10_000;

/** The distances of phone and watch may differ by this much, because they never measure exactly the same. */
const DISTANCE_TOLERANCE_KM = 0.05;

/** On shorter distances, calories per kilometre would be too inaccurate, because the watch sends whole kilocalories. */
const MIN_KM_FOR_CALORIE_RATE = 0.2;

/**
 * Combines the values of phone and watch into a running total. A report of the watch replaces the total. What the phone
 * measures is added to it.
 *
 * While the watch sends data, only its reports are shown, so that the values don't jump back and forth. If the watch
 * stops sending data, the total is shown after each report of the phone, too.
 *
 * If the watch then reports a much shorter distance than the total, it has missed a part of the workout. Its reports
 * don't replace the total until the watch has caught up.
 *
 * The saved workout has the values that were shown last.
 */
export class MeasurementMerger {
  private total: Total = INITIAL_MEASUREMENT;
  private phoneMeasurement = INITIAL_MEASUREMENT;
  /** Duration of the workout at the last report of the phone or the watch. */
  private lastReportMs = 0;
  /**
   * Duration of the workout at the watch's last report. Pauses don't count, because the watch sends nothing during a
   * pause.
   */
  private lastWatchReportMs = 0;
  /** Whether the watch has sent data since the app was last suspended. */
  private hasWatchData = false;
  /** Whether the watch has stopped sending data, and hasn't reported nearly the total distance since. */
  private isWatchBehind = false;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly voiceAnnouncements: VoiceAnnouncements,
  ) {}

  updateFromPhone(measurement: Measurement): void {
    const { state, activeMs } = this.workoutModel;
    this.total = addPhoneProgress(this.total, this.phoneMeasurement, measurement);
    this.phoneMeasurement = measurement;
    // While the app was suspended, it couldn't receive data from the watch.
    const wasSuspended = activeMs - this.lastReportMs > WATCH_TIMEOUT_MS;
    this.lastReportMs = activeMs;
    if (wasSuspended || !state.isSportLink) {
      this.lastWatchReportMs = activeMs;
      this.hasWatchData = false;
    }
    const hasWatchTimedOut = activeMs - this.lastWatchReportMs > WATCH_TIMEOUT_MS;
    this.isWatchBehind ||= hasWatchTimedOut;
    const heartValue = state.isSportLink && !hasWatchTimedOut ? state.heartValue : 0;
    if (!this.hasWatchData || this.isWatchBehind) this.showTotal(heartValue);
  }

  updateFromWatch(measurement: WatchMeasurement, heartValue: number): void {
    const { workoutModel, total } = this;
    this.lastReportMs = workoutModel.activeMs;
    this.lastWatchReportMs = workoutModel.activeMs;
    const {
      distanceKm = total.distanceKm,
      totalSteps = total.totalSteps,
      calory = total.calory,
    } = measurement;
    this.isWatchBehind &&= distanceKm < total.distanceKm - DISTANCE_TOLERANCE_KM;
    if (this.isWatchBehind) {
      workoutModel.setState({ heartValue });
      return;
    }
    this.hasWatchData = true;
    const caloriesPerKm = distanceKm < MIN_KM_FOR_CALORIE_RATE ? 0 : (measurement.calory ?? 0) / distanceKm;
    this.total = { distanceKm, totalSteps, calory, caloriesPerKm };
    this.showTotal(heartValue, measurement.speed);
  }

  /** Shows the total with the watch's speed, or with the average speed if there is none. */
  private showTotal(heartValue: number, watchSpeed?: string): void {
    const { workoutModel, total } = this;
    const { sport, activeSeconds } = workoutModel;
    // Round the values, because a record only has whole metres and kilocalories. The inner rounding corrects
    // floating-point errors, which would otherwise cost a metre.
    const distanceKm = Math.floor(Math.round(total.distanceKm * 1e6) / 1e3) / 1e3;
    workoutModel.setState({
      distanceKm,
      totalSteps: total.totalSteps,
      calory: Math.round(total.calory),
      speed: watchSpeed ?? formatAverageSpeed(sport.movement, total.distanceKm, activeSeconds),
      heartValue,
    });
    this.voiceAnnouncements.announceDistance(distanceKm);
  }
}

/** Adds what the phone has measured between two reports. */
function addPhoneProgress(total: Total, previous: Measurement, current: Measurement): Total {
  // The watch has missed most of the workout, so only the phone's values count.
  if (total.distanceKm < previous.distanceKm / 2) return current;
  const addedKm = current.distanceKm - previous.distanceKm;
  // The distance jumps if the phone finds its position again, and shrinks if it removes a wrong place from the route.
  const isNormalProgress = addedKm >= 0 && addedKm <= DISTANCE_TOLERANCE_KM;
  const add = (key: keyof Measurement) => {
    const sum = total[key] + current[key] - previous[key];
    // The watch may have measured this correctly already. So move the total towards the phone's value, but not past it.
    return isNormalProgress ? sum : getMedian(total[key], current[key], sum);
  };
  const { caloriesPerKm } = total;
  const distanceKm = add('distanceKm');
  const calory = caloriesPerKm ? distanceKm * caloriesPerKm : add('calory');
  return { distanceKm, totalSteps: add('totalSteps'), calory, caloriesPerKm };
}

const getMedian = (a: number, b: number, c: number) => Math.max(Math.min(a, b), Math.min(Math.max(a, b), c));
