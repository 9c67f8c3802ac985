import type { Clock } from '../../platform/clock';

/**
 * The time of a workout. It never goes back. So if the phone's clock is set back during the workout, the duration stays
 * right, and the start of the workout moves back with the phone's clock.
 */
export class WorkoutClock {
  private latestTime = 0;
  /** How far the phone's clock has been set back, in milliseconds. */
  private setBackMs = 0;

  constructor(private readonly phoneClock: Clock) {}

  now(): number {
    const phoneTime = this.phoneClock.now();
    this.setBackMs = Math.max(this.setBackMs, this.latestTime - phoneTime);
    this.latestTime = phoneTime + this.setBackMs;
    return this.latestTime;
  }

  /** Converts a time of this clock to a time of the phone's clock, as that is set now. */
  toPhoneTime(workoutTime: number): number {
    return workoutTime - this.setBackMs;
  }
}
