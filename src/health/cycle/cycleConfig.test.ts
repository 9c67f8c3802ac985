import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { _transformFemaleData, configOf, datesOf, unsetCycle, watchDate } from './cycleConfig';
import { dateToDay, dayOf, dayToDate } from './days';

afterEach(() => setTimeZone(defaultTimeZone));

const first = dateToDay(new Date(2026, 9, 22));
const mark = { startDate: first + 1, endDate: first + 3 };

it.each([
  ['the first day and the usual length', first, [], first, first + 4],
  ['the marked days', first, [mark], first + 1, first + 3],
  ['nothing', undefined, [], undefined, undefined],
])('tells the cloud of a period from %s', (_, startDay, marks, from, to) => {
  // The clocks change on the way.
  setTimeZone('Europe/Berlin');
  const time = (day?: number) => String(day === undefined ? 0 : dayToDate(day).getTime());
  expect(_transformFemaleData({ config: { ...unsetCycle, cyclePeriod: 30 }, startDay, marks })).toEqual({
    startTime: time(from),
    endTime: time(to),
    femalePeriod: 5,
    femaleCycle: 30,
  });
});

it('takes a mark without an end for none', () => {
  const config: FemaleCycleConfig = { ...unsetCycle, cycleMarkStartDate: watchDate(first) };
  expect(datesOf(config).mark).toBeUndefined();
});

it('lets the watch remind of all or nothing', () => {
  const config = { ...unsetCycle, notifySwitch: true };
  expect(configOf({ config, marks: [] })).toMatchObject({
    cycleStartSwitch: true,
    ovulationStartSwitch: true,
    fertileStartSwitch: true,
  });
});

it.each([
  ['where the clocks skip midnight', 'America/Santiago', '2026-09-06T04:00Z', '2026-09-06'],
  ['that was midnight one hour east', 'Europe/London', '2026-01-04T23:00Z', '2026-01-05'],
  ['that was midnight eleven hours west', 'Europe/Berlin', '2026-01-05T10:00Z', '2026-01-05'],
  ['that ended a day', 'Europe/London', '2026-01-05T23:59:59Z', '2026-01-05'],
  ['at some time of the evening', 'Europe/London', '2026-01-05T21:07Z', '2026-01-05'],
])('finds the day of a moment %s', (_, zone, moment, day) => {
  setTimeZone(zone);
  expect(dayOf(Date.parse(moment))).toBe(Date.parse(day) / 86_400_000);
});
