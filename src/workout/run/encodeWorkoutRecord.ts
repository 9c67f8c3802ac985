import { reverseBytes, toHex } from '../../device/hexadecimal';
import type { MovementType } from '../phoneSports';

/** The values of a finished workout. Start and end are Unix times in seconds. */
export interface FinishedWorkout {
  start: number;
  end: number;
  /** Duration in seconds, without pauses. */
  duration: number;
  sportCode: number;
  movement: MovementType;
  /** Heart rates from the watch, in beats per minute. */
  heartRates: readonly number[];
  calories: number;
  steps: number;
  metres: number;
  /** Pace in seconds per kilometre. */
  pace: number;
}

/** The last bytes of each record in the watch's format. */
const RECORD_SUFFIX = '0101';

/**
 * The longest duration that fits into a record, a little more than 18 hours. If the user forgot to end a workout, its
 * other values are still saved.
 */
const MAX_DURATION_SECONDS = 65_535;

/** Encodes an unsigned number in little-endian order. Returns undefined if it doesn't fit. */
function encodeNumber(value: number, byteCount: number): string | undefined {
  const integer = Math.trunc(value);
  const fits = integer >= 0 && integer < 256 ** byteCount;
  return fits ? (reverseBytes(toHex(integer, byteCount * 2)) ?? undefined) : undefined;
}

/** Encodes a value, or 0 if it doesn't fit. A single value isn't worth losing the workout. */
const encodeOrZero = (value: number, byteCount: number) =>
  encodeNumber(value, byteCount) ?? '00'.repeat(byteCount);

const average = (values: readonly number[]) =>
  values.length === 0 ? 0 : Math.round(values.reduce((sum, value) => sum + value, 0) / values.length);

/** Returns the fields whose meaning depends on the type of movement. */
function getSportFields({ movement, steps, metres, pace, duration }: FinishedWorkout): number[] {
  const metresPerHour = Math.trunc(metres) / (duration / 3600);
  if (movement === 'ride') return [metresPerHour, metres, 0, 0];
  return [steps, metres, movement === 'climb' ? metresPerHour : pace, 0];
}

/**
 * Encodes a workout in the watch's format, as 64 hexadecimal digits. Returns undefined if a required value is missing
 * or doesn't fit.
 */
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
