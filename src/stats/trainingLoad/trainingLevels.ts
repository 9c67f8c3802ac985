import type { DateInput } from '../../platform/dates/calendar';

export interface TrainingLoadStatisticData {
  /** In the order of the chart. */
  motion_mode?: { logTime: DateInput; trainingLoad: number }[] | null;
  /** Only together with entries. */
  total?: { totalTrainingLoad: number };
}

/** Where each level begins; the last number ends the scale. */
const levelLimits = [0, 150, 300, 800, 1200] as const;

export const trainingLevels = [
  { shortNameKey: 'train_Low', longNameKey: 'low_intensity' },
  { shortNameKey: 'train_Optimal', longNameKey: 'medium_intensity' },
  { shortNameKey: 'train_High', longNameKey: 'moderate_to_high_intensity' },
  { shortNameKey: 'train_Very_high', longNameKey: 'high_intensity' },
] as const;

/** From 0 to 3. */
export function getLoadLevel(load: number): number {
  const level = levelLimits.slice(1, 4).findIndex((limit) => load < limit);
  return level < 0 ? trainingLevels.length - 1 : level;
}

/** Where a load stands on the scale, from 0 to 1. Each level takes a quarter of it. */
export function getScalePosition(load: number): number {
  const level = getLoadLevel(load);
  const [from = 0, to = 0] = levelLimits.slice(level);
  return (level + Math.min(Math.max((load - from) / (to - from), 0), 1)) / trainingLevels.length;
}
