export interface DateSpan {
  earliest: Date;
  latest: Date;
}

export type DatePart = 'year' | 'month' | 'day';

export const partsOf = (date: Date) => ({
  year: date.getFullYear(),
  month: date.getMonth() + 1,
  day: date.getDate(),
});

const daysIn = (year: number, month: number) => new Date(year, month, 0).getDate();

/** The first and the last number of each wheel: only days within the span can be chosen. */
export function dateWheelLimits(date: Date, { earliest, latest }: DateSpan) {
  const { year, month } = partsOf(date);
  const first = partsOf(earliest);
  const last = partsOf(latest);
  const isFirstYear = year === first.year;
  const isLastYear = year === last.year;
  return {
    year: [first.year, last.year],
    month: [isFirstYear ? first.month : 1, isLastYear ? last.month : 12],
    day: [
      isFirstYear && month === first.month ? first.day : 1,
      isLastYear && month === last.month ? last.day : daysIn(year, month),
    ],
  } satisfies Record<DatePart, [number, number]>;
}

/** The day that the wheels show, or the nearest that there is, part by part: each wheel ends there by itself. */
export function dateWithin({ year, month, day }: Record<DatePart, number>, span: DateSpan): Date {
  const within = (value: number, [first, last]: [number, number]) => Math.min(Math.max(value, first), last);
  const nearestMonth = within(month, dateWheelLimits(new Date(year, 0), span).month);
  const limits = dateWheelLimits(new Date(year, nearestMonth - 1), span);
  return new Date(year, nearestMonth - 1, within(day, limits.day));
}
