/*
 * Simulates a person's day from a seed and a date, and answers what their body does at any minute
 * of it. The constructor draws the plan of the day, then fills a table with the steps of each
 * minute; the other methods read the plan and the table or draw further values by key. Because
 * each random value depends on its keys and not on earlier draws, methods can be called in any
 * order and repeated with the same result. Days are obtained through `getDay`, which keeps one
 * object for each seed and midnight.
 */
import type { VitalityScore } from '../encodeRecords';
import { getLocalTimeKey, getSeededRandom, getSeededRandomBetween } from '../seededRandom';
import { getWorkoutMeasurements, SPORT_PROFILES, type WatchSport, type Workout } from '../sports';

const MINUTE_MS = 60_000;
export const DAILY_WALKS = [
  { startMinute: 8 * 60 + 5, durationMinutes: 22 },
  { startMinute: 12 * 60 + 25, durationMinutes: 16 },
  { startMinute: 17 * 60 + 35, durationMinutes: 24 },
];
const POSSIBLE_SPORTS: readonly WatchSport[] = [
  'outdoor_running',
  'strength_training',
  'outdoor_cycling',
  'yoga',
];
const METRES_PER_STEP = 0.74;
const KILOCALORIES_PER_STEP = 0.042;

export interface MinuteSpan {
  startMinute: number;
  endMinute: number;
}

/** One day of the wearer: when they sleep, walk and train. Minutes are counted from midnight. */
export class WearerDay {
  readonly wakeUpMinute: number;
  readonly bedtimeMinute: number;
  readonly nap: MinuteSpan | undefined;
  readonly workout: Workout | undefined;
  private readonly dateKey: number;
  /**
   * One byte holds at most 255, and larger values would wrap around. The highest step rate of a
   * planned sport is 164, so the minutes fit.
   */
  private readonly stepsByMinute: Uint8Array;

  private constructor(
    private readonly seed: string,
    readonly midnight: number,
    readonly minuteCount: number,
  ) {
    // The order matters from here on. The random draws use `dateKey`, `planWorkout` draws too, and
    // the step table at the end needs the wake-up time, bedtime, nap and workout.
    this.dateKey = getLocalTimeKey(midnight);
    this.wakeUpMinute = Math.round(this.getRandomBetween(6 * 60 + 15, 7 * 60 + 20, 'wake'));
    this.bedtimeMinute = Math.round(this.getRandomBetween(22 * 60 + 20, 23 * 60 + 35, 'bed'));
    if (this.getRandom('nap') < 0.25) this.nap = { startMinute: 14 * 60 + 5, endMinute: 14 * 60 + 45 };
    if (this.getRandom('workout') < 0.6) this.workout = this.planWorkout();
    this.stepsByMinute = Uint8Array.from({ length: minuteCount }, (_, minute) => this.calculateSteps(minute));
  }

  /**
   * The key contains the midnight timestamp, so the same date gets a separate entry after a change
   * to a time zone with another midnight.
   */
  private static readonly daysByKey = new Map<string, WearerDay>();

  /** Returns the day of a timestamp, in the phone's time zone. */
  static getDay(seed: string, timestamp: number): WearerDay {
    const midnight = new Date(timestamp).setHours(0, 0, 0, 0);
    const key = `${seed}|${midnight}`;
    let day = WearerDay.daysByKey.get(key);
    if (!day) {
      // 36 hours after midnight is around noon of the next day, whether this day has 23, 24 or 25
      // hours. Rounding down then gives the next midnight, and the minute count becomes 1380, 1440
      // or 1500.
      const nextMidnight = new Date(midnight + 36 * 60 * MINUTE_MS).setHours(0, 0, 0, 0);
      day = new WearerDay(seed, midnight, Math.round((nextMidnight - midnight) / MINUTE_MS));
      WearerDay.daysByKey.set(key, day);
    }
    return day;
  }

  getNextDay(): WearerDay {
    return WearerDay.getDay(this.seed, this.getTimestamp(this.minuteCount));
  }

  /** Returns the timestamp of a minute of this day. */
  getTimestamp(minute: number): number {
    // Minutes are elapsed time, not clock time. If the clock skips an hour in the night, minute
    // 480 is 09:00.
    return this.midnight + minute * MINUTE_MS;
  }

  /**
   * The result isn't limited to this day: it is negative before midnight and can reach
   * `minuteCount` or more afterwards.
   */
  getMinute(timestamp: number): number {
    return Math.floor((timestamp - this.midnight) / MINUTE_MS);
  }

  isAsleep(minute: number): boolean {
    const isNapping = this.nap !== undefined && minute >= this.nap.startMinute && minute < this.nap.endMinute;
    // A day contains the end of one night and the beginning of the next, so both its first and its
    // last minutes count as sleep.
    return minute < this.wakeUpMinute || minute >= this.bedtimeMinute || isNapping;
  }

  /**
   * Returns the heart rate at a minute. Pass `sport` if the wearer has started a workout that isn't planned for the
   * day.
   */
  getHeartRate(minute: number, sport?: WatchSport): number {
    // The order of the checks decides: a sport that is passed in wins even over sleep, and sleep
    // wins over the planned workout. Sleep halves the variation, which gives 51 to 57, while
    // outdoor running gives 142 to 154.
    const variation = this.getRandomBetween(-6, 6, 'heart', minute);
    if (sport) return Math.round(SPORT_PROFILES[sport].heartRate + variation);
    if (this.isAsleep(minute)) return Math.round(54 + variation / 2);
    if (this.isTraining(minute))
      return Math.round(SPORT_PROFILES[this.getWorkoutSport()].heartRate + variation);
    return Math.round((this.isWalking(minute) ? 98 : 68) + variation);
  }

