/*
 * Tests how cycle settings, watch dates and cloud timestamps are converted, with emphasis on time
 * zones and clock changes.
 */
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import {
  _transformFemaleData,
  createCycleConfig,
  dayToWatchDate,
  defaultCycleConfig,
  parseWatchDays,
} from './cycleConfig';
import { dateToEpochDay, epochDayToDate, timestampToEpochDay } from './epochDays';

// Some cases switch the time zone, which would otherwise carry over into the next test.
afterEach(() => setTimeZone(defaultTimeZone));

/**
 * Month 9 is October. Berlin's clocks go back on 25 October 2026, within the five days from the
 * 22nd.
 */
const firstDay = dateToEpochDay(new Date(2026, 9, 22));
const mark = { startDate: firstDay + 1, endDate: firstDay + 3 };

it.each([
  ['the first day and the usual length', firstDay, [], firstDay, firstDay + 4],
  ['the marked days', firstDay, [mark], firstDay + 1, firstDay + 3],
  ['no data', undefined, [], undefined, undefined],
])('calculates the period for the cloud from %s', (_, startDay, marks, periodStart, periodEnd) => {
  // Daylight saving time ends during the period.
  setTimeZone('Europe/Berlin');
  const formatTimestamp = (day?: number) => String(day === undefined ? 0 : epochDayToDate(day).getTime());
  expect(
    _transformFemaleData({ config: { ...defaultCycleConfig, cyclePeriod: 30 }, startDay, marks }),
  ).toEqual({
    startTime: formatTimestamp(periodStart),
    endTime: formatTimestamp(periodEnd),
    femalePeriod: 5,
    femaleCycle: 30,
  });
});

it('ignores a mark without an end', () => {
  // The end keeps its default "0", which is parsed as no date, so the mark is incomplete.
  const config: FemaleCycleConfig = { ...defaultCycleConfig, cycleMarkStartDate: dayToWatchDate(firstDay) };
  expect(parseWatchDays(config).mark).toBeUndefined();
});

it('turns all reminders of the watch on or off together', () => {
  // The three separate switches are still false here, so they can only become true through
  // `notifySwitch`.
  const config = { ...defaultCycleConfig, notifySwitch: true };
  expect(createCycleConfig({ config, marks: [] })).toMatchObject({
    cycleStartSwitch: true,
    ovulationStartSwitch: true,
    fertileStartSwitch: true,
  });
});

// Exactly 23:00 in London counts as the next day's midnight, while 21:07 and 23:59:59 stay on
// their own day.
it.each([
  ['at a midnight that the clocks skip', 'America/Santiago', '2026-09-06T04:00Z', '2026-09-06'],
  ['that was midnight one hour further east', 'Europe/London', '2026-01-04T23:00Z', '2026-01-05'],
  ['that was midnight eleven hours further west', 'Europe/Berlin', '2026-01-05T10:00Z', '2026-01-05'],
  ['in the last second of a day', 'Europe/London', '2026-01-05T23:59:59Z', '2026-01-05'],
  ['in the evening', 'Europe/London', '2026-01-05T21:07Z', '2026-01-05'],
])('finds the calendar day of a time %s', (_, zone, dateTime, day) => {
  setTimeZone(zone);
  // A date without a time is parsed as midnight UTC, so the division gives a whole number of days.
  expect(timestampToEpochDay(Date.parse(dateTime))).toBe(Date.parse(day) / 86_400_000);
});
