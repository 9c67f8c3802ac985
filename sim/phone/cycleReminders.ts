import { dateToDay, dayToDate, timestampToDay } from '../../src/health/cycle/days';
import { FERTILE_LEAD_DAYS, OVULATION_LEAD_DAYS } from '../../src/health/cycle/phases';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';

const REMINDER_HOUR = 9;

/** The days from each event to the next period, and the name of its settings. */
const EVENTS = [
  ['period', 0, 'cycleStart'],
  ['ovulation', OVULATION_LEAD_DAYS, 'ovulationStart'],
  ['fertile days', FERTILE_LEAD_DAYS.first, 'fertileStart'],
] as const;

export interface CycleReminder {
  time: number;
  event: (typeof EVENTS)[number][0];
  /** Until it begins. */
  daysAhead: number;
}

/** What the phone reminds its user of next. */
export function getNextCycleReminder(cycle: FemaleCycleConfig, now: number): CycleReminder | undefined {
  const { cycleStartDate, cycleMarkStartDate, cyclePeriod } = cycle;
  const startSeconds = Number(cycleMarkStartDate) || Number(cycleStartDate);
  if (!startSeconds || !cycle.isPredictionOpen) return undefined;
  const startDay = timestampToDay(startSeconds * 1000);
  const cyclesPassed = Math.max(0, Math.floor((dateToDay(new Date(now)) - startDay) / cyclePeriod));

  return EVENTS.filter(([, , settingsPrefix]) => cycle[`${settingsPrefix}Switch`])
    .flatMap(([event, daysBeforePeriod, settingsPrefix]) => {
      const daysAhead = cycle[`${settingsPrefix}NotifyBefore`];
      return [1, 2, 3].map((cycleOffset): CycleReminder => {
        const time = dayToDate(
          startDay + (cyclesPassed + cycleOffset) * cyclePeriod - daysBeforePeriod - daysAhead,
        );
        return { time: time.setHours(REMINDER_HOUR, 0, 0, 0), event, daysAhead };
      });
    })
    .filter(({ time }) => time > now)
    .sort((first, second) => first.time - second.time)[0];
}
