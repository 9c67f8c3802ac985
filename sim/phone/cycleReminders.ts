/*
 * Predicts when the phone should next remind the user of a part of the cycle. It counts the cycles
 * completed since the last known period, builds candidates for the coming ones, and returns the
 * earliest that is still ahead.
 */
import { dateToEpochDay, epochDayToDate, timestampToEpochDay } from '../../src/health/cycle/epochDays';
import { FERTILE_DAYS_BEFORE_PERIOD, OVULATION_DAYS_BEFORE_PERIOD } from '../../src/health/cycle/phases';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';

const REMINDER_HOUR = 9;

/** The parts of a cycle: name, days until the next period, and prefix of the settings. */
const REMINDER_EVENTS = [
  ['period', 0, 'cycleStart'],
  ['ovulation', OVULATION_DAYS_BEFORE_PERIOD, 'ovulationStart'],
  ['fertile days', FERTILE_DAYS_BEFORE_PERIOD.first, 'fertileStart'],
] as const;

export interface CycleReminder {
  time: number;
  event: (typeof REMINDER_EVENTS)[number][0];
  daysAhead: number;
}

/** Returns the phone's next reminder, or undefined if there is none. */
export function getNextCycleReminder(cycle: FemaleCycleConfig, now: number): CycleReminder | undefined {
  const { cycleStartDate, cycleMarkStartDate, cyclePeriod } = cycle;
  // The dates are strings in seconds. "0" or an empty mark counts as unknown and falls back to the
  // start date.
  const startSeconds = Number(cycleMarkStartDate) || Number(cycleStartDate);
  if (!startSeconds || !cycle.isPredictionOpen) return undefined;
  const startDay = timestampToEpochDay(startSeconds * 1000);
  // A start date in the future would give a negative count, so it is treated as zero completed
  // cycles.
  const completedCycles = Math.max(0, Math.floor((dateToEpochDay(new Date(now)) - startDay) / cyclePeriod));

  return REMINDER_EVENTS.filter(([, , settingsPrefix]) => cycle[`${settingsPrefix}Switch`])
    .flatMap(([event, daysBeforePeriod, settingsPrefix]) => {
      const daysAhead = cycle[`${settingsPrefix}NotifyBefore`];
      // One cycle isn't enough, because a reminder can precede its period by weeks. On 13 March,
      // with a start on 1 March, the fertile days' reminder of 7 March has passed, so the one of 4
      // April is needed.
      return [1, 2, 3].map((cycleOffset): CycleReminder => {
        const time = epochDayToDate(
          startDay + (completedCycles + cycleOffset) * cyclePeriod - daysBeforePeriod - daysAhead,
        );
        // `setHours` returns the timestamp of 9:00 in local time.
        return { time: time.setHours(REMINDER_HOUR, 0, 0, 0), event, daysAhead };
      });
    })
    .filter(({ time }) => time > now)
    .sort((first, second) => first.time - second.time)[0];
}
