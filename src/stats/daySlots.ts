import { padTwoDigits } from '../platform/dates/calendar';
import type { SampleEntry } from './healthStatisticsTypes';

/** One part of a day in a chart, with the smallest and the largest sample that fell into it; 0 without any. */
export interface IllustrationSlot {
  index: number;
  dateTime: string;
  minValue: number;
  maxValue: number;
  /** On the first slot of the home tab's list: the day that the slots belong to. */
  date?: string;
}

const createSlots = (count: number, getLabel: (index: number) => string): IllustrationSlot[] =>
  Array.from({ length: count }, (_, index) => ({
    index,
    dateTime: getLabel(index),
    minValue: 0,
    maxValue: 0,
  }));

export const createHourlySlots = () => createSlots(24, (hour) => `${hour}:00`);

export const createHalfHourSlots = () =>
  createSlots(48, (index) => {
    const hour = padTwoDigits(Math.floor(index / 2));
    return `${hour}:${index % 2 ? '30' : '00'}`;
  });

const MINUTES_PER_DAY = 24 * 60;

/** Puts the samples of a day into slots of equal length. A sample of 0 is none. */
export function addSamplesToSlots(
  slots: IllustrationSlot[],
  entries: readonly SampleEntry[],
): IllustrationSlot[] {
  for (const { logTime, val } of entries.flatMap(({ dataList }) => dataList ?? [])) {
    const minutes = Number(logTime.slice(11, 13)) * 60 + Number(logTime.slice(14, 16));
    const slot = slots[Math.floor((minutes * slots.length) / MINUTES_PER_DAY)];
    if (!slot || !(val > 0)) continue;
    slot.minValue = Math.min(slot.minValue || val, val);
    slot.maxValue = Math.max(slot.maxValue, val);
  }
  return slots;
}
