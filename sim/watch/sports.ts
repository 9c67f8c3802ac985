/*
 * Turns a sport and a duration into plausible workout data through one table of constant rates.
 * The measurements feed both the encoded workout record and its sport-specific numbers, so the two
 * agree with each other. Tracks use the same speeds to move along the park loop. Nothing here is
 * random or stored: the same workout gives the same data again.
 */
import { SportTagType } from '../../src/device/sportTypes';
import { encodeTrackPoint, encodeWorkout } from './encodeRecords';
import { getPositionAfter } from './route';

interface SportProfile {
  heartRate: number;
  kilocaloriesPerMinute: number;
  stepsPerMinute: number;
  /** In metres per second. */
  speed: number;
  hasGps: boolean;
}

/** The heart rate, calories, steps and speed that each sport leads to. */
export const SPORT_PROFILES = {
  outdoor_running: {
    heartRate: 148,
    kilocaloriesPerMinute: 11,
    stepsPerMinute: 164,
    speed: 2.8,
    hasGps: true,
  },
  outdoor_walking: {
    heartRate: 104,
    kilocaloriesPerMinute: 4.6,
    stepsPerMinute: 112,
    speed: 1.4,
    hasGps: true,
  },
  outdoor_cycling: { heartRate: 132, kilocaloriesPerMinute: 9, stepsPerMinute: 0, speed: 5.8, hasGps: true },
  hiking: { heartRate: 118, kilocaloriesPerMinute: 6.5, stepsPerMinute: 98, speed: 1.1, hasGps: true },
  mountaineering: { heartRate: 136, kilocaloriesPerMinute: 8, stepsPerMinute: 84, speed: 0.8, hasGps: true },
  indoor_running: {
    heartRate: 145,
    kilocaloriesPerMinute: 10,
    stepsPerMinute: 160,
    speed: 2.6,
    hasGps: false,
  },
  jump_rope: { heartRate: 152, kilocaloriesPerMinute: 12, stepsPerMinute: 0, speed: 0, hasGps: false },
  rowing_machine: { heartRate: 138, kilocaloriesPerMinute: 9.5, stepsPerMinute: 0, speed: 0, hasGps: false },
  elliptical_machine: {
    heartRate: 134,
    kilocaloriesPerMinute: 9,
    stepsPerMinute: 130,
    speed: 0,
    hasGps: false,
  },
  strength_training: { heartRate: 122, kilocaloriesPerMinute: 6, stepsPerMinute: 4, speed: 0, hasGps: false },
  yoga: { heartRate: 92, kilocaloriesPerMinute: 3, stepsPerMinute: 0, speed: 0, hasGps: false },
} as const satisfies Record<string, SportProfile>;

/**
 * The sport names come from the keys of the table, so a new profile extends this type too. Each
 * key must also exist in `SportTagType`, where the codes are looked up.
 */
export type WatchSport = keyof typeof SPORT_PROFILES;

const SPORTS = Object.keys(SPORT_PROFILES) as WatchSport[];

/** Returns the sport with this code. Sports that aren't in the table count as walking. */
export function getSportByCode(code: number): WatchSport {
  return SPORTS.find((sport) => SportTagType[sport] === code) ?? 'outdoor_walking';
}

export interface Workout {
  sport: WatchSport;
  /** `start` and `end` are Unix seconds. */
  start: number;
  end: number;
  /** In seconds, without pauses. */
  duration: number;
}

export interface WorkoutMeasurements {
  steps: number;
  distance: number;
  kilocalories: number;
  heartRate: number;
}

/**
 * Steps and calories are rates per minute, but distance is a rate per second. Ten minutes (600 s)
 * of outdoor walking give 112 * 600 / 60 = 1120 steps, 1.4 * 600 = 840 m and 46 kcal. Pass a
 * shorter duration to get the totals partway through a workout.
 */
export function getWorkoutMeasurements({
  sport,
  duration,
}: Pick<Workout, 'sport' | 'duration'>): WorkoutMeasurements {
  const profile = SPORT_PROFILES[sport];
  return {
    steps: Math.round((profile.stepsPerMinute * duration) / 60),
    distance: Math.round(profile.speed * duration),
    kilocalories: Math.round((profile.kilocaloriesPerMinute * duration) / 60),
    heartRate: profile.heartRate,
  };
}

/**
 * Returns the three numbers of a workout record whose meaning depends on the sport. Speeds are in metres per hour,
 * paces in seconds per kilometre.
 */
export function getSportSpecificValues(
  workout: Pick<Workout, 'sport' | 'duration'>,
): [number, number, number] {
  const { steps, distance } = getWorkoutMeasurements(workout);
  const minutes = workout.duration / 60;
  const { speed } = SPORT_PROFILES[workout.sport];
  // The position of a value matters, because the same slot holds different things for different
  // sports: the first is a speed for cycling, but steps for running. Cycling gives 5.8 * 3600 =
  // 20,880 m/h, while outdoor running ends with a pace of 1000 / 2.8 ≈ 357 s/km. Sports without a
  // speed get a pace of 0, which avoids a division by zero.
  switch (workout.sport) {
    case 'outdoor_cycling':
      return [speed * 3600, distance, 0];
    case 'jump_rope':
      return [minutes * 95, 140, minutes / 3];
    case 'rowing_machine':
      return [24, minutes * 24, 0];
    case 'elliptical_machine':
      return [steps, 62, 0];
    case 'mountaineering':
      return [steps, distance, speed * 3600];
    default:
      return [steps, distance, speed > 0 ? 1000 / speed : 0];
  }
}

export function encodeWatchWorkout(workout: Workout): string {
  const { heartRate, kilocalories } = getWorkoutMeasurements(workout);
  // The load grows with time and with the heart rate above 80: half an hour of outdoor running
  // gives (148 - 80) * 1800 / 3600 = 34.
  return encodeWorkout({
    ...workout,
    sportCode: Number(SportTagType[workout.sport]),
    heartRate,
    kilocalories,
    sportSpecificValues: getSportSpecificValues(workout),
    trainingLoad: ((heartRate - 80) * workout.duration) / 3600,
  });
}

const SECONDS_BETWEEN_POINTS = 4;

/** Returns the content of a workout's track file. */
export function createTrack({ sport, start, duration }: Workout): string {
  let track = '';
  // The first point is at the start, and the end gets one only if the duration is a multiple of 4:
  // 10 seconds give points at 0, 4 and 8. Pauses aren't part of `duration`, so they leave no gap
  // in the times.
  for (let second = 0; second <= duration; second += SECONDS_BETWEEN_POINTS) {
    const { longitude, latitude } = getPositionAfter(SPORT_PROFILES[sport].speed * second);
    track += encodeTrackPoint(start + second, longitude, latitude);
  }
  return track;
}
