/*
 * Finds a day's place in the cycle and turns it into today's status text or a colour. Both
 * exported functions rely on `cycleDay`, so they agree on the phase. It returns undefined for
 * unusable records, days before the start and days without a phase.
 */
import type { ColorTheme } from '../../app/theme/colorTheme';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { HomeCycleData } from './cycleRecord';
import { type Day, dayOf, today } from './days';
import { type Phase, phaseOf } from './phases';

type CycleDay = { phase: 'period'; day: number; isLast: boolean } | { phase: Exclude<Phase, 'period'> };

/** What a day is in the cycle that began with the marked period, or in a later one as predicted from it. */
function cycleDay(record: HomeCycleData, day: Day): CycleDay | undefined {
  const start = Number(record.startTime);
  const end = Number(record.endTime);
  const period = Number(record.femalePeriod);
  const cycle = Number(record.femaleCycle);
  if (!start || !end || !(period > 0 && cycle > 0)) return undefined;

  const age = day - dayOf(start);
  const markedAge = dayOf(end) - dayOf(start);
  if (age < 0) return undefined;
  // With a cycle of 28, age 30 is day 3 of the next cycle.
  const dayOfCycle = (age % cycle) + 1;
  // Marked days come first, so a period marked for longer than usual stays a period to its marked
  // end.
  if (age <= markedAge) return { phase: 'period', day: dayOfCycle, isLast: age === markedAge };
  const phase = phaseOf(age, { period, cycle });
  if (phase !== 'period') return phase && { phase };
  // If 3 of the usual 5 days are marked, ages 3 and 4 are no longer period days. Later cycles are
  // predicted at full length.
  const endedEarly = age < period;
  return endedEarly ? undefined : { phase, day: dayOfCycle, isLast: dayOfCycle === period };
}

export function _getTodayCycleStatus(record: HomeCycleData): string {
  const place = cycleDay(record, today());
  if (!place) return Strings('no_data');
  if (place.phase !== 'period') return Strings(place.phase);
  return place.isLast ? Strings('period_day_15') : StringsWithParams('period_day_1', { s: place.day });
}

export function _getColorByDate(record: HomeCycleData, day: Day, colors: ColorTheme): string {
  const phase = cycleDay(record, day)?.phase;
  if (phase === 'ovulation') return colors.femaleOvulationColor;
  if (phase === 'fertile') return colors.femaleFertileColor;
  if (phase !== 'period') return colors.tabCommonBackgroundColor;
  return day <= today() ? colors.accentColor : colors.cyclePredictionColor;
}
