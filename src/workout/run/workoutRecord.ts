import { hexadecimal, reverseBytes } from '../../device/hexadecimal';
import type { Movement } from '../outdoorSports';

/** What a finished workout comes to. Times are Unix seconds. */
export interface FinishedWorkout {
  start: number;
  end: number;
  /** Seconds of movement. */
  duration: number;
  sportCode: number;
  movement: Movement;
  /** Beats a minute, as the watch told them. */
  heartRates: readonly number[];
  calories: number;
  steps: number;
  metres: number;
  /** Seconds a kilometre. */
  pace: number;
}

/** Bytes that the watch's format ends with. */
const TAIL = '0101';

/** A little more than 18 hours: what has lasted longer was forgotten, and still has its way. */
const LONGEST_SECONDS = 65_535;

/** An unsigned number of so many bytes, the lowest first; none when it doesn't fit. */
function field(value: number, bytes: number): string | undefined {
  const whole = Math.trunc(value);
  const fits = whole >= 0 && whole < 256 ** bytes;
  return fits ? (reverseBytes(hexadecimal(whole, bytes * 2)) ?? undefined) : undefined;
}

/** A figure that doesn't fit is not worth the workout: it counts as none. */
const figure = (value: number, bytes: number) => field(value, bytes) ?? '00'.repeat(bytes);

const average = (values: readonly number[]) =>
  values.length === 0 ? 0 : Math.round(values.reduce((sum, value) => sum + value, 0) / values.length);

/** The three free fields, by the way the sport is measured. */
function freeFields({ movement, steps, metres, pace, duration }: FinishedWorkout): number[] {
  const metresAnHour = Math.trunc(metres) / (duration / 3600);
  if (movement === 'ride') return [metresAnHour, metres, 0, 0];
  return [steps, metres, movement === 'climb' ? metresAnHour : pace, 0];
}

/** The workout as a watch would write it, in 64 hexadecimal digits; none when the format can't hold it. */
export function workoutRecord(workout: FinishedWorkout): string | undefined {
  const { start, end, duration, sportCode, heartRates, calories } = workout;
  const frame = [
    field(start, 4),
    field(Math.min(duration, LONGEST_SECONDS), 2),
    field(sportCode, 1),
    field(end, 4),
  ];
  const [startText, durationText, sportText, endText] = frame;
  if (!start || !duration || frame.includes(undefined)) return undefined;
  return [
    startText,
    durationText,
    sportText,
    figure(average(heartRates), 1),
    figure(calories, 2),
    ...freeFields(workout).map((value) => figure(value, 4)),
    endText,
    TAIL,
  ].join('');
}
