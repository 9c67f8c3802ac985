/*
 * Places a date in the cycle that starts with the marked period, and turns the result into today's
 * status text or a calendar color. Both exported functions rely on the same calculation, where
 * undefined means that there is nothing to show for that day.
 */
import type { ColorTheme } from '../app/theme/colorTheme';
import { Strings, StringsWithParams } from '../i18n/lookup';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { daysBetween, startOfDay } from '../platform/dates/calendar';
import type { HomeCycleData } from './cycleRecord';

type CycleDay =
  { phase: 'period'; day: number; isLast: boolean } | { phase: 'ovulation' } | { phase: 'fertile' };

/** What a day is in the cycle that began with the marked period, or in a later one as predicted from it. */
function cycleDay(record: HomeCycleData, date: Date): CycleDay | undefined {
  const start = Number(record.startTime);
  const end = Number(record.endTime);
  const period = Number(record.femalePeriod);
  const cycle = Number(record.femaleCycle);
  // Written as a negated comparison so that NaN is rejected, too.
  if (!start || !end || !(period > 0 && cycle > 0)) return undefined;

  const firstDay = startOfDay(start);
  const age = daysBetween(firstDay, startOfDay(date));
  const markedAge = daysBetween(firstDay, startOfDay(end));
  if (age < 0) return undefined;
  const dayOfCycle = age % cycle;
  // The marked length wins over the usual one: a period marked for seven days stays a period on
  // days six and seven even if the usual length is five.
  if (age <= markedAge) return { phase: 'period', day: dayOfCycle + 1, isLast: age === markedAge };
  if (dayOfCycle < period) {
    // With three marked days, a usual length of 5 and a cycle of 28, ages 3 and 4 stay blank, but
    // age 31 in the next cycle is predicted as day 4.
    const endedEarly = age < period;
    return endedEarly
      ? undefined
      : { phase: 'period', day: dayOfCycle + 1, isLast: dayOfCycle === period - 1 };
  }
  // Counted back from the next period: in a cycle of 28, age 14 is ovulation, and ages 9 to 18
  // around it are fertile.
  const untilNext = cycle - dayOfCycle;
  if (untilNext === 14) return { phase: 'ovulation' };
  if (untilNext >= 10 && untilNext <= 19) return { phase: 'fertile' };
  return undefined;
}

export function _getTodayCycleStatus(record: HomeCycleData): string {
  const today = cycleDay(record, new Date());
  if (!today) return Strings('no_data');
  if (today.phase !== 'period') return Strings(today.phase);
  return today.isLast ? Strings('period_day_15') : StringsWithParams('period_day_1', { s: today.day });
}

export function _getColorByDate(record: HomeCycleData, date: Date, colors: ColorTheme): string {
  const phase = cycleDay(record, date)?.phase;
  if (phase === 'ovulation') return colors.femaleOvulationColor;
  if (phase === 'fertile') return colors.femaleFertileColor;
  if (phase !== 'period') return colors.tabCommonBackgroundColor;
  return DateTimeChangeTool._isTimestampTodayOrBefore(date.getTime())
    ? colors.accentColor
    : colors.cyclePredictionColor;
}
