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

const INITIAL_MEASUREMENT: Measurement = { distanceKm: 0, totalSteps: 0, calory: 0 };

/** Watches normally send their values every one or two seconds. */
const WATCH_TIMEOUT_MS = 10_000;

/**
 * Combines the values of phone and watch. The watch's values are shown. If it hasn't sent any for 10 seconds, what the
 * phone has measured since then is added to them.
 *
 * The saved workout has the values that were shown last.
 */
export class MeasurementMerger {
  private phoneMeasurement = INITIAL_MEASUREMENT;
  private watchMeasurement = INITIAL_MEASUREMENT;
  /** The phone's measurement when the watch last sent values. Only the phone's progress since then is added to them. */
  private phoneBaseline = INITIAL_MEASUREMENT;
  /**
   * Duration of the workout when the watch last sent its values. Pauses don't count, because the watch sends nothing
   * during a pause.
   */
  private watchReportedAtMs = Number.NEGATIVE_INFINITY;

  constructor(
    private readonly workoutModel: WorkoutModel,
    private readonly voiceAnnouncements: VoiceAnnouncements,
  ) {}

  /** Call this with each measurement of the phone. It's shown only if the watch sends no values. */
  updateFromPhone(measurement: Measurement): void {
    this.phoneMeasurement = measurement;
    // If the phone removes a wrong place from the route, its distance gets shorter, but the watch's distance doesn't.
    this.phoneBaseline = getLowerValues(this.phoneBaseline, measurement);
    const { state, sport, activeMs, activeSeconds } = this.workoutModel;
    if (state.isSportLink && activeMs - this.watchReportedAtMs <= WATCH_TIMEOUT_MS) return;
    const { watchMeasurement, phoneBaseline } = this;
    const add = (key: keyof Measurement) => watchMeasurement[key] + measurement[key] - phoneBaseline[key];
    const distanceKm = add('distanceKm');
    this.show(
      { distanceKm, totalSteps: add('totalSteps'), calory: add('calory') },
      formatAverageSpeed(sport.movement, distanceKm, activeSeconds),
      0,
    );
  }

  /** Shows the values that the watch has sent. `speed` is its formatted speed or pace. */
  updateFromWatch(measurement: Measurement, speed: string, heartValue: number): void {
    this.watchMeasurement = measurement;
    this.phoneBaseline = this.phoneMeasurement;
    this.watchReportedAtMs = this.workoutModel.activeMs;
    this.show(measurement, speed, heartValue);
  }

  private show(measurement: Measurement, speed: string, heartValue: number): void {
    // Round the values, because a record only has whole metres and kilocalories. The inner rounding corrects
    // floating-point errors, which would otherwise cost a metre.
    const distanceKm = Math.floor(Math.round(measurement.distanceKm * 1e6) / 1e3) / 1e3;
    const { totalSteps, calory } = measurement;
    this.workoutModel.setState({ distanceKm, totalSteps, calory: Math.round(calory), speed, heartValue });
    this.voiceAnnouncements.announceDistance(distanceKm);
  }
}

const getLowerValues = (first: Measurement, second: Measurement): Measurement => ({
  distanceKm: Math.min(first.distanceKm, second.distanceKm),
  totalSteps: Math.min(first.totalSteps, second.totalSteps),
  calory: Math.min(first.calory, second.calory),
});
