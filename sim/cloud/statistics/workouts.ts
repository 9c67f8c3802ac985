/*
 * Turns stored workout records into the month lists, workout details and period statistics that
 * are sent to the app. A stored record first goes through `toWorkout`, which decodes it and
 * derives sport, distance and steps from its sport code. The other functions work on the resulting
 * workouts and leave them unchanged. Distances stay in metres and durations in seconds until a
 * total, speed or pace is formatted. The details also need a list of heart rates, from which the
 * zones and then the training effect are estimated.
 */
import { type SportKey, SportTagType, SportTypeKey } from '../../../src/device/sportTypes';
import { padTwoDigits } from '../../../src/platform/dates/calendar';
import type { LocalTimeConverter } from '../localTime';
import type { StoredRecord } from '../store/records';
import { decodeWorkout, type WorkoutRecord } from './decodeRecords';
import type { HeartRateSample } from './interpolateHeartRates';
import { groupByPart, type PeriodPart, sumBy } from './period';

export interface Workout extends WorkoutRecord {
  id: number;
  deviceId: string;
  track: string | null;
  sport: SportKey;
  /** In metres. */
  distance: number;
  steps: number;
}

/**
 * Looks up sports by the code in a record. If two sports had the same code, the later entry would
 * replace the earlier one.
 */
const sportsByCode = new Map<unknown, SportKey>(
  Object.entries(SportTagType).map(([sport, code]) => [
    code,
    SportTypeKey[sport as keyof typeof SportTypeKey],
  ]),
);

/**
 * Returns the code of a sport as workout records have it. For an unknown sport, this is "none", which matches no
 * record.
 */
export function getHexSportCode(key: string): string {
  // Searches the map backwards, from sport to code. Code 5 becomes '05' and code 24 becomes '18',
  // so the result has two digits like the byte in the hexadecimal record.
  const entry = [...sportsByCode].find(([, sport]) => sport === key);
  return entry ? Number(entry[0]).toString(16).padStart(2, '0') : 'none';
}

/**
 * For these codes, the first sport-specific value is the number of steps and the second one is the
 * distance.
 */
const ON_FOOT_SPORT_CODES = new Set([1, 2, 3, 4, 25, 26, 27]);
const CYCLING = 5;
const ELLIPTICAL = 24;
const JUMP_ROPE = 6;

/**
 * Cycling has a distance but no steps, while the elliptical has steps but no distance. So this
 * check can't be shared with the one for steps in `toWorkout`.
 */
function hasDistance(sportCode: number): boolean {
  return ON_FOOT_SPORT_CODES.has(sportCode) || sportCode === CYCLING;
}

/**
 * Sport-specific values are copied to `distance` and `steps` only where the sport code gives them
 * that meaning. Otherwise these are 0, so that the jumps of a jump rope workout, for example, are
 * never added up as steps. A code without a known sport is shown as `all`.
 */
export function toWorkout({ id, deviceId, track, data }: StoredRecord): Workout {
  const record = decodeWorkout(data);
  const { sportCode, sportSpecificValues } = record;
  return {
    ...record,
    id,
    deviceId,
    track,
    sport: sportsByCode.get(sportCode) ?? SportTypeKey.all,
    distance: hasDistance(sportCode) ? sportSpecificValues[1] : 0,
    steps: ON_FOOT_SPORT_CODES.has(sportCode) || sportCode === ELLIPTICAL ? sportSpecificValues[0] : 0,
  };
}

/**
 * Formats whole seconds as hours, minutes and seconds: 3725 becomes 01:02:05. Hours are not
 * wrapped at 24, so totals of a long period stay correct.
 */
function formatDuration(seconds: number): string {
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.round(seconds) % 60];
  return parts.map(padTwoDigits).join(':');
}

/**
 * Adds up the metres before rounding, so that rounding errors of single workouts don't accumulate.
 * The result has two decimals: 12,344 metres become 1234 after the first division and rounding,
 * and then 12.34.
 */
function sumKilometres(workouts: readonly Workout[]): number {
  return Math.round(sumBy(workouts, ({ distance }) => distance) / 10) / 100;
}

const sumCalories = (workouts: readonly Workout[]) => sumBy(workouts, ({ calories }) => calories);

