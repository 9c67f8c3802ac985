import { addDays, type LocalTime, partsOfPeriod } from '../localTime';

export interface Part {
  index: number;
  /** The first local day of the part. */
  date: string;
  from: number;
  to: number;
}

/** A stretch of local days, cut into the parts that a chart shows. */
export interface Period {
  parts: Part[];
  from: number;
  to: number;
}

function period(parts: Part[]): Period {
  return { parts, from: parts[0]?.from ?? 0, to: parts[parts.length - 1]?.to ?? 0 };
}

export function periodAround(condition: string, date: string, localTime: LocalTime): Period | undefined {
  const parts = partsOfPeriod(condition, date);
  return (
    parts &&
    period(
      parts.map((part) => ({
        index: part.index,
        date: part.from,
        from: localTime.midnight(part.from),
        to: localTime.midnight(part.to),
      })),
    )
  );
}

const LONGEST = 400;

/** The days that two instants span, one part each. */
export function daysBetween(from: number, to: number, localTime: LocalTime): Period {
  const parts: Part[] = [];
  const last = localTime.date(to);
  for (let date = localTime.date(from); date <= last && parts.length < LONGEST; date = addDays(date, 1)) {
    parts.push({
      index: parts.length + 1,
      date,
      from: localTime.midnight(date),
      to: localTime.midnight(addDays(date, 1)),
    });
  }
  return period(parts);
}

/** Sorts what happened into the parts, in one walk; both come in time order. */
export function sortInto<Item>(parts: readonly Part[], items: readonly Item[], time: (item: Item) => number) {
  let next = 0;
  return parts.map((part) => {
    const own: Item[] = [];
    for (let item = items[next]; item !== undefined && time(item) < part.to; item = items[++next]) {
      if (time(item) >= part.from) own.push(item);
    }
    return { part, items: own };
  });
}

export function sumOf<Item>(items: readonly Item[], value: (item: Item) => number): number {
  return items.reduce((sum, item) => sum + value(item), 0);
}
