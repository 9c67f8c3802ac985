import { dateToDay, dayOf, dayToDate } from '../../src/health/cycle/days';
import { FERTILE_AHEAD, OVULATION_AHEAD } from '../../src/health/cycle/phases';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';

const HOUR_OF_REMINDERS = 9;

/** The days from each event to the next period, and the name of its settings. */
const EVENTS = [
  ['period', 0, 'cycleStart'],
  ['ovulation', OVULATION_AHEAD, 'ovulationStart'],
  ['fertile days', FERTILE_AHEAD.first, 'fertileStart'],
] as const;

export interface CycleReminder {
  time: number;
  about: (typeof EVENTS)[number][0];
  /** Until it begins. */
  days: number;
}

/** What the phone reminds its user of next. */
export function nextCycleReminder(task: FemaleCycleConfig, now: number): CycleReminder | undefined {
  const { cycleStartDate, cycleMarkStartDate, cyclePeriod } = task;
  const seconds = Number(cycleMarkStartDate) || Number(cycleStartDate);
  if (!seconds || !task.isPredictionOpen) return undefined;
  const start = dayOf(seconds * 1000);
  const cyclesPassed = Math.max(0, Math.floor((dateToDay(new Date(now)) - start) / cyclePeriod));

  return EVENTS.filter(([, , name]) => task[`${name}Switch`])
    .flatMap(([about, beforePeriod, name]) => {
      const days = task[`${name}NotifyBefore`];
      return [1, 2, 3].map((ahead): CycleReminder => {
        const time = dayToDate(start + (cyclesPassed + ahead) * cyclePeriod - beforePeriod - days);
        return { time: time.setHours(HOUR_OF_REMINDERS, 0, 0, 0), about, days };
      });
    })
    .filter(({ time }) => time > now)
    .sort((one, other) => one.time - other.time)[0];
}
