import type { LanguageContextValue } from '../../app/context/language';
import type { ColorTheme } from '../../app/theme/colorTheme';
import { formatDate } from '../../platform/dates/calendar';
import { isChinese, monthName } from '../../stats/period/periods';
import type { DayItem } from './dayItems';
import { type Day, dayToDate } from './days';

/** What the calendar shows of a day, in the order of its legend. */
export const legend = [
  { type: 'period', title: 'cycle_period_title' },
  { type: 'predicted', title: 'estimated_period' },
  { type: 'fertile', title: 'fertile' },
  { type: 'ovulation', title: 'ovulation' },
] as const;

/** Ground and edge: who sees no red still tells a prediction by its dashes. */
export function discStyle(type: DayItem['type'], colors: ColorTheme) {
  const ground = {
    none: undefined,
    period: colors.accentColor,
    predicted: colors.cyclePredictionColor,
    fertile: colors.femaleFertileColor,
    ovulation: colors.femaleOvulationColor,
  }[type];
  const dashes = { borderWidth: 1, borderStyle: 'dashed', borderColor: colors.accentColor } as const;
  return [{ backgroundColor: ground }, type === 'predicted' && dashes];
}

/** Of the number on that ground. */
export function inkOf(type: DayItem['type'], isSelected: boolean, isOutside: boolean, colors: ColorTheme) {
  // These grounds are the same in both themes.
  const isOnStrongGround = type === 'period' || type === 'ovulation' || (type === 'none' && isSelected);
  if (isOnStrongGround) return colors.cycleTextColor;
  if (isOutside) return colors.differentMonthTextColor;
  return type === 'none' ? colors.tabNavTitleChooseColor : colors.fertileTextColor;
}

export function dayLabel(day: Day, language: LanguageContextValue): string {
  const date = dayToDate(day);
  if (isChinese(language)) return formatDate(date, 'YYYY 年 M 月D日');
  return `${monthName(date)} ${formatDate(date, 'DD,YYYY')}`;
}
