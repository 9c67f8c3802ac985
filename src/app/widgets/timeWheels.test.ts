import { timeOnWheels, timeWheels } from './timeWheels';

const shown = (time: string, isTwelveHourClock: boolean) =>
  timeWheels(time, isTwelveHourClock).map(({ rows, start }) =>
    rows.find((row) => row === start || Number(row) === Number(start)),
  );

it.each([
  ['00:15', ['12', '15', ' AM']],
  ['07:05', ['07', '05', ' AM']],
  ['12:45', ['12', '45', ' PM']],
  ['18:00', ['06', '00', ' PM']],
])('shows %s on the clock of twelve hours, and takes it back unchanged', (time, rows) => {
  expect(shown(time, true)).toEqual(rows);
  expect(timeOnWheels(rows)).toBe(time);
  expect(timeOnWheels(shown(time, false) as string[])).toBe(time);
});
