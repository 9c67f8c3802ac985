/*
 * Checks the position arithmetic with rows of unequal height, so that mixing up the dragged row's
 * height with its neighbours' gives wrong results.
 */
import { getRowShift, getTargetIndex, moveItem } from './dragPositions';

const heights = [60, 60, 100, 60];

// The limits are half of the next row: from 0, a distance of 110 passes the 60 and leaves 50, just
// half of the 100.
it.each([
  [0, 29, 0],
  [0, 30, 1],
  [0, 109, 1],
  [0, 110, 2],
  [0, 5000, 3],
  [3, -49, 3],
  [3, -50, 2],
  [3, -5000, 0],
])('a row dragged from position %i by a distance of %i reaches position %i', (from, distance, index) => {
  expect(getTargetIndex(heights, from, distance)).toBe(index);
});

// For 0 to 2, the dragged row shifts by 160 and rows 1 and 2 by -60.
it.each([
  [0, 2],
  [3, 0],
  [1, 1],
])('all rows move to where the new order puts them (row dragged from %i to %i)', (from, to) => {
  const getTopPositions = (rows: readonly number[]) =>
    rows.map((_, index) => rows.slice(0, index).reduce((a, b) => a + b, 0));
  const rows = heights.map((height, index) => ({ height, index }));
  const reorderedRows = moveItem(rows, from, to);
  const expectedTops = getTopPositions(reorderedRows.map(({ height }) => height));
  const actualTops = reorderedRows.map(
    ({ index }) => (getTopPositions(heights)[index] ?? 0) + getRowShift(heights, index, from, to),
  );
  expect(actualTops).toEqual(expectedTops);
});
