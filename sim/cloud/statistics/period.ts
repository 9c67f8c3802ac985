import { addDays, getDateRanges, type LocalTimeConverter } from '../localTime';

export interface PeriodPart {
  index: number;
  /** First day of the part, in local time. */
  date: string;
  from: number;
  to: number;
}

/** One or more days in local time, split into the parts that a chart shows. */
export interface Period {
  parts: PeriodPart[];
  from: number;
  to: number;
}

function createPeriod(parts: PeriodPart[]): Period {
  return { parts, from: parts[0]?.from ?? 0, to: parts[parts.length - 1]?.to ?? 0 };
}

export function getPeriodAround(
  periodType: string,
  date: string,
  timeConverter: LocalTimeConverter,
): Period | undefined {
  const dateRanges = getDateRanges(periodType, date);
  return (
    dateRanges &&
    createPeriod(
      dateRanges.map((dateRange) => ({
        index: dateRange.index,
        date: dateRange.from,
        from: timeConverter.getMidnight(dateRange.from),
        to: timeConverter.getMidnight(dateRange.to),
      })),
    )
  );
}

const MAX_DAYS = 400;

/** Returns the days from one timestamp to another, as one part each. */
export function getDailyPeriod(from: number, to: number, timeConverter: LocalTimeConverter): Period {
  const parts: PeriodPart[] = [];
  const lastDate = timeConverter.formatDate(to);
  for (
    let date = timeConverter.formatDate(from);
    date <= lastDate && parts.length < MAX_DAYS;
    date = addDays(date, 1)
  ) {
    parts.push({
      index: parts.length + 1,
      date,
      from: timeConverter.getMidnight(date),
      to: timeConverter.getMidnight(addDays(date, 1)),
    });
  }
  return createPeriod(parts);
}

/** Assigns the items to the parts of a period. Both lists must be sorted by time. */
export function groupByPart<Item>(
  parts: readonly PeriodPart[],
  items: readonly Item[],
  getTime: (item: Item) => number,
) {
  let nextIndex = 0;
  return parts.map((part) => {
    const partItems: Item[] = [];
    for (
      let item = items[nextIndex];
      item !== undefined && getTime(item) < part.to;
      item = items[++nextIndex]
    ) {
      if (getTime(item) >= part.from) partItems.push(item);
    }
    return { part, items: partItems };
  });
}

export function sumBy<Item>(items: readonly Item[], getValue: (item: Item) => number): number {
  return items.reduce((sum, item) => sum + getValue(item), 0);
}