/** Returns the month that is shown for a sport without any workouts. */
export function createEmptyMonth(now: number, timeConverter: LocalTimeConverter) {
  // Has the same shape as an entry of `groupByMonth`, but without workouts. Here, too, the month
  // is the first seven characters of the local date.
  const total = { totalDistance: 0, totalCount: 0, totalCalories: 0 };
  return { date: timeConverter.formatDate(now).slice(0, 7), total, data: [] };
}

/** Groups workouts by month, and keeps their order. */
export function groupByMonth(
  workouts: readonly Workout[],
  timeConverter: LocalTimeConverter,
  getTrackUrl: (name: string) => string,
) {
  // A map returns its keys in the order in which they were added. The months therefore appear in
  // the order of their first workouts, and nothing is sorted here.
  const workoutsByMonth = new Map<string, Workout[]>();
  for (const workout of workouts) {
    const month = timeConverter.formatDate(workout.start).slice(0, 7);
    workoutsByMonth.set(month, [...(workoutsByMonth.get(month) ?? []), workout]);
  }
  // `index` starts at 0 again in each month, so it identifies a workout only together with the
  // month.
  return [...workoutsByMonth].map(([date, monthWorkouts]) => ({
    date,
    total: {
      totalDistance: sumKilometres(monthWorkouts),
      totalCount: monthWorkouts.length,
      totalCalories: sumCalories(monthWorkouts),
    },
    data: monthWorkouts.map((workout, index) => ({
      id: workout.id,
      index,
      type: workout.sport,
      startTime: timeConverter.format(workout.start),
      distance: workout.distance,
      duration: formatDuration(workout.duration),
      calories: workout.calories,
      movementTrack: workout.track ? getTrackUrl(workout.track) : '',
    })),
  }));
}

/** Lowest heart rate of each zone. */
const ZONE_MIN_HEART_RATES = {
  warmUp: 97,
  fatBurning: 117,
  aerobicEndurance: 137,
  anaerobicEndurance: 157,
  limitation: 176,
};

/** Returns the minutes in each heart rate zone. Each heart rate counts for an equal part of the workout. */
function calculateZoneMinutes(heartRates: readonly HeartRateSample[], duration: number) {
  // The zones have to stay in ascending order in `ZONE_MIN_HEART_RATES`, because each one ends
  // where the next one begins.
  const minimums = Object.values(ZONE_MIN_HEART_RATES);
  // With 60 heart rates in 1800 seconds, each one counts for half a minute. The minimum of 1
  // prevents a division by zero if there are no heart rates.
  const minutesPerSample = duration / 60 / Math.max(heartRates.length, 1);
  const minutes = minimums.map((min, zoneIndex) => {
    // The last zone has no upper limit. Heart rates below 97 are in no zone but still take their
    // share of the time, so the zones may add up to less than the duration.
    const max = minimums[zoneIndex + 1] ?? Number.POSITIVE_INFINITY;
    return Math.round(
      heartRates.filter(({ value }) => value >= min && value < max).length * minutesPerSample,
    );
  });
  // Takes the minutes by position, so the names must be in the same order as in
  // `ZONE_MIN_HEART_RATES`.
  const [warmUp = 0, fatBurning = 0, aerobicEndurance = 0, anaerobicEndurance = 0, limitation = 0] = minutes;
  return { warmUp, fatBurning, aerobicEndurance, anaerobicEndurance, limitation };
}

const MAX_TRAINING_EFFECT = 500;

/** Estimates the effect of the training from the time in each heart rate zone. */
function calculateTrainingEffect(zones: ReturnType<typeof calculateZoneMinutes>, trainingLoad: number) {
  // Time in the warm-up zone has no effect. With 10, 20 and 5 minutes in the next three zones and
  // none in the last, the aerobic effect is 30 + 180 + 55 = 265, the anaerobic effect is 40 and
  // the vitality points are 550 + 2800 + 1200 = 4550.
  const { fatBurning, aerobicEndurance, anaerobicEndurance, limitation } = zones;
  return {
    aerobicEffect: Math.min(
      MAX_TRAINING_EFFECT,
      3 * fatBurning + 9 * aerobicEndurance + 11 * anaerobicEndurance,
    ),
    anaerobicEffect: Math.min(MAX_TRAINING_EFFECT, 8 * anaerobicEndurance + 20 * limitation),
    recoveryTime: trainingLoad * 20,
    vitalityPoint: 55 * fatBurning + 140 * aerobicEndurance + 240 * (anaerobicEndurance + limitation),
  };
}

