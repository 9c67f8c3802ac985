/** Days from ovulation to the next period. */
export const OVULATION_DAYS_BEFORE_PERIOD = 14;
/** Days from the first and the last fertile day to the next period. */
export const FERTILE_DAYS_BEFORE_PERIOD = { first: 19, last: 10 };

export type CyclePhase = 'period' | 'ovulation' | 'fertile';

interface CycleLengths {
  /** Lengths in days. */
  periodLength: number;
  cycleLength: number;
}

/**
 * Returns the phase of a day. Undefined means that it has none. `daysSinceStart` counts from the first day of any
 * earlier period.
 */
export function getCyclePhase(
  daysSinceStart: number,
  { periodLength, cycleLength }: CycleLengths,
): CyclePhase | undefined {
  const dayOfCycle = daysSinceStart % cycleLength;
  if (dayOfCycle < periodLength) return 'period';
  const daysUntilNextPeriod = cycleLength - dayOfCycle;
  if (daysUntilNextPeriod === OVULATION_DAYS_BEFORE_PERIOD) return 'ovulation';
  return daysUntilNextPeriod <= FERTILE_DAYS_BEFORE_PERIOD.first &&
    daysUntilNextPeriod >= FERTILE_DAYS_BEFORE_PERIOD.last
    ? 'fertile'
    : undefined;
}
