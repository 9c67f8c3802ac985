import { isDeepEqual } from './isDeepEqual';

const night = () => ({ day: 7, stages: [{ start: 1 }, { start: 2, end: undefined }] });
const noon = new Date(0);

it.each([
  [night(), night(), true],
  [night(), { ...night(), day: 8 }, false],
  [night(), { ...night(), stages: [{ start: 1 }] }, false],
  [[1, 2], [2, 1], false],
  [{ end: undefined }, { start: undefined }, false],
  [[], {}, false],
  [null, {}, false],
  [Number.NaN, Number.NaN, true],
  [noon, noon, true],
  [noon, new Date(1), false],
  [new Map([[1, 2]]), new Map(), false],
])('tells whether %j and %j say the same: %s', (one, other, isTrue) => {
  expect(isDeepEqual(one, other)).toBe(isTrue);
});