/**
 * Multiplying by 36 and dividing by 10 after rounding keeps one decimal: 5000 metres in 1500
 * seconds are 12 km/h.
 */
function toKilometresPerHour(metres: number, seconds: number): number {
  return Math.round((metres / seconds) * 36) / 10;
}

function formatPace(secondsPerKilometre: number): string {
  // Rounds before splitting into minutes and seconds. Otherwise, 299.6 seconds could become 4'60
  // instead of 5'00.
  const seconds = Math.round(secondsPerKilometre);
  return `${Math.floor(seconds / 60)}'${padTwoDigits(seconds % 60)}`;
}

export function createWorkoutDetail(
  workout: Workout,
  heartRates: readonly HeartRateSample[],
  timeConverter: LocalTimeConverter,
) {
  const { distance, duration, sportSpecificValues, sportCode } = workout;
  const values = heartRates.map(({ value }) => value);
  const zones = calculateZoneMinutes(heartRates, duration);
  const [jumps, longestStreak, interruptions] = sportCode === JUMP_ROPE ? sportSpecificValues : [0, 0, 0];
  // Speed divides by the duration and pace by the distance, so both must be above 0.
  const hasSpeed = distance > 0 && duration > 0;
  return {
    distance,
    steps: workout.steps,
    avgSpeed: hasSpeed ? toKilometresPerHour(distance, duration) : 0,
    avgPace: hasSpeed ? formatPace((duration / distance) * 1000) : '',
    avgHeartRate: workout.heartRate,
    heartRate:
      heartRates.length === 0
        ? undefined
        : {
            max: Math.max(...values),
            min: Math.min(...values),
            data: heartRates
              .map(({ time, value }) => ({ logTime: timeConverter.format(time), value }))
              .reverse(),
          },
    jumpRopeCount: jumps,
    jumpRopeMaxContinuousCount: longestStreak,
    jumpRopeInterruptCount: interruptions,
    ...zones,
    ...calculateTrainingEffect(zones, workout.trainingLoad),
    trainingLoad: workout.trainingLoad,
    dataFrom: workout.deviceId === '' ? 1 : 0,
  };
}

/**
 * Adds up the workouts for each part of a period. `formatStartTime` returns the start of a part as the app expects it.
 */
export function calculateWorkoutStatistics(
  sport: string,
  workouts: readonly Workout[],
  parts: readonly PeriodPart[],
  formatStartTime: (part: PeriodPart) => string,
) {
  // Without workouts, the result has no `total` at all, instead of one with zeros.
  if (workouts.length === 0) return { sport: [] };
  const sumDuration = (selected: readonly Workout[]) => sumBy(selected, ({ duration }) => duration);
  // Average speed counts only the time of workouts with a distance. Otherwise, half an hour of
  // jumping rope would make the runs of the same period look slower.
  const workoutsWithDistance = workouts.filter(({ distance }) => distance > 0);
  const distance = sumBy(workoutsWithDistance, (workout) => workout.distance);
  // A heart rate of 0 is left out of the average: 120, 0 and 140 give 130. If none is left, the
  // average is 0.
  const workoutsWithHeartRate = workouts.filter(({ heartRate }) => heartRate > 0);
  const isMeasuredInKilometres =
    sport === SportTypeKey.all || workouts.some((workout) => hasDistance(workout.sportCode));
  // `groupByPart` goes through the workouts once, so they must be in ascending order of start
  // time. The totals include all given workouts, even those outside the parts.
  return {
    sport: groupByPart(parts, workouts, ({ start }) => start).map(({ part, items }) => ({
      index: part.index,
      startTime: formatStartTime(part),
      distance: sumBy(items, (workout) => workout.distance),
      calories: sumCalories(items),
    })),
    total: {
      totalDistance: isMeasuredInKilometres ? sumKilometres(workouts) : undefined,
      totalCalories: sumCalories(workouts),
      totalSteps: sumBy(workouts, ({ steps }) => steps),
      totalDuration: formatDuration(sumDuration(workouts)),
      totalAvgHeartRate: Math.round(
        sumBy(workoutsWithHeartRate, ({ heartRate }) => heartRate) /
          Math.max(workoutsWithHeartRate.length, 1),
      ),
      totalCount: workouts.length,
      totalAvgSpeed:
        distance > 0 ? toKilometresPerHour(distance, sumDuration(workoutsWithDistance)) : undefined,
    },
  };
}
