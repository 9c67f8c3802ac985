import type { LanguageContextValue } from '../../app/context/language';
import type { ColorTheme } from '../../app/theme/colorTheme';
import { formatDate } from '../../platform/dates/calendar';
import { getMonthName, isChinese } from '../../stats/period/periods';
import type { DayItem } from './dayItems';
import { type DayNumber, dayToDate } from './days';

/** What the calendar shows of a day, in the order of its legend. */
export const legend = [
  { type: 'period', title: 'cycle_period_title' },
  { type: 'predicted', title: 'estimated_period' },
  { type: 'fertile', title: 'fertile' },
  { type: 'ovulation', title: 'ovulation' },
] as const;

/** Ground and edge: who sees no red still tells a prediction by its dashes. */
export function getDayStyle(type: DayItem['type'], colors: ColorTheme) {
  const backgroundColor = {
    none: undefined,
    period: colors.accentColor,
    predicted: colors.cyclePredictionColor,
    fertile: colors.femaleFertileColor,
    ovulation: colors.femaleOvulationColor,
  }[type];
  const dashedBorder = { borderWidth: 1, borderStyle: 'dashed', borderColor: colors.accentColor } as const;
  return [{ backgroundColor }, type === 'predicted' && dashedBorder];
}

/** Of the number on that ground. */
export function getDayTextColor(
  type: DayItem['type'],
  isSelected: boolean,
  isOutsideMonth: boolean,
  colors: ColorTheme,
) {
  // These grounds are the same in both themes.
  const hasStrongBackground = type === 'period' || type === 'ovulation' || (type === 'none' && isSelected);
  if (hasStrongBackground) return colors.cycleTextColor;
  if (isOutsideMonth) return colors.differentMonthTextColor;
  return type === 'none' ? colors.tabNavTitleChooseColor : colors.fertileTextColor;
}

export function formatDay(day: DayNumber, language: LanguageContextValue): string {
  const date = dayToDate(day);
  if (isChinese(language)) return formatDate(date, 'YYYY 年 M 月D日');
  return `${getMonthName(date)} ${formatDate(date, 'DD,YYYY')}`;
}
