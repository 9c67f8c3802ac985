import type { HeartRateRecord } from '../../device/recordTypes';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { hourlySlots, type IllustrationSlot } from '../../stats/daySlots';

/**
 * The smallest and largest heart rate of each hour. The chart shows one day: that of the first sample from the
 * cloud, which is the newest, or that of the last one from the watch, whose samples come oldest first. What a watch
 * brings of an earlier day changes nothing.
 */
export function chartHeartRates(
  samples: HeartRateRecord['heartRateItemList'],
  current: readonly IllustrationSlot[],
  isServer: boolean,
): IllustrationSlot[] {
  const isMeasured = ({ heartRate }: { heartRate: number }) => heartRate > 0;
  const newest = isServer ? samples.find(isMeasured) : samples.findLast(isMeasured);
  if (!newest) return isServer ? hourlySlots() : [...current];

  const midnight = startOfDay(newest.time * 1000);
  const [from, until] = [midnight.getTime() / 1000, addDays(midnight, 1).getTime() / 1000];
  const date = formatDate(midnight, 'YYYY-MM-DD');
  const shown = isServer ? undefined : current[0]?.date;
  if (shown !== undefined && date < shown) return [...current];
  const slots = shown === date ? current.map((slot) => ({ ...slot })) : hourlySlots();
  Object.assign(slots[0] ?? {}, { date });

  for (const { heartRate, time } of samples) {
    if (heartRate <= 0 || time < from || time >= until) continue;
    const slot = slots[new Date(time * 1000).getHours()];
    if (!slot) continue;
    slot.minValue = Math.min(slot.minValue || heartRate, heartRate);
    slot.maxValue = Math.max(slot.maxValue, heartRate);
  }
  return slots;
}
