import type { ColorTheme } from '../../app/theme/colorTheme';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { type EpochDay, getCurrentEpochDay, timestampToEpochDay } from './epochDays';
import type { HomeCycleData } from './homeCycleData';
import { type CyclePhase, getCyclePhase } from './phases';

type DayStatus =
  { phase: 'period'; dayOfPeriod: number; isLastDay: boolean } | { phase: Exclude<CyclePhase, 'period'> };

/**
 * Returns the cycle phase of a day, counted from the marked period or predicted from it. Returns undefined if the day
 * has none.
 */
function getDayStatus(cycleData: HomeCycleData, day: EpochDay): DayStatus | undefined {
  const startTimestamp = Number(cycleData.startTime);
  const endTimestamp = Number(cycleData.endTime);
  const periodLength = Number(cycleData.femalePeriod);
  const cycleLength = Number(cycleData.femaleCycle);
  if (!startTimestamp || !endTimestamp || !(periodLength > 0 && cycleLength > 0)) return undefined;

  const daysSinceStart = day - timestampToEpochDay(startTimestamp);
  const lastMarkedDayIndex = timestampToEpochDay(endTimestamp) - timestampToEpochDay(startTimestamp);
  if (daysSinceStart < 0) return undefined;
  const dayOfCycle = (daysSinceStart % cycleLength) + 1;
  if (daysSinceStart <= lastMarkedDayIndex)
    return { phase: 'period', dayOfPeriod: dayOfCycle, isLastDay: daysSinceStart === lastMarkedDayIndex };
  // The marked period was shorter than usual, so this day has no phase.
  if (daysSinceStart < periodLength) return undefined;
  const phase = getCyclePhase(daysSinceStart, { periodLength, cycleLength });
  if (phase === 'period') return { phase, dayOfPeriod: dayOfCycle, isLastDay: dayOfCycle === periodLength };
  return phase && { phase };
}

/** Returns today's status for the cycle card, e.g. "Period day 1". */
export function _getTodayCycleStatus(cycleData: HomeCycleData): string {
  const status = getDayStatus(cycleData, getCurrentEpochDay());
  if (!status) return Strings('no_data');
  if (status.phase !== 'period') return Strings(status.phase);
  return status.isLastDay
    ? Strings('period_day_15')
    : StringsWithParams('period_day_1', { s: status.dayOfPeriod });
}

/** Returns the colour of a day on the cycle card. */
export function _getColorByDate(cycleData: HomeCycleData, day: EpochDay, colors: ColorTheme): string {
  const phase = getDayStatus(cycleData, day)?.phase;
  if (phase === 'ovulation') return colors.femaleOvulationColor;
  if (phase === 'fertile') return colors.femaleFertileColor;
  if (phase !== 'period') return colors.tabCommonBackgroundColor;
  return day <= getCurrentEpochDay() ? colors.accentColor : colors.cyclePredictionColor;
}
