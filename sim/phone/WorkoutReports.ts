import type { GpsPoint, WorkoutSummary } from '../../src/platform/native/watchWorkouts';
import type { Surroundings } from './surroundings';

/** What the app tells of its workout beside its own screen: to the watch, in a notice of the phone, and aloud. */
export class WorkoutReports {
  private positions = 0;
  private lastPosition: GpsPoint | undefined;
  private notice: Partial<WorkoutSummary> = {};
  private lastWords = '';

  constructor(private readonly voice: Surroundings['voice']) {}

  addPosition(point: GpsPoint): void {
    this.positions++;
    this.lastPosition = point;
  }

  /** An empty value leaves the one before. */
  update(summary: WorkoutSummary): void {
    const news = Object.entries(summary).filter(([, value]) => value !== '');
    this.notice = { ...this.notice, ...Object.fromEntries(news) };
  }

  speak(text: string, language?: string): void {
    this.lastWords = text;
    this.voice.speak(text, language);
  }

  describePositions(): string {
    if (!this.lastPosition) return 'none yet';
    const { latitude, longitude } = this.lastPosition;
    return `${this.positions}, last ${latitude.toFixed(5)}, ${longitude.toFixed(5)}`;
  }

  describeNotice(): string {
    const { totalSportTime, distanceKm, calorie } = this.notice;
    const parts = [totalSportTime, distanceKm && `${distanceKm} km`, calorie && `${calorie} kcal`];
    return parts.filter(Boolean).join(', ') || 'none yet';
  }

  describeSpeech(): string {
    return this.lastWords || 'nothing yet';
  }
}
