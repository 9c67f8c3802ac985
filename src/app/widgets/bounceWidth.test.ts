/*
 * Checks how widths are fitted: at 390, the remainder 90 is 90% of an item, so four columns of
 * 97.5 fit, but at 350 three columns remain.
 */
import { bounceWidth } from './bounceWidth';

test.each([
  { itemWidth: 100, total: 400, expectedWidth: 100 },
  { itemWidth: 100, total: 350, expectedWidth: 350 / 3 },
  { itemWidth: 100, total: 390, expectedWidth: 97.5 },
  { itemWidth: 340, total: 392, expectedWidth: 392 },
  { itemWidth: 500, total: 400, expectedWidth: 400 },
])(
  'adjusts columns $itemWidth wide to $expectedWidth in a total width of $total',
  ({ itemWidth, total, expectedWidth }) => {
    expect(bounceWidth(itemWidth, total)).toBeCloseTo(expectedWidth);
  },
);
