import { type SportKey, SportTagType, SportTypeKey } from '../../../src/device/sportTypes';
import { padTwoDigits } from '../../../src/platform/dates/calendar';
import type { LocalTime } from '../localTime';
import type { StoredRecord } from '../store/records';
import type { Beat } from './beats';
import { readWorkout, type WorkoutFields } from './decode';
import { type Part, sortInto, sumOf } from './period';

export interface Workout extends WorkoutFields {
  id: number;
  deviceId: string;
  track: string | null;
  sport: SportKey;
  /** Metres. */
  distance: number;
  steps: number;
}

const keyOfCode = new Map<unknown, SportKey>(
  Object.entries(SportTagType).map(([sport, code]) => [
    code,
    SportTypeKey[sport as keyof typeof SportTypeKey],
  ]),
);

/** As the record of a workout has it. None has that of a sport that nobody knows. */
export function sportCodeOf(key: string): string {
  const known = [...keyOfCode].find(([, sport]) => sport === key);
  return known ? Number(known[0]).toString(16).padStart(2, '0') : 'none';
}

const ON_FOOT = new Set([1, 2, 3, 4, 25, 26, 27]);
const CYCLING = 5;
const ELLIPTICAL = 24;
const JUMP_ROPE = 6;

function hasDistance(sportCode: number): boolean {
  return ON_FOOT.has(sportCode) || sportCode === CYCLING;
}

export function workoutOf({ id, deviceId, track, data }: StoredRecord): Workout {
  const fields = readWorkout(data);
  const { sportCode, figures } = fields;
  return {
    ...fields,
    id,
    deviceId,
    track,
    sport: keyOfCode.get(sportCode) ?? SportTypeKey.all,
    distance: hasDistance(sportCode) ? figures[1] : 0,
    steps: ON_FOOT.has(sportCode) || sportCode === ELLIPTICAL ? figures[0] : 0,
  };
}

function clock(seconds: number): string {
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.round(seconds) % 60];
  return parts.map(padTwoDigits).join(':');
}

function kilometres(workouts: readonly Workout[]): number {
  return Math.round(sumOf(workouts, ({ distance }) => distance) / 10) / 100;
}

const caloriesOf = (workouts: readonly Workout[]) => sumOf(workouts, ({ calories }) => calories);

/** Stands for a sport that was never done. */
export function emptyMonth(now: number, localTime: LocalTime) {
  const total = { totalDistance: 0, totalCount: 0, totalCalories: 0 };
  return { date: localTime.date(now).slice(0, 7), total, data: [] };
}

/** Workouts by month, in the order in which they come. */
export function months(
  workouts: readonly Workout[],
  localTime: LocalTime,
  trackAddress: (name: string) => string,
) {
  const byMonth = new Map<string, Workout[]>();
  for (const workout of workouts) {
    const month = localTime.date(workout.start).slice(0, 7);
    byMonth.set(month, [...(byMonth.get(month) ?? []), workout]);
  }
  return [...byMonth].map(([date, own]) => ({
    date,
    total: { totalDistance: kilometres(own), totalCount: own.length, totalCalories: caloriesOf(own) },
    data: own.map((workout, index) => ({
      id: workout.id,
      index,
      type: workout.sport,
      startTime: localTime.text(workout.start),
      distance: workout.distance,
      duration: clock(workout.duration),
      calories: workout.calories,
      movementTrack: workout.track ? trackAddress(workout.track) : '',
    })),
  }));
}

/** Lowest heart rate of each zone. */
const ZONES = {
  warmUp: 97,
  fatBurning: 117,
  aerobicEndurance: 137,
  anaerobicEndurance: 157,
  limitation: 176,
};

/** Minutes in each zone: every sample stands for an equal share of the workout. */
function zoneMinutes(beats: readonly Beat[], duration: number) {
  const bounds = Object.values(ZONES);
  const share = duration / 60 / Math.max(beats.length, 1);
  const minutes = bounds.map((from, zone) => {
    const to = bounds[zone + 1] ?? Number.POSITIVE_INFINITY;
    return Math.round(beats.filter(({ value }) => value >= from && value < to).length * share);
  });
  const [warmUp = 0, fatBurning = 0, aerobicEndurance = 0, anaerobicEndurance = 0, limitation = 0] = minutes;
  return { warmUp, fatBurning, aerobicEndurance, anaerobicEndurance, limitation };
}

