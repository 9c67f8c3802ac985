import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';

const DAY = 24 * 60 * 60 * 1000;
const HOUR_OF_REMINDERS = 9;

/** The days from each event to the next period, and the name of its settings. */
const EVENTS = [
  ['period', 0, 'cycleStart'],
  ['ovulation', 14, 'ovulationStart'],
  ['fertile days', 19, 'fertileStart'],
] as const;

export interface CycleReminder {
  time: number;
  about: (typeof EVENTS)[number][0];
  /** Until it begins. */
  days: number;
}

/** What the phone reminds its user of next. */
export function nextCycleReminder(task: FemaleCycleConfig, now: number): CycleReminder | undefined {
  const start = Number(task.cycleStartDate) * 1000;
  if (!start || !task.isPredictionOpen) return undefined;
  const cyclesPassed = Math.max(0, Math.floor((now - start) / (task.cyclePeriod * DAY)));

  return EVENTS.filter(([, , name]) => task[`${name}Switch`])
    .flatMap(([about, beforePeriod, name]) => {
      const days = task[`${name}NotifyBefore`];
      return [1, 2, 3].map((ahead): CycleReminder => {
        const time = new Date(start);
        time.setDate(time.getDate() + (cyclesPassed + ahead) * task.cyclePeriod - beforePeriod - days);
        return { time: time.setHours(HOUR_OF_REMINDERS, 0, 0, 0), about, days };
      });
    })
    .filter(({ time }) => time > now)
    .sort((one, other) => one.time - other.time)[0];
}
