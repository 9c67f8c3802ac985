/**
 * The texts in which a watch hands over its records: bytes as two hexadecimal digits each, numbers with
 * their lowest byte first, times in Unix seconds. Every record starts with its time.
 */
function field(value: number, bytes: number): string {
  let text = '';
  let rest = Math.max(0, Math.round(value));
  for (let i = 0; i < bytes; i++) {
    text += (rest % 256).toString(16).padStart(2, '0');
    rest = Math.floor(rest / 256);
  }
  return text;
}

const byte = (value: number) => field(value, 1);
const short = (value: number) => field(value, 2);
const word = (value: number) => field(value, 4);

/** Heart rate, resting heart rate, blood oxygen and stress. */
export function encodeSample(time: number, value: number): string {
  return word(time) + word(value);
}

export interface ActivityTotals {
  time: number;
  steps: number;
  /** Metres. */
  distance: number;
  kilocalories: number;
  exerciseMinutes: number;
  standHours: number;
}

/** What a day has come to by that time. */
export function encodeActivityTotals(totals: ActivityTotals): string {
  return (
    word(totals.time) +
    word(totals.steps) +
    word(totals.distance) +
    short(totals.kilocalories) +
    short(totals.exerciseMinutes) +
    byte(totals.standHours)
  );
}

export const SleepStage = { deep: 1, light: 2, rem: 3, awake: 4 } as const;
export type SleepStage = (typeof SleepStage)[keyof typeof SleepStage];

export interface SleepStageItem {
  stage: SleepStage;
  start: number;
  minutes: number;
}

/** Lengths are minutes. */
export function encodeSleep(stages: readonly SleepStageItem[], breathQuality: number): string {
  const first = stages[0];
  const last = stages[stages.length - 1];
  if (!first || !last) throw new Error('A sleep has at least one stage.');

  const minutesOf = (stage: SleepStage) =>
    stages.reduce((sum, item) => sum + (item.stage === stage ? item.minutes : 0), 0);
  const header =
    word(first.start) +
    word(last.start + last.minutes * 60) +
    short(minutesOf(SleepStage.deep)) +
    short(minutesOf(SleepStage.light)) +
    short(minutesOf(SleepStage.rem)) +
    short(minutesOf(SleepStage.awake)) +
    byte(breathQuality) +
    byte(stages.length);
  return header + stages.map((item) => word(item.start) + short(item.minutes) + short(item.stage)).join('');
}

export interface WorkoutTotals {
  start: number;
  /** Seconds, without the pauses. */
  duration: number;
  end: number;
  sportCode: number;
  heartRate: number;
  kilocalories: number;
  /** Three numbers whose meaning goes with the sport: steps, distance and pace, for one. */
  figures: readonly [number, number, number];
  trainingLoad: number;
}

export function encodeWorkout(workout: WorkoutTotals): string {
  return (
    word(workout.start) +
    short(workout.duration) +
    byte(workout.sportCode) +
    byte(workout.heartRate) +
    short(workout.kilocalories) +
    workout.figures.map(word).join('') +
    word(0) +
    word(workout.end) +
    short(0x0101) +
    short(workout.trainingLoad)
  );
}

/** Score in thousandths of a point, and minutes, by intensity. */
export interface ActivityScore {
  low: { score: number; minutes: number };
  medium: { score: number; minutes: number };
  high: { score: number; minutes: number };
}

export function totalScore({ low, medium, high }: ActivityScore): number {
  return low.score + medium.score + high.score;
}

export function encodeActivityScore(time: number, score: ActivityScore): string {
  const parts = [score.low, score.medium, score.high];
  return (
    word(time) +
    word(totalScore(score)) +
    parts.map((part) => word(part.score)).join('') +
    parts.map((part) => short(part.minutes)).join('')
  );
}

/** One point of a track, in degrees. */
export function encodeTrackPoint(time: number, longitude: number, latitude: number): string {
  const coordinate = (degrees: number) => {
    const units = Math.round(degrees * 1e7);
    return word(units < 0 ? units + 2 ** 32 : units);
  };
  return word(time) + coordinate(longitude) + coordinate(latitude);
}
