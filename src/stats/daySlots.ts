import { twoDigits } from '../platform/dates/calendar';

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
    const hour = twoDigits(Math.floor(index / 2));
    return `${hour}:${index % 2 ? '30' : '00'}`;
  });
