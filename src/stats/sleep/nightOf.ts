import type { SleepRecord } from '../../device/recordTypes';
import { formatDate, isSameDay, startOfDay } from '../../platform/dates/calendar';

/** The day, as "YYYY-MM-DD", that a night belongs to: that of its longer side of midnight. */
export function nightOf({
  fallSleepTime,
  awakeTime,
}: Pick<SleepRecord, 'fallSleepTime' | 'awakeTime'>): string {
  const [fall, wake] = [fallSleepTime * 1000, awakeTime * 1000];
  const midnight = startOfDay(wake).getTime();
  const isOfWakeDay = isSameDay(fall, wake) || wake - midnight > midnight - fall;
  return formatDate(isOfWakeDay ? wake : fall, 'YYYY-MM-DD');
}
