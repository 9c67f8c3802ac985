/*
 * Turns the days of a wearer into the encoded records of a watch. `createRecordsBetween` walks
 * over a grid of five minutes, and `recordsAt` decides what is due at each point, taking the
 * figures from `Day` and adding the workouts in `Life`. Nothing is stored here, so the same span
 * can be asked for again or in pieces. Instants are milliseconds, while times inside records and
 * workouts are seconds.
 */
import { SportFunctionType } from '../../../src/device/enumerations';
import { encodeActivityScore, encodeActivityTotals, encodeSample, totalScore } from '../records';
import { EFFORTS, figuresOf, type Workout, workoutRecord } from '../sports';
import { Day } from './Day';
import { sleepRecord } from './sleep';

const MINUTE = 60_000;
const STEP = 5;

type RecordKind = keyof typeof SportFunctionType;

export interface WatchRecord {
  functionId: number;
  data: string;
  /** The workout whose track belongs to the record. */
  track?: Workout;
}

/** Whose wrist a watch is on, what it measures there, and the workouts that its wearer started on it. */
export interface Life {
  seed: string;
  heartRate: boolean;
  bloodOxygen: boolean;
  stress: boolean;
  workouts: readonly Workout[];
}

function watchRecord(kind: RecordKind, data: string): WatchRecord {
  // The enumeration holds the IDs as hexadecimal text, so "56" would become 86.
  return { functionId: Number.parseInt(SportFunctionType[kind], 16), data };
}

export function recordOfWorkout(workout: Workout): WatchRecord {
  const record = watchRecord('motion_mode', workoutRecord(workout));
  return EFFORTS[workout.sport].hasGps ? { ...record, track: workout } : record;
}

export function heartRateRecord({ seed, workouts }: Life, time: number): WatchRecord {
  const day = Day.of(seed, time * 1000);
  // One that the phone records is told once a second: until then its last second goes on.
  const workout = workouts.find(({ start, end }) => time >= start && time <= end + 1);
  const rate = day.heartRate(day.minuteOf(time * 1000), workout?.sport);
  return watchRecord('heart_rate', encodeSample(time, rate));
}

/** The records that a watch makes on the wrist, after the one instant and up to the other, oldest first. */
export function createRecordsBetween(life: Life, from: number, to: number): WatchRecord[] {
  const records: WatchRecord[] = [];
  // Leaves out `from` itself, even when it lies on the grid: 10:00 to 10:15 gives 10:05, 10:10 and
  // 10:15. The next call can start from 10:15 without repeating it.
  const first = Math.floor(from / (STEP * MINUTE)) + 1;
  const last = Math.floor(to / (STEP * MINUTE));
  for (let step = first; step <= last; step++) {
    records.push(...recordsAt(life, step * STEP * MINUTE));
  }
  return records;
}

function recordsAt(life: Life, instant: number): WatchRecord[] {
  const { seed } = life;
  const day = Day.of(seed, instant);
  const minute = day.minuteOf(instant);
  const time = instant / 1000;
  // Assigns an event to the first grid point at or after it, so it is recorded exactly once.
  // Waking at 6:32 is told at 6:35, because 392 lies above 390 and not above 395.
  const isNow = (end: number) => end <= minute && end > minute - STEP;
  const records: WatchRecord[] = [];

  if (life.heartRate) records.push(heartRateRecord(life, time));
  if (life.bloodOxygen && minute % 60 === 0) {
    records.push(watchRecord('blood_oxygen', encodeSample(time, day.bloodOxygen(minute))));
  }
  if (!day.isAsleep(minute)) {
    if (life.stress && minute % 30 === 0) {
      records.push(watchRecord('watch_stress', encodeSample(time, day.stress(minute))));
    }
    if (minute % 60 === 0) records.push(totalsRecord(life, instant));
  }
  if (isNow(day.wake)) {
    // A minute before midnight lies in the previous day, whatever its length. The night began
    // there, at that day's bedtime.
    const yesterday = Day.of(seed, day.midnight - MINUTE);
    records.push(watchRecord('sleep_data', sleepRecord(seed, yesterday.at(yesterday.bed), day.at(day.wake))));
    records.push(watchRecord('resting_heart_rate', encodeSample(time, day.restingHeartRate())));
  }
  if (day.nap && isNow(day.nap.to)) {
    records.push(watchRecord('sleep_data', sleepRecord(seed, day.at(day.nap.from), day.at(day.nap.to))));
  }
  if (day.workout && isNow(day.minuteOf(day.workout.end * 1000))) records.push(recordOfWorkout(day.workout));
  // On an ordinary day this is 23:55, later than any bedtime, so the totals are final. The next
  // grid point, midnight, already belongs to the new day with its count at zero.
  if (minute === day.length - STEP) {
    records.push(totalsRecord(life, instant));
    const score = day.score(minute);
    if (totalScore(score) > 0) records.push(watchRecord('vitality_score', encodeActivityScore(time, score)));
  }
  return records;
}

/** The totals of the day so far. */
export function totalsRecord(life: Life, instant: number): WatchRecord {
  const day = Day.of(life.seed, instant);
  // `day.totals` already contains the planned workout of the day. The loop adds only those that
  // the wearer started himself.
  const totals = { time: Math.floor(instant / 1000), ...day.totals(day.minuteOf(instant)) };
  for (const workout of life.workouts) {
    // A workout counts once it has ended, and wholly on the day of its end, even if it began
    // before midnight.
    if (workout.end < day.midnight / 1000 || workout.end > totals.time) continue;
    const { steps, distance, kilocalories } = figuresOf(workout);
    totals.steps += steps;
    totals.distance += distance;
    totals.kilocalories += kilocalories;
    totals.exerciseMinutes += Math.round(workout.duration / 60);
  }
  return watchRecord('count_step', encodeActivityTotals(totals));
}