  getRestingHeartRate(): number {
    return Math.round(this.getRandomBetween(52, 58, 'resting'));
  }

  getBloodOxygen(minute: number): number {
    return Math.round(this.getRandomBetween(95, 99, 'oxygen', minute));
  }

  getStress(minute: number): number {
    const isWorkTime = minute > 9 * 60 && minute < 17 * 60;
    return Math.round(this.getRandomBetween(isWorkTime ? 35 : 18, isWorkTime ? 68 : 45, 'stress', minute));
  }

  /** Returns the totals of the day up to the start of the minute. */
  getActivityTotals(minute: number) {
    let steps = 0;
    let exerciseMinutes = 0;
    const activeHours = new Set<number>();
    for (let i = 0; i < Math.min(minute, this.minuteCount); i++) {
      const stepsInMinute = this.stepsByMinute[i] ?? 0;
      steps += stepsInMinute;
      // An hour counts as soon as one of its minutes has more than 20 steps. Strength training,
      // with 4 steps a minute, doesn't reach that.
      if (stepsInMinute > 20) activeHours.add(Math.floor(i / 60));
      if (this.isTraining(i) || this.isWalking(i)) exerciseMinutes++;
    }
    const workoutTotals = this.getWorkoutTotals(minute);
    // The table already includes the steps of the workout. So its distance is added only for
    // sports without steps: ten minutes of cycling add 5.8 * 600 = 3480 m. For calories, the
    // workout's steps are taken out first, because its own rate per minute covers them.
    return {
      steps,
      distance: Math.round(
        steps * METRES_PER_STEP + (workoutTotals.steps === 0 ? workoutTotals.distance : 0),
      ),
      kilocalories: Math.round(
        (steps - workoutTotals.steps) * KILOCALORIES_PER_STEP + workoutTotals.kilocalories,
      ),
      exerciseMinutes,
      standHours: activeHours.size,
    };
  }

  /**
   * Of the sports that can be planned, only outdoor running is above 140 and counts as high. The
   * three daily walks have 22 + 16 + 24 = 62 minutes, which give a low score of 62 * 55 = 3410.
   */
  getVitalityScore(minute: number): VitalityScore {
    const minutes = { low: 0, medium: 0, high: 0 };
    for (let i = 0; i < Math.min(minute, this.minuteCount); i++) {
      if (this.isTraining(i))
        minutes[SPORT_PROFILES[this.getWorkoutSport()].heartRate > 140 ? 'high' : 'medium']++;
      else if (this.isWalking(i)) minutes.low++;
    }
    return {
      low: { minutes: minutes.low, score: minutes.low * 55 },
      medium: { minutes: minutes.medium, score: minutes.medium * 140 },
      high: { minutes: minutes.high, score: minutes.high * 240 },
    };
  }

  private planWorkout(): Workout {
    const sport =
      POSSIBLE_SPORTS[Math.floor(this.getRandom('sport') * POSSIBLE_SPORTS.length)] ?? 'outdoor_running';
    const duration = Math.round(this.getRandomBetween(25, 50, 'training')) * 60;
    // Training starts at minute 1110 and lasts 25 to 50 whole minutes, so it ends before the
    // earliest bedtime, minute 1340.
    const start = Math.round(this.getTimestamp(18 * 60 + 30) / 1000);
    return { sport, start, duration, end: start + duration };
  }

  private getWorkoutSport(): WatchSport {
    return this.workout?.sport ?? 'outdoor_walking';
  }

  private getWorkoutTotals(minute: number) {
    if (!this.workout) return { steps: 0, distance: 0, kilocalories: 0 };
    // Before the workout the elapsed time is negative and becomes 0; after it, the full duration
    // applies. In between, the totals grow with each minute.
    const elapsedSeconds = Math.round(this.getTimestamp(minute) / 1000) - this.workout.start;
    return getWorkoutMeasurements({
      ...this.workout,
      duration: Math.min(Math.max(elapsedSeconds, 0), this.workout.duration),
    });
  }

  private isTraining(minute: number): boolean {
    const unixSeconds = this.getTimestamp(minute) / 1000;
    return this.workout !== undefined && unixSeconds >= this.workout.start && unixSeconds < this.workout.end;
  }

  private isWalking(minute: number): boolean {
    return DAILY_WALKS.some(
      ({ startMinute, durationMinutes }) => minute >= startMinute && minute < startMinute + durationMinutes,
    );
  }

  private calculateSteps(minute: number): number {
    if (this.isAsleep(minute)) return 0;
    if (this.isTraining(minute)) return SPORT_PROFILES[this.getWorkoutSport()].stepsPerMinute;
    if (this.isWalking(minute)) return Math.round(this.getRandomBetween(94, 112, 'walk', minute));
    // The two draws need different keys. With the same key, only numbers below 0.2 would get here,
    // and no stroll would have more than 13 steps.
    return this.getRandom('stroll', minute) < 0.2
      ? Math.round(this.getRandomBetween(5, 45, 'steps', minute))
      : 0;
  }

  private getRandom(...keys: (string | number)[]): number {
    return getSeededRandom(this.seed, this.dateKey, ...keys);
  }

  private getRandomBetween(min: number, max: number, ...keys: (string | number)[]): number {
    return getSeededRandomBetween(min, max, this.seed, this.dateKey, ...keys);
  }
}
