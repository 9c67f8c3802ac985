import type { HeartRateRecord } from '../../device/recordTypes';
import { formatDate, startOfDay } from '../../platform/dates/calendar';
import { hourlySlots, type IllustrationSlot } from '../../stats/daySlots';

function emptyDay(day: number): IllustrationSlot[] {
  const date = formatDate(day, 'YYYY-MM-DD');
  return hourlySlots().map((slot) => (slot.index === 0 ? { ...slot, date } : slot));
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
  let day = date ? startOfDay(date).getTime() : undefined;
  let slots = isServer ? hourlySlots() : current.map((slot) => ({ ...slot }));
  for (const { heartRate, time } of samples) {
    if (heartRate <= 0) continue;
    const moment = new Date(time * 1000);
    const itsDay = startOfDay(moment).getTime();
    if (itsDay !== day) {
      if (day && isServer) continue;
      day = itsDay;
      slots = emptyDay(day);
    }
    const slot = slots[moment.getHours()];
    if (!slot) continue;
    slot.minValue = Math.min(slot.minValue || heartRate, heartRate);
    slot.maxValue = Math.max(slot.maxValue, heartRate);
  }
  return slots;
}
