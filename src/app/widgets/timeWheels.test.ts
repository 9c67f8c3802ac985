/*
 * Checks that times survive the way to the wheels and back in both formats.
 */
import { createTimeWheels, getTimeFromWheels } from './timeWheels';

/**
 * Finds the row where each wheel starts. Numbers are compared by value, so "7" matches "07", while
 * am/pm labels need the exact text.
 */
const getInitialRows = (time: string, isTwelveHourClock: boolean) =>
  createTimeWheels(time, isTwelveHourClock).map(({ rows, initialValue }) =>
    rows.find((row) => row === initialValue || Number(row) === Number(initialValue)),
  );

it.each([
  ['00:15', ['12', '15', ' AM']],
  ['07:05', ['07', '05', ' AM']],
  ['12:45', ['12', '45', ' PM']],
  ['18:00', ['06', '00', ' PM']],
])('shows %s in 12-hour format, and converts it back unchanged', (time, rows) => {
  expect(getInitialRows(time, true)).toEqual(rows);
  expect(getTimeFromWheels(rows)).toBe(time);
  expect(getTimeFromWheels(getInitialRows(time, false) as string[])).toBe(time);
});
