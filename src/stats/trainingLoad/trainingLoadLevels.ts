import type { DateInput } from '../../platform/dates/calendar';

export interface TrainingLoadStatisticData {
  /** Training load of each day, in the order of the chart. */
  motion_mode?: { logTime: DateInput; trainingLoad: number }[] | null;
  /** Only set if there are entries. */
  total?: { totalTrainingLoad: number };
}

/** The load at which each level starts. The last number is the end of the scale. */
const levelLimits = [0, 150, 300, 800, 1200] as const;

export const trainingLoadLevels = [
  { shortNameKey: 'train_Low', longNameKey: 'low_intensity' },
  { shortNameKey: 'train_Optimal', longNameKey: 'medium_intensity' },
  { shortNameKey: 'train_High', longNameKey: 'medium_to_high_intensity' },
  { shortNameKey: 'train_Very_high', longNameKey: 'high_intensity' },
] as const;

/** Returns the level of a training load, from 0 to 3. */
export function getLoadLevelIndex(load: number): number {
  const level = levelLimits.slice(1, 4).findIndex((limit) => load < limit);
  return level < 0 ? trainingLoadLevels.length - 1 : level;
}

/** Returns the position of a training load on the scale, from 0 to 1. Each level takes up a quarter of the scale. */
export function getScalePosition(load: number): number {
  const level = getLoadLevelIndex(load);
  const [minLoad = 0, maxLoad = 0] = levelLimits.slice(level);
  const positionInLevel = Math.min(Math.max((load - minLoad) / (maxLoad - minLoad), 0), 1);
  return (level + positionInLevel) / trainingLoadLevels.length;
}
