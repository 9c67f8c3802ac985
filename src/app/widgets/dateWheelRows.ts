export interface DateSpan {
  earliest: Date;
  latest: Date;
}

export type DatePart = 'year' | 'month' | 'day';

const partsOf = (date: Date) => ({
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

/** The date after one wheel was turned. A day that the new month lacks becomes its last. */
export function turnDate(date: Date, part: DatePart, value: number, span: DateSpan): Date {
  const parts = partsOf(date);
  parts[part] = value;
  const { year, month, day } = parts;
  const turned = new Date(year, month - 1, Math.min(day, daysIn(year, month)));
  if (turned < span.earliest) return span.earliest;
  return turned > span.latest ? span.latest : turned;
}
