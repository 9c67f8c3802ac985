import type { GpsPoint, WorkoutSummary } from '../../src/platform/native/watchWorkouts';
import type { SimulationEnvironment } from './environment';

/**
 * Receives what the app reports about a workout outside its own screen: positions for the watch, a notification on the
 * phone, and voice announcements. The panel shows it.
 */
export class WorkoutOutput {
  private positionCount = 0;
  private lastPosition: GpsPoint | undefined;
  private lastNotice: Partial<WorkoutSummary> = {};
  private lastSpokenText = '';

  constructor(private readonly speech: SimulationEnvironment['speech']) {}

  addPosition(point: GpsPoint): void {
    this.positionCount++;
    this.lastPosition = point;
  }

  /** Updates the notification. Empty values don't replace the previous ones. */
  updateNotice(summary: WorkoutSummary): void {
    const nonEmptyEntries = Object.entries(summary).filter(([, value]) => value !== '');
    this.lastNotice = { ...this.lastNotice, ...Object.fromEntries(nonEmptyEntries) };
  }

  speak(text: string, language?: string): void {
    this.lastSpokenText = text;
    this.speech.speak(text, language);
  }

  describePositions(): string {
    if (!this.lastPosition) return 'none yet';
    const { latitude, longitude } = this.lastPosition;
    return `${this.positionCount}, last ${latitude.toFixed(5)}, ${longitude.toFixed(5)}`;
  }

  describeNotice(): string {
    const { totalSportTime, distanceKm, calorie } = this.lastNotice;
    const values = [totalSportTime, distanceKm && `${distanceKm} km`, calorie && `${calorie} kcal`];
    return values.filter(Boolean).join(', ') || 'none yet';
  }

  describeSpeech(): string {
    return this.lastSpokenText || 'nothing yet';
  }
}
