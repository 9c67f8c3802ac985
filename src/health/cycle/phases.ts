/** Days from ovulation to the next period. */
export const OVULATION_LEAD_DAYS = 14;
/** Days from the first and the last fertile day to the next period. */
export const FERTILE_LEAD_DAYS = { first: 19, last: 10 };

export type CyclePhase = 'period' | 'ovulation' | 'fertile';

interface CycleLengths {
  /** Lengths in days. */
  period: number;
  cycle: number;
}

/**
 * Returns the phase of a day. Undefined means that it has none. `daysSinceStart` counts from the first day of any
 * earlier period.
 */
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
