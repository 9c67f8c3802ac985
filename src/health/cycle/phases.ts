/** Days from the ovulation to the next period. */
export const OVULATION_LEAD_DAYS = 14;
/** Days from the first and the last fertile day to the next period. */
export const FERTILE_LEAD_DAYS = { first: 19, last: 10 };

export type CyclePhase = 'period' | 'ovulation' | 'fertile';

interface CycleLengths {
  /** Days. */
  period: number;
  cycle: number;
}

/** What a day brings, counted from the first day of any period before it. */
export function getCyclePhase(
  daysSinceStart: number,
  { period, cycle }: CycleLengths,
): CyclePhase | undefined {
  const dayOfCycle = daysSinceStart % cycle;
  if (dayOfCycle < period) return 'period';
  const daysUntilNextPeriod = cycle - dayOfCycle;
  if (daysUntilNextPeriod === OVULATION_LEAD_DAYS) return 'ovulation';
  return daysUntilNextPeriod <= FERTILE_LEAD_DAYS.first && daysUntilNextPeriod >= FERTILE_LEAD_DAYS.last
    ? 'fertile'
    : undefined;
}
