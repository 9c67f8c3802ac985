import { SportFunctionType } from '../../../src/device/enumerations';
import { encodeActivityTotals, encodeSample, encodeVitalityScore, getTotalScore } from '../encodeRecords';
import { encodeWatchWorkout, getWorkoutMeasurements, SPORT_PROFILES, type Workout } from '../sports';
import { createSleepData } from './createSleepData';
import { WearerDay } from './WearerDay';

const SECOND_MS = 1000;
const MINUTE_MS = 60_000;
const INTERVAL_MINUTES = 5;

type RecordTypeName = keyof typeof SportFunctionType;

export interface WatchRecord {
  functionId: number;
  data: string;
  /** The workout whose track belongs to this record. */
  track?: Workout;
}

/**
 * The person who wears the watch (`seed`), the measurements that are switched on, and the workouts that this person has
 * started. The records depend on them.
 */
export interface Wearer {
  seed: string;
  measuresHeartRate: boolean;
  measuresBloodOxygen: boolean;
  measuresStress: boolean;
  workouts: readonly Workout[];
}

function createRecord(type: RecordTypeName, data: string): WatchRecord {
  return { functionId: Number.parseInt(SportFunctionType[type], 16), data };
}

export function createWorkoutRecord(workout: Workout): WatchRecord {
  const record = createRecord('motion_mode', encodeWatchWorkout(workout));
  return SPORT_PROFILES[workout.sport].hasGps ? { ...record, track: workout } : record;
}

export function createHeartRateRecord({ seed, workouts }: Wearer, unixSeconds: number): WatchRecord {
  const day = WearerDay.getDay(seed, unixSeconds * 1000);
  // The phone updates the end of its workout once per second, so a workout counts for one second longer.
  const workout = workouts.find(({ start, end }) => unixSeconds >= start && unixSeconds <= end + 1);
  const heartRate = day.getHeartRate(day.getMinute(unixSeconds * 1000), workout?.sport);
  return createRecord('heart_rate', encodeSample(unixSeconds, heartRate));
}

/** Creates the records of a worn watch after `from` and up to `to`, oldest first. */
export function createRecordsBetween(wearer: Wearer, from: number, to: number): WatchRecord[] {
  const records: WatchRecord[] = [];
  const firstInterval = Math.floor(from / (INTERVAL_MINUTES * MINUTE_MS)) + 1;
  const lastInterval = Math.floor(to / (INTERVAL_MINUTES * MINUTE_MS));
  for (let interval = firstInterval; interval <= lastInterval; interval++) {
    records.push(...createRecordsAt(wearer, interval * INTERVAL_MINUTES * MINUTE_MS));
  }
  return records;
}

function createRecordsAt(wearer: Wearer, timestamp: number): WatchRecord[] {
  const { seed } = wearer;
  const day = WearerDay.getDay(seed, timestamp);
  const minute = day.getMinute(timestamp);
  const unixSeconds = timestamp / 1000;
  const isInCurrentInterval = (endMinute: number) =>
    endMinute <= minute && endMinute > minute - INTERVAL_MINUTES;
  const records: WatchRecord[] = [];
  const addSample = (type: RecordTypeName, value: number) =>
    records.push(createRecord(type, encodeSample(unixSeconds, value)));
  const addSleep = (from: number, to: number) =>
    records.push(createRecord('sleep_data', createSleepData(seed, from, to)));

  if (wearer.measuresHeartRate) records.push(createHeartRateRecord(wearer, unixSeconds));
  if (wearer.measuresBloodOxygen && minute % 60 === 0) addSample('blood_oxygen', day.getBloodOxygen(minute));
  if (wearer.measuresStress && minute % 30 === 0 && !day.isAsleep(minute))
    addSample('watch_stress', day.getStress(minute));
  // The totals of an hour have the time of its last second, so that they belong to this hour and not to the next one.
  if (minute % 60 === 0) records.push(createTotalsRecord(wearer, timestamp - SECOND_MS));
  if (isInCurrentInterval(day.wakeUpMinute)) {
    const yesterday = WearerDay.getDay(seed, day.midnight - MINUTE_MS);
    addSleep(yesterday.getTimestamp(yesterday.bedtimeMinute), day.getTimestamp(day.wakeUpMinute));
    addSample('resting_heart_rate', day.getRestingHeartRate());
  }
  if (day.nap && isInCurrentInterval(day.nap.endMinute))
    addSleep(day.getTimestamp(day.nap.startMinute), day.getTimestamp(day.nap.endMinute));
  if (day.workout && isInCurrentInterval(day.getMinute(day.workout.end * 1000)))
    records.push(createWorkoutRecord(day.workout));
  if (minute === day.minuteCount - INTERVAL_MINUTES) {
    const score = day.getVitalityScore(minute);
    if (getTotalScore(score) > 0)
      records.push(createRecord('vitality_score', encodeVitalityScore(unixSeconds, score)));
  }
  return records;
}

/** Creates a record with the totals of the day, including the second of the timestamp. */
export function createTotalsRecord(wearer: Wearer, timestamp: number): WatchRecord {
  const day = WearerDay.getDay(wearer.seed, timestamp);
  const endMinute = day.getMinute(timestamp + SECOND_MS);
  const totals = { time: Math.floor(timestamp / 1000), ...day.getActivityTotals(endMinute) };
  for (const workout of wearer.workouts) {
    if (workout.end < day.midnight / 1000 || workout.end > totals.time) continue;
    const { steps, distance, kilocalories } = getWorkoutMeasurements(workout);
    totals.steps += steps;
    totals.distance += distance;
    totals.kilocalories += kilocalories;
    totals.exerciseMinutes += Math.round(workout.duration / 60);
  }
  return createRecord('count_step', encodeActivityTotals(totals));
}
