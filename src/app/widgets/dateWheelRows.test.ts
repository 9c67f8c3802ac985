import { type DatePart, dateWheelLimits, turnDate } from './dateWheelRows';

const span = { earliest: new Date(1923, 2, 10), latest: new Date(2026, 4, 20) };

it.each<[Date, DatePart, number, Date]>([
  [new Date(2024, 0, 31), 'month', 2, new Date(2024, 1, 29)],
  [new Date(2024, 1, 29), 'year', 2025, new Date(2025, 1, 28)],
  [new Date(2025, 10, 5), 'year', 2026, span.latest],
  [new Date(1930, 0, 5), 'year', 1923, span.earliest],
])('stays on a day that there is: %s, with the %s turned to %i', (date, part, value, turned) => {
  expect(turnDate(date, part, value, span)).toEqual(turned);
});

it('offers only days within the span', () => {
  expect(dateWheelLimits(new Date(2026, 4, 1), span)).toEqual({
    year: [1923, 2026],
    month: [1, 5],
    day: [1, 20],
  });
  expect(dateWheelLimits(new Date(1923, 2, 12), span)).toMatchObject({ month: [3, 12], day: [10, 31] });
  expect(dateWheelLimits(new Date(2024, 1, 1), span)).toMatchObject({ month: [1, 12], day: [1, 29] });
});
