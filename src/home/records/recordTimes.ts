import { reverseBytes } from '../../device/hexadecimal';
import type { FunctionDataRecord } from '../../device/recordTypes';
import { getDaysBetween } from '../../platform/dates/calendar';

/** The cards show values from this many days. */
export const MAX_RECORD_AGE_DAYS = 30;

/**
 * How far the time of a record can be ahead of the phone's clock. The clock of a watch is often some minutes ahead, and
 * an hourly record may have the time at which its hour ends.
 */
const MAX_RECORD_LEAD_MS = 3_600_000;

/** Returns 0 if the record is damaged. The cloud may even return a record without data, or with data of another type. */
const getStartSeconds = ({ functionData }: FunctionDataRecord) =>
  Number.parseInt(reverseBytes(String(functionData).slice(0, 8)) ?? '', 16) || 0;

/**
 * Returns the records in the order of their times, oldest first. The cloud sends the newest one first, and watches whose
 * date was wrong may send them in any order.
 */
export function sortRecords(
  records: readonly FunctionDataRecord[],
  isFromCloud: boolean,
): FunctionDataRecord[] {
  // Unlike `records.map`, this doesn't fail if the cloud returns something else than a list.
  const datedRecords = Array.from(records, (record) => ({ record, start: getStartSeconds(record) }));
  if (isFromCloud) datedRecords.reverse();
  return datedRecords.sort((first, second) => first.start - second.start).map(({ record }) => record);
}

/**
 * Whether a card can show a value from this time. The date of a watch may have been wrong: after its battery was empty,
 * it may start in 1970.
 */
export function isShownTime(seconds: number): boolean {
  const time = seconds * 1000;
  return time <= Date.now() + MAX_RECORD_LEAD_MS && getDaysBetween(time, Date.now()) <= MAX_RECORD_AGE_DAYS;
}
