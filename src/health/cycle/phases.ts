/** Days from the ovulation to the next period. */
export const OVULATION_AHEAD = 14;
/** Days from the first and the last fertile day to the next period. */
export const FERTILE_AHEAD = { first: 19, last: 10 };

export type Phase = 'period' | 'ovulation' | 'fertile';

interface Lengths {
  /** Days. */
  period: number;
  cycle: number;
}

/** What a day brings, counted from the first day of any period before it. */
export function phaseOf(age: number, { period, cycle }: Lengths): Phase | undefined {
  const dayOfCycle = age % cycle;
  if (dayOfCycle < period) return 'period';
  const untilNext = cycle - dayOfCycle;
  if (untilNext === OVULATION_AHEAD) return 'ovulation';
  return untilNext <= FERTILE_AHEAD.first && untilNext >= FERTILE_AHEAD.last ? 'fertile' : undefined;
}
