import { padTwoDigits } from '../platform/dates/calendar';
import type { SampleEntry } from './healthStatisticsTypes';

/** A part of a day in a chart, with its lowest and highest sample. Both are 0 if there was no sample. */
export interface IllustrationSlot {
  index: number;
  /** Start of the slot, for example "9:00". */
  dateTime: string;
  minValue: number;
  maxValue: number;
  /** The day that the slots belong to. Only set in the first slot of the home tab's list. */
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

/** Adds the samples of a day to slots of equal length. A sample of 0 means that nothing was measured. */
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
