export interface DateRange {
  minDate: Date;
  maxDate: Date;
}

export type DatePart = 'year' | 'month' | 'day';

export const getDateParts = (date: Date) => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

const getDaysInMonth = (year: number, month: number) => new Date(year, month, 0).getDate();

/** Returns the first and the last number of each wheel. Only dates within the range can be selected. */
export function getWheelLimits(date: Date, { minDate, maxDate }: DateRange) {
  const { year, month } = getDateParts(date);
  const minParts = getDateParts(minDate);
  const maxParts = getDateParts(maxDate);
  const isFirstYear = year === minParts.year;
  const isLastYear = year === maxParts.year;
  return {
    year: [minParts.year, maxParts.year],
    month: [isFirstYear ? minParts.month : 1, isLastYear ? maxParts.month : 12],
    day: [
      isFirstYear && month === minParts.month ? minParts.day : 1,
      isLastYear && month === maxParts.month ? maxParts.day : getDaysInMonth(year, month),
    ],
  } satisfies Record<DatePart, [number, number]>;
}

/**
 * Returns the date that the wheels show, or the nearest one that exists. The parts are adjusted from the month to the
 * day, just as the wheels themselves are.
 */
export function clampDate({ year, month, day }: Record<DatePart, number>, range: DateRange): Date {
  const clamp = (value: number, [min, max]: [number, number]) => Math.min(Math.max(value, min), max);
  const nearestMonth = clamp(month, getWheelLimits(new Date(year, 0), range).month);
  const limits = getWheelLimits(new Date(year, nearestMonth - 1), range);
  return new Date(year, nearestMonth - 1, clamp(day, limits.day));
}
