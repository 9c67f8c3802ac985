/*
 * Checks that the place a row reaches, the shifts of the others and the final order agree for rows
 * of unequal height.
 */
import { moved, placeReached, shiftOf } from './places';

const heights = [60, 60, 100, 60];

it.each([
  [0, 29, 0],
  [0, 30, 1],
  [0, 109, 1],
  [0, 110, 2],
  [0, 5000, 3],
  [3, -49, 3],
  [3, -50, 2],
  [3, -5000, 0],
])('a row dragged from %i by %i reaches place %i', (from, distance, place) => {
  expect(placeReached(heights, from, distance)).toBe(place);
});

// For 3 to 0, the last row shifts by -220 and the others by 60. For 1 to 1, no row shifts.
it.each([
  [0, 2],
  [3, 0],
  [1, 1],
])('rows make way so that all of them stand where the new order puts them: %i to %i', (from, to) => {
  const tops = (rows: readonly number[]) =>
    rows.map((_, index) => rows.slice(0, index).reduce((a, b) => a + b, 0));
  const rows = heights.map((height, index) => ({ height, index }));
  const order = moved(rows, from, to);
  const wanted = tops(order.map(({ height }) => height));
  const shifted = order.map(({ index }) => (tops(heights)[index] ?? 0) + shiftOf(heights, index, from, to));
  expect(shifted).toEqual(wanted);
});