const HIGHEST_EFFECT = 500;

/** What the workout did for the one who did it, by the time spent in the zones. */
function trainingEffect(zones: ReturnType<typeof zoneMinutes>, trainingLoad: number) {
  const { fatBurning, aerobicEndurance, anaerobicEndurance, limitation } = zones;
  return {
    aerobicEffect: Math.min(HIGHEST_EFFECT, 3 * fatBurning + 9 * aerobicEndurance + 11 * anaerobicEndurance),
    anaerobicEffect: Math.min(HIGHEST_EFFECT, 8 * anaerobicEndurance + 20 * limitation),
    recoveryTime: trainingLoad * 20,
    vitalityPoint: 55 * fatBurning + 140 * aerobicEndurance + 240 * (anaerobicEndurance + limitation),
  };
}

/** Kilometres an hour. */
function speed(metres: number, seconds: number): number {
  return Math.round((metres / seconds) * 36) / 10;
}

function pace(secondsPerKilometre: number): string {
  const seconds = Math.round(secondsPerKilometre);
  return `${Math.floor(seconds / 60)}'${padTwoDigits(seconds % 60)}`;
}

export function workoutDetail(workout: Workout, beats: readonly Beat[], localTime: LocalTime) {
  const { distance, duration, figures, sportCode } = workout;
  const values = beats.map(({ value }) => value);
  const zones = zoneMinutes(beats, duration);
  const [jumps, longestRun, interruptions] = sportCode === JUMP_ROPE ? figures : [0, 0, 0];
  const hasSpeed = distance > 0 && duration > 0;
  return {
    distance,
    steps: workout.steps,
    avgSpeed: hasSpeed ? speed(distance, duration) : 0,
    avgPace: hasSpeed ? pace((duration / distance) * 1000) : '',
    avgHeartRate: workout.heartRate,
    heartRate:
      beats.length === 0
        ? undefined
        : {
            max: Math.max(...values),
            min: Math.min(...values),
            data: beats.map(({ time, value }) => ({ logTime: localTime.text(time), value })).reverse(),
          },
    jumpRopeCount: jumps,
    jumpRopeMaxContinuousCount: longestRun,
    jumpRopeInterruptCount: interruptions,
    ...zones,
    ...trainingEffect(zones, workout.trainingLoad),
    trainingLoad: workout.trainingLoad,
    dataFrom: workout.deviceId === '' ? 1 : 0,
  };
}

/** Sums by the parts of a period; the entries carry the first day of each part. */
export function workoutStatistics(
  sport: string,
  workouts: readonly Workout[],
  parts: readonly Part[],
  label: (part: Part) => string,
) {
  if (workouts.length === 0) return { sport: [] };
  const durationOf = (some: readonly Workout[]) => sumOf(some, ({ duration }) => duration);
  const withDistance = workouts.filter(({ distance }) => distance > 0);
  const distance = sumOf(withDistance, (workout) => workout.distance);
  const withHeartRate = workouts.filter(({ heartRate }) => heartRate > 0);
  const isMeasuredInKilometres =
    sport === SportTypeKey.all || workouts.some((one) => hasDistance(one.sportCode));
  return {
    sport: sortInto(parts, workouts, ({ start }) => start).map(({ part, items }) => ({
      index: part.index,
      startTime: label(part),
      distance: sumOf(items, (workout) => workout.distance),
      calories: caloriesOf(items),
    })),
    total: {
      totalDistance: isMeasuredInKilometres ? kilometres(workouts) : undefined,
      totalCalories: caloriesOf(workouts),
      totalSteps: sumOf(workouts, ({ steps }) => steps),
      totalDuration: clock(durationOf(workouts)),
      totalAvgHeartRate: Math.round(
        sumOf(withHeartRate, ({ heartRate }) => heartRate) / Math.max(withHeartRate.length, 1),
      ),
      totalCount: workouts.length,
      totalAvgSpeed: distance > 0 ? speed(distance, durationOf(withDistance)) : undefined,
    },
  };
}
