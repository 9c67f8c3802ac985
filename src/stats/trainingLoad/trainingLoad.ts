import type { DateInput } from '../../platform/dates/calendar';

export interface TrainingLoadStatisticData {
  /** In the order of the chart. */
  motion_mode?: { logTime: DateInput; trainingLoad: number }[] | null;
  /** Only together with entries. */
  total?: { totalTrainingLoad: number };
}

/** Where each level begins; the last number ends the scale. */
const bounds = [0, 150, 300, 800, 1200] as const;

export const trainingLevels = [
  { short: 'train_Low', long: 'low_intensity' },
  { short: 'train_Optimal', long: 'medium_intensity' },
  { short: 'train_High', long: 'moderate_to_high_intensity' },
  { short: 'train_Very_high', long: 'high_intensity' },
] as const;

/** From 0 to 3. */
export function loadLevel(load: number): number {
  const level = bounds.slice(1, 4).findIndex((end) => load < end);
  return level < 0 ? trainingLevels.length - 1 : level;
}

/** Where a load stands on the scale, from 0 to 1. Each level takes a quarter of it. */
export function loadPosition(load: number): number {
  const level = loadLevel(load);
  const [from = 0, to = 0] = bounds.slice(level);
  return (level + Math.min(Math.max((load - from) / (to - from), 0), 1)) / trainingLevels.length;
}
