import type { ColorTheme } from '../../app/theme/colorTheme';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { daysBetween, startOfDay } from '../../platform/dates/calendar';
import type { HomeCycleData } from './cycleRecord';
import { type Phase, phaseOf } from './phases';

type CycleDay = { phase: 'period'; day: number; isLast: boolean } | { phase: Exclude<Phase, 'period'> };

/** What a day is in the cycle that began with the marked period, or in a later one as predicted from it. */
function cycleDay(record: HomeCycleData, date: Date): CycleDay | undefined {
  const start = Number(record.startTime);
  const end = Number(record.endTime);
  const period = Number(record.femalePeriod);
  const cycle = Number(record.femaleCycle);
  if (!start || !end || !(period > 0 && cycle > 0)) return undefined;

  const firstDay = startOfDay(start);
  const age = daysBetween(firstDay, startOfDay(date));
  const markedAge = daysBetween(firstDay, startOfDay(end));
  if (age < 0) return undefined;
  const day = (age % cycle) + 1;
  if (age <= markedAge) return { phase: 'period', day, isLast: age === markedAge };
  const phase = phaseOf(age, { period, cycle });
  if (phase !== 'period') return phase && { phase };
  const endedEarly = age < period;
  return endedEarly ? undefined : { phase, day, isLast: day === period };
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
