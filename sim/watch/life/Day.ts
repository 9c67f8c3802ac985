/*
 * Makes up a day of the wearer's life from a seed. The constructor first fixes sleep, nap and
 * workout, then fills a table of steps for each minute, and the methods answer from that plan for
 * any minute asked. Days come from `Day.of`, which keeps one object per seed and midnight. Draws
 * are keyed by seed, midnight and a label instead of a counter held here, so callers may ask for
 * minutes in any order.
 */
import { between, chance } from '../chance';
import type { ActivityScore } from '../records';
import { EFFORTS, figuresOf, type WatchSport, type Workout } from '../sports';

const MINUTE = 60_000;
/**
 * No walk overlaps with sleep: the first starts at 8:05, after the latest wake-up at 7:20, and
 * none touches the nap from 14:05 to 14:45.
 */
export const WALKS = [
  { from: 8 * 60 + 5, minutes: 22 },
  { from: 12 * 60 + 25, minutes: 16 },
  { from: 17 * 60 + 35, minutes: 24 },
];
const WORKOUTS: readonly WatchSport[] = ['outdoor_running', 'strength_training', 'outdoor_cycling', 'yoga'];
const METRES_PER_STEP = 0.74;
const KILOCALORIES_PER_STEP = 0.042;

export interface MinuteSpan {
  /**
   * First minute of the span.
   */
  from: number;
  /**
   * First minute after the span, so a nap until 14:45 no longer covers 14:45.
   */
  to: number;
}

/** One day in the life of the wearer: when they sleep, walk and train. Minutes count from midnight. */
export class Day {
  readonly wake: number;
  readonly bed: number;
  readonly nap: MinuteSpan | undefined;
  readonly workout: Workout | undefined;
  private readonly steps: Uint8Array;

  private constructor(
    private readonly seed: string,
    readonly midnight: number,
    readonly length: number,
  ) {
    this.wake = Math.round(this.between(6 * 60 + 15, 7 * 60 + 20, 'wake'));
    // At the latest 23:35, so on an ordinary day bedtime comes before midnight and the night
    // always ends on the following day.
    this.bed = Math.round(this.between(22 * 60 + 20, 23 * 60 + 35, 'bed'));
    if (this.chance('nap') < 0.25) this.nap = { from: 14 * 60 + 5, to: 14 * 60 + 45 };
    if (this.chance('workout') < 0.6) this.workout = this.planWorkout();
    // Has to come last, because `stepsIn` reads the wake-up, bedtime, nap and workout set above.
    // An entry is one byte, so a rate above 255 steps a minute would wrap around.
    this.steps = Uint8Array.from({ length }, (_, minute) => this.stepsIn(minute));
  }

  /**
   * Shared by all callers, so the table of steps is built once for each seed and midnight.
   */
  private static readonly known = new Map<string, Day>();

  /** The day that holds the instant, by the phone's own calendar. */
  static of(seed: string, instant: number): Day {
    const midnight = new Date(instant).setHours(0, 0, 0, 0);
    const key = `${seed}|${midnight}`;
    let day = Day.known.get(key);
    if (!day) {
      // 36 hours after midnight is about noon of the next day, even when the clocks change, and
      // going back to midnight from there gives the true length: 1380, 1440 or 1500 minutes.
      // Adding 24 hours would land on the same date when a day has 25.
      const next = new Date(midnight + 36 * 60 * MINUTE).setHours(0, 0, 0, 0);
      day = new Day(seed, midnight, Math.round((next - midnight) / MINUTE));
      Day.known.set(key, day);
    }
    return day;
  }

  next(): Day {
    return Day.of(this.seed, this.at(this.length));
  }

  /** The instant of a minute of this day. */
  at(minute: number): number {
    return this.midnight + minute * MINUTE;
  }

  /**
   * Counts elapsed minutes, rounded down, so after a clock change on that day they differ from the
   * time on the clock. Instants before midnight give negative numbers.
   */
  minuteOf(instant: number): number {
    return Math.floor((instant - this.midnight) / MINUTE);
  }

  isAsleep(minute: number): boolean {
    const isNapping = this.nap !== undefined && minute >= this.nap.from && minute < this.nap.to;
    return minute < this.wake || minute >= this.bed || isNapping;
  }

  /** With a sport that the wearer has started by himself, its heart rate. */
  heartRate(minute: number, sport?: WatchSport): number {
    // The swing is keyed by minute, so asking again for the same minute gives the same draw keys.
    // Sleep halves it, which keeps the rate between about 51 and 57.
    const swing = this.between(-6, 6, 'heart', minute);
    if (sport) return Math.round(EFFORTS[sport].heartRate + swing);
    if (this.isAsleep(minute)) return Math.round(54 + swing / 2);
    if (this.isTraining(minute)) return Math.round(EFFORTS[this.workoutSport()].heartRate + swing);
    return Math.round((this.isWalking(minute) ? 98 : 68) + swing);
  }

