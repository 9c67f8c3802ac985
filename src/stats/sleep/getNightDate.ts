import type { SleepRecord } from '../../device/recordTypes';
import { formatDate, isSameDay, startOfDay } from '../../platform/dates/calendar';

/**
 * Returns the day that a night's sleep belongs to, as "YYYY-MM-DD". If the sleep crosses midnight, the longer part
 * decides.
 */
export function getNightDate({
  fallSleepTime,
  awakeTime,
}: Pick<SleepRecord, 'fallSleepTime' | 'awakeTime'>): string {
  const [fallAsleepTime, wakeUpTime] = [fallSleepTime * 1000, awakeTime * 1000];
  const midnight = startOfDay(wakeUpTime).getTime();
  const belongsToWakeUpDay =
    isSameDay(fallAsleepTime, wakeUpTime) || wakeUpTime - midnight > midnight - fallAsleepTime;
  return formatDate(belongsToWakeUpDay ? wakeUpTime : fallAsleepTime, 'YYYY-MM-DD');
}
