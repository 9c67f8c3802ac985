import type { ColorTheme } from '../../app/theme/colorTheme';
import type { DayItem } from './dayItems';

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
  const edge = type === 'predicted' && ({ borderWidth: 1, borderStyle: 'dashed' } as const);
  return { backgroundColor: ground, ...(edge && { ...edge, borderColor: colors.accentColor }) };
}