  restingHeartRate(): number {
    return Math.round(this.between(52, 58, 'resting'));
  }

  bloodOxygen(minute: number): number {
    return Math.round(this.between(95, 99, 'oxygen', minute));
  }

  stress(minute: number): number {
    // Both ends are excluded, so 9:00 and 17:00 themselves still use the lower range.
    const atWork = minute > 9 * 60 && minute < 17 * 60;
    return Math.round(this.between(atWork ? 35 : 18, atWork ? 68 : 45, 'stress', minute));
  }

  /** What the day has come to when the minute begins. */
  totals(minute: number) {
    let steps = 0;
    let exerciseMinutes = 0;
    const hoursOnFeet = new Set<number>();
    for (let i = 0; i < Math.min(minute, this.length); i++) {
      const now = this.steps[i] ?? 0;
      steps += now;
      // One minute with more than 20 steps is enough for its hour, and the set counts each hour
      // once.
      if (now > 20) hoursOnFeet.add(Math.floor(i / 60));
      if (this.isTraining(i) || this.isWalking(i)) exerciseMinutes++;
    }
    const trained = this.trainedBy(minute);
    // Steps of a workout are already in the table, so its distance is added only for a sport
    // without steps. Its energy replaces the estimate by steps: 5000 steps, 1000 of them trained
    // with 80 kcal, give 4000 * 0.042 + 80 = 248.
    return {
      steps,
      distance: Math.round(steps * METRES_PER_STEP + (trained.steps === 0 ? trained.distance : 0)),
      kilocalories: Math.round((steps - trained.steps) * KILOCALORIES_PER_STEP + trained.kilocalories),
      exerciseMinutes,
      standHours: hoursOnFeet.size,
    };
  }

  /**
   * Scores are thousandths of a point: ten minutes of walking give 550. A minute of training never
   * counts as walking too.
   */
  score(minute: number): ActivityScore {
    const minutes = { low: 0, medium: 0, high: 0 };
    for (let i = 0; i < Math.min(minute, this.length); i++) {
      if (this.isTraining(i)) minutes[EFFORTS[this.workoutSport()].heartRate > 140 ? 'high' : 'medium']++;
      else if (this.isWalking(i)) minutes.low++;
    }
    return {
      low: { minutes: minutes.low, score: minutes.low * 55 },
      medium: { minutes: minutes.medium, score: minutes.medium * 140 },
      high: { minutes: minutes.high, score: minutes.high * 240 },
    };
  }

  private planWorkout(): Workout {
    const sport = WORKOUTS[Math.floor(this.chance('sport') * WORKOUTS.length)] ?? 'outdoor_running';
    const duration = Math.round(this.between(25, 50, 'training')) * 60;
    // Workouts count in Unix seconds, not in minutes of the day. Starting at 18:30 and lasting 50
    // minutes at most, one is over long before the earliest bedtime at 22:20.
    const start = Math.round(this.at(18 * 60 + 30) / 1000);
    return { sport, start, duration, end: start + duration };
  }

  /**
   * The callers ask only after `isTraining` has returned true, so the fallback is there for the
   * type.
   */
  private workoutSport(): WatchSport {
    return this.workout?.sport ?? 'outdoor_walking';
  }

  private trainedBy(minute: number) {
    if (!this.workout) return { steps: 0, distance: 0, kilocalories: 0 };
    // Held between 0 and the full duration, so a workout counts only as far as it has got: 600
    // seconds at 18:40.
    const passed = Math.round(this.at(minute) / 1000) - this.workout.start;
    return figuresOf({ ...this.workout, duration: Math.min(Math.max(passed, 0), this.workout.duration) });
  }

  private isTraining(minute: number): boolean {
    const second = this.at(minute) / 1000;
    return this.workout !== undefined && second >= this.workout.start && second < this.workout.end;
  }

  private isWalking(minute: number): boolean {
    return WALKS.some(({ from, minutes }) => minute >= from && minute < from + minutes);
  }

  private stepsIn(minute: number): number {
    if (this.isAsleep(minute)) return 0;
    if (this.isTraining(minute)) return EFFORTS[this.workoutSport()].stepsPerMinute;
    if (this.isWalking(minute)) return Math.round(this.between(94, 112, 'walk', minute));
    // Even a short stroll can pass the 20 steps that make an hour count as one on the feet.
    return this.chance('stroll', minute) < 0.2 ? Math.round(this.between(5, 45, 'steps', minute)) : 0;
  }

  private chance(...keys: (string | number)[]): number {
    return chance(this.seed, this.midnight, ...keys);
  }

  private between(from: number, to: number, ...keys: (string | number)[]): number {
    return between(from, to, this.seed, this.midnight, ...keys);
  }
}
