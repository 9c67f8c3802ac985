import { dateToDay, dayToDate, timestampToDay } from '../../src/health/cycle/days';
import { FERTILE_LEAD_DAYS, OVULATION_LEAD_DAYS } from '../../src/health/cycle/phases';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';

const REMINDER_HOUR = 9;

/** The parts of a cycle: name, days until the next period, and prefix of the settings. */
const EVENTS = [
  ['period', 0, 'cycleStart'],
  ['ovulation', OVULATION_LEAD_DAYS, 'ovulationStart'],
  ['fertile days', FERTILE_LEAD_DAYS.first, 'fertileStart'],
] as const;

export interface CycleReminder {
  time: number;
  event: (typeof EVENTS)[number][0];
  daysAhead: number;
}

/** Returns the phone's next reminder, or undefined if there is none. */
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
