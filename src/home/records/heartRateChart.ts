import type { HeartRateRecord } from '../../device/recordTypes';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { createHourlySlots, type IllustrationSlot } from '../../stats/daySlots';

/**
 * Returns the chart with the added samples, which start with the oldest one. It shows the lowest and highest heart rate
 * for each hour of one day: the day of the newest sample.
 */
export function updateHeartRateChart(
  samples: HeartRateRecord['heartRateItemList'],
  currentSlots: readonly IllustrationSlot[],
): IllustrationSlot[] {
  const latestSample = samples.findLast(({ heartRate }) => heartRate > 0);
  if (!latestSample) return [...currentSlots];
  const midnight = startOfDay(latestSample.time * 1000);
  const [startSeconds, endSeconds] = [midnight.getTime() / 1000, addDays(midnight, 1).getTime() / 1000];
  const date = formatDate(midnight, 'YYYY-MM-DD');
  const shownDate = currentSlots[0]?.date ?? '';
  if (date < shownDate) return [...currentSlots];
  const slots = date === shownDate ? currentSlots.map((slot) => ({ ...slot })) : createHourlySlots();
  Object.assign(slots[0] ?? {}, { date });

  for (const { heartRate, time } of samples) {
    if (heartRate <= 0 || time < startSeconds || time >= endSeconds) continue;
    const slot = slots[new Date(time * 1000).getHours()];
    if (!slot) continue;
    slot.minValue = Math.min(slot.minValue || heartRate, heartRate);
    slot.maxValue = Math.max(slot.maxValue, heartRate);
  }
  return slots;
}
