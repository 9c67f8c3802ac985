/*
 * Checks levels and scale positions at the limits, within levels and beyond the end of the scale,
 * then the levels' English names.
 */
import { Strings } from '../../i18n/lookup';
import { getLoadLevelIndex, getScalePosition, trainingLoadLevels } from './trainingLoadLevels';

it.each([
  [0, 0, 0],
  [75, 0, 0.125],
  [149, 0, 0.248],
  [150, 1, 0.25],
  [300, 2, 0.5],
  [550, 2, 0.625],
  [800, 3, 0.75],
  [1200, 3, 1],
  [5000, 3, 1],
])('rates a training load of %i as level %i, at position %d of the scale', (load, level, position) => {
  expect(getLoadLevelIndex(load)).toBe(level);
  // Three digits suffice for rounded positions: 149 gives 149 / 150 / 4 = 0.2483.
  expect(getScalePosition(load)).toBeCloseTo(position, 3);
});

it('describes each level', () => {
  expect(trainingLoadLevels.map(({ longNameKey }) => Strings(longNameKey))).toEqual([
    'Low intensity',
    'Medium intensity',
    'Moderate to high intensity',
    'High intensity',
  ]);
});
