import type { LanguageContextValue } from '../../app/context/language';
import type { ColorTheme } from '../../app/theme/colorTheme';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { formatDate } from '../../platform/dates/calendar';
import { getMonthName, isChinese } from '../../stats/period/periods';
import type { DayItem } from './dayItems';
import { type EpochDay, epochDayToDate } from './epochDays';

/** The types of days in the calendar, in the order of the legend. */
export const legendEntries = [
  { type: 'period', titleKey: 'cycle_period_title' },
  { type: 'predicted', titleKey: 'estimated_period' },
  { type: 'fertile', titleKey: 'fertile' },
  { type: 'ovulation', titleKey: 'ovulation' },
] as const;

/**
 * Returns the background and border of a day. Predicted periods have a dashed border, because not everybody can see the
 * difference in colour.
 */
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

/** Returns the text colour for a day's number on the background of `getDayStyle`. */
export function getDayTextColor(
  type: DayItem['type'],
  isSelected: boolean,
  isOutsideMonth: boolean,
  colors: ColorTheme,
) {
  // These backgrounds are the same in the light and the dark theme, so they need the same text colour in both.
  const hasStrongBackground = type === 'period' || type === 'ovulation' || (type === 'none' && isSelected);
  if (hasStrongBackground) return colors.cycleTextColor;
  if (isOutsideMonth) return colors.differentMonthTextColor;
  return type === 'none' ? colors.tabNavTitleChooseColor : colors.fertileTextColor;
}

export function formatDay(day: EpochDay, language: LanguageContextValue): string {
  const date = epochDayToDate(day);
  if (isChinese(language)) return formatDate(date, 'YYYY 年 M 月D日');
  if (usesYearFirst(language.languageId)) return formatDate(date, 'YYYY/MM/DD');
  return `${getMonthName(date)} ${formatDate(date, 'DD,YYYY')}`;
}
