import { reverseBytes, toHex } from '../../device/hexadecimal';
import type { MovementType } from '../phoneSports';

/** What a finished workout comes to. Times are Unix seconds. */
export interface FinishedWorkout {
  start: number;
  end: number;
  /** Seconds of movement. */
  duration: number;
  sportCode: number;
  movement: MovementType;
  /** Beats a minute, as the watch told them. */
  heartRates: readonly number[];
  calories: number;
  steps: number;
  metres: number;
  /** Seconds a kilometre. */
  pace: number;
}

/** Bytes that the watch's format ends with. */
const RECORD_SUFFIX = '0101';

/** A little more than 18 hours: what has lasted longer was forgotten, and still has its way. */
const MAX_DURATION_SECONDS = 65_535;

/** An unsigned number of so many bytes, the lowest first; none when it doesn't fit. */
function encodeNumber(value: number, byteCount: number): string | undefined {
  const integer = Math.trunc(value);
  const fits = integer >= 0 && integer < 256 ** byteCount;
  return fits ? (reverseBytes(toHex(integer, byteCount * 2)) ?? undefined) : undefined;
}

/** A figure that doesn't fit is not worth the workout: it counts as none. */
const encodeOrZero = (value: number, byteCount: number) =>
  encodeNumber(value, byteCount) ?? '00'.repeat(byteCount);

const average = (values: readonly number[]) =>
  values.length === 0 ? 0 : Math.round(values.reduce((sum, value) => sum + value, 0) / values.length);

/** The three free fields, by the way the sport is measured. */
function getSportFields({ movement, steps, metres, pace, duration }: FinishedWorkout): number[] {
  const metresPerHour = Math.trunc(metres) / (duration / 3600);
  if (movement === 'ride') return [metresPerHour, metres, 0, 0];
  return [steps, metres, movement === 'climb' ? metresPerHour : pace, 0];
}

/** The workout as a watch would write it, in 64 hexadecimal digits; none when the format can't hold it. */
export function encodeWorkoutRecord(workout: FinishedWorkout): string | undefined {
  const { start, end, duration, sportCode, heartRates, calories } = workout;
  const requiredFields = [
    encodeNumber(start, 4),
    encodeNumber(Math.min(duration, MAX_DURATION_SECONDS), 2),
    encodeNumber(sportCode, 1),
    encodeNumber(end, 4),
  ];
  const [startHex, durationHex, sportHex, endHex] = requiredFields;
  if (!start || !duration || requiredFields.includes(undefined)) return undefined;
  return [
    startHex,
    durationHex,
    sportHex,
    encodeOrZero(average(heartRates), 1),
    encodeOrZero(calories, 2),
    ...getSportFields(workout).map((value) => encodeOrZero(value, 4)),
    endHex,
    RECORD_SUFFIX,
  ].join('');
}
