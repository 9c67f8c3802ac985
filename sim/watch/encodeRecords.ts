// This file encodes the records of a watch. They are hexadecimal, with little-endian numbers, and times are Unix
// seconds. Each record starts with its time.

function encodeNumber(value: number, byteCount: number): string {
  let hex = '';
  let remaining = Math.max(0, Math.round(value));
  for (let i = 0; i < byteCount; i++) {
    hex += (remaining % 256).toString(16).padStart(2, '0');
    remaining = Math.floor(remaining / 256);
  }
  return hex;
}

const encodeUint8 = (value: number) => encodeNumber(value, 1);
const encodeUint16 = (value: number) => encodeNumber(value, 2);
const encodeUint32 = (value: number) => encodeNumber(value, 4);

/** Encodes a heart rate, resting heart rate, blood oxygen or stress value. */
export function encodeSample(time: number, value: number): string {
  return encodeUint32(time) + encodeUint32(value);
}

export interface ActivityTotals {
  time: number;
  steps: number;
  /** In metres. */
  distance: number;
  kilocalories: number;
  exerciseMinutes: number;
  standHours: number;
}

/** Encodes the totals of a day up to the given time. */
export function encodeActivityTotals(totals: ActivityTotals): string {
  return (
    encodeUint32(totals.time) +
    encodeUint32(totals.steps) +
    encodeUint32(totals.distance) +
    encodeUint16(totals.kilocalories) +
    encodeUint16(totals.exerciseMinutes) +
    encodeUint8(totals.standHours)
  );
}

export const SleepStage = { deep: 1, light: 2, rem: 3, awake: 4 } as const;
export type SleepStage = (typeof SleepStage)[keyof typeof SleepStage];

export interface SleepStageItem {
  stage: SleepStage;
  start: number;
  minutes: number;
}

/** Encodes the stages of a sleep. */
export function encodeSleep(stages: readonly SleepStageItem[], breathQuality: number): string {
  const first = stages[0];
  const last = stages[stages.length - 1];
  if (!first || !last) throw new Error('A sleep needs at least one stage.');

  const sumMinutes = (stage: SleepStage) =>
    stages.reduce((sum, item) => sum + (item.stage === stage ? item.minutes : 0), 0);
  const header =
    encodeUint32(first.start) +
    encodeUint32(last.start + last.minutes * 60) +
    encodeUint16(sumMinutes(SleepStage.deep)) +
    encodeUint16(sumMinutes(SleepStage.light)) +
    encodeUint16(sumMinutes(SleepStage.rem)) +
    encodeUint16(sumMinutes(SleepStage.awake)) +
    encodeUint8(breathQuality) +
    encodeUint8(stages.length);
  return (
    header +
    stages
      .map((item) => encodeUint32(item.start) + encodeUint16(item.minutes) + encodeUint16(item.stage))
      .join('')
  );
}

export interface WorkoutTotals {
  start: number;
  /** In seconds, without pauses. */
  duration: number;
  end: number;
  sportCode: number;
  heartRate: number;
  kilocalories: number;
  /** Three numbers whose meaning depends on the sport, for example steps, distance and pace. */
  sportSpecificValues: readonly [number, number, number];
  trainingLoad: number;
}

export function encodeWorkout(workout: WorkoutTotals): string {
  return (
    encodeUint32(workout.start) +
    encodeUint16(workout.duration) +
    encodeUint8(workout.sportCode) +
    encodeUint8(workout.heartRate) +
    encodeUint16(workout.kilocalories) +
    workout.sportSpecificValues.map(encodeUint32).join('') +
    encodeUint32(0) +
    encodeUint32(workout.end) +
    encodeUint16(0x0101) +
    encodeUint16(workout.trainingLoad)
  );
}

/** Score in thousandths of a point, and duration in minutes, for each intensity. */
export interface VitalityScore {
  low: { score: number; minutes: number };
  medium: { score: number; minutes: number };
  high: { score: number; minutes: number };
}

export function getTotalScore({ low, medium, high }: VitalityScore): number {
  return low.score + medium.score + high.score;
}

export function encodeVitalityScore(time: number, score: VitalityScore): string {
  const intensities = [score.low, score.medium, score.high];
  return (
    encodeUint32(time) +
    encodeUint32(getTotalScore(score)) +
    intensities.map((intensity) => encodeUint32(intensity.score)).join('') +
    intensities.map((intensity) => encodeUint16(intensity.minutes)).join('')
  );
}

/** Encodes one point of a track. Longitude and latitude are in degrees. */
export function encodeTrackPoint(time: number, longitude: number, latitude: number): string {
  const encodeCoordinate = (degrees: number) => {
    const units = Math.round(degrees * 1e7);
    return encodeUint32(units < 0 ? units + 2 ** 32 : units);
  };
  return encodeUint32(time) + encodeCoordinate(longitude) + encodeCoordinate(latitude);
}
