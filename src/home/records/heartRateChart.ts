import type { HeartRateRecord } from '../../device/recordTypes';
import { formatDate, moveDays, startOfDay } from '../../platform/dates/calendar';
import { hourlySlots, type IllustrationSlot } from '../../stats/daySlots';

/** The bounds are worked out once a day: a month holds thousands of samples. */
function dayAround(moment: number | string) {
  const from = startOfDay(moment);
  return { date: formatDate(from, 'YYYY-MM-DD'), from: from.getTime(), until: moveDays(from, 1).getTime() };
}

/**
 * The smallest and largest heart rate of each hour. The chart shows one day: that of the first sample from the
 * cloud, which is the newest, or that of the last one from the watch, whose samples come oldest first.
 */
export function chartHeartRates(
  samples: HeartRateRecord['heartRateItemList'],
  current: readonly IllustrationSlot[],
  isServer: boolean,
): IllustrationSlot[] {
  const date = isServer ? undefined : current[0]?.date;
  let day = date ? dayAround(date) : undefined;
  let slots = isServer ? hourlySlots() : current.map((slot) => ({ ...slot }));
  for (const { heartRate, time } of samples) {
    if (heartRate <= 0) continue;
    const moment = time * 1000;
    if (!day || moment < day.from || moment >= day.until) {
      if (day && isServer) continue;
      day = dayAround(moment);
      slots = hourlySlots();
      Object.assign(slots[0] ?? {}, { date: day.date });
    }
    const slot = slots[new Date(moment).getHours()];
    if (!slot) continue;
    slot.minValue = Math.min(slot.minValue || heartRate, heartRate);
    slot.maxValue = Math.max(slot.maxValue, heartRate);
  }
  return slots;
}
