import { padTwoDigits } from '../platform/dates/calendar';
import type { SampledEntry } from './functionStatistics';

/** One part of a day in a chart, with the smallest and the largest sample that fell into it; 0 without any. */
export interface IllustrationSlot {
  index: number;
  dateTime: string;
  minValue: number;
  maxValue: number;
  /** On the first slot of the home tab's list: the day that the slots belong to. */
  date?: string;
}

const emptySlots = (count: number, label: (index: number) => string): IllustrationSlot[] =>
  Array.from({ length: count }, (_, index) => ({ index, dateTime: label(index), minValue: 0, maxValue: 0 }));

export const hourlySlots = () => emptySlots(24, (hour) => `${hour}:00`);

export const halfHourSlots = () =>
  emptySlots(48, (index) => {
    const hour = padTwoDigits(Math.floor(index / 2));
    return `${hour}:${index % 2 ? '30' : '00'}`;
  });

const MINUTES_A_DAY = 24 * 60;

/** Puts the samples of a day into slots of equal length. A sample of 0 is none. */
export function fillSlots(slots: IllustrationSlot[], entries: readonly SampledEntry[]): IllustrationSlot[] {
  for (const { logTime, val } of entries.flatMap(({ dataList }) => dataList ?? [])) {
    const minutes = Number(logTime.slice(11, 13)) * 60 + Number(logTime.slice(14, 16));
    const slot = slots[Math.floor((minutes * slots.length) / MINUTES_A_DAY)];
    if (!slot || !(val > 0)) continue;
    slot.minValue = Math.min(slot.minValue || val, val);
    slot.maxValue = Math.max(slot.maxValue, val);
  }
  return slots;
}
