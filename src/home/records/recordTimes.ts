import type { FunctionDataRecord } from '../../device/recordTypes';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';

/** The cards show values from this many days. */
export const MAX_RECORD_AGE_DAYS = 30;

/** How far the time of a record can be ahead of the phone's clock. */
const MAX_RECORD_LEAD_MS = 3_600_000;

/**
 * Returns the start of a record in seconds, or 0 if the record is damaged. The cloud may even return a record without
 * data, or with data of another type.
 */
export function getStartSeconds({ functionData }: FunctionDataRecord): number {
  // The bytes are in reverse order. `reverseBytes` would be too slow for thousands of records.
  const reversed = Number.parseInt(String(functionData).slice(0, 8), 16) || 0;
  return (
    (reversed & 255) * 2 ** 24 + ((reversed & 0xff00) << 8) + ((reversed >>> 8) & 0xff00) + (reversed >>> 24)
  );
}

/** Returns the records in the order of their times, oldest first. */
export function sortRecords(records: readonly FunctionDataRecord[]): FunctionDataRecord[] {
  // Unlike the spread syntax, `Array.from` doesn't fail if the cloud returns something other than a list.
  return Array.from(records).sort((first, second) => getStartSeconds(first) - getStartSeconds(second));
}

/**
 * Whether a card can show a value from this time. The date of a watch may have been wrong: after its battery was empty,
 * it may start in 1970.
 */
export function isShownTime(seconds: number): boolean {
  const ageMs = Date.now() - seconds * 1000;
  return ageMs >= -MAX_RECORD_LEAD_MS && ageMs < (MAX_RECORD_AGE_DAYS + 1) * ONE_DAY_MILLISECONDS;
}

/**
 * Returns the time of a value in milliseconds, or now if it's in the future, because the clock of a watch may be ahead.
 * Otherwise, later values wouldn't count as newer.
 */
export const getValueTime = (seconds: number): number => Math.min(seconds * 1000, Date.now());
