import { bounceWidth } from './bounceWidth';

test.each([
  { wanted: 100, total: 400, fits: 100 },
  { wanted: 100, total: 350, fits: 350 / 3 },
  { wanted: 100, total: 390, fits: 97.5 },
  { wanted: 340, total: 392, fits: 392 },
  { wanted: 500, total: 400, fits: 400 },
])('columns of $wanted in $total become $fits wide', ({ wanted, total, fits }) => {
  expect(bounceWidth(wanted, total)).toBeCloseTo(fits);
});
