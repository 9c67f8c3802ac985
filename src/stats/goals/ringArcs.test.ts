/*
 * Checks the geometry of the goal rings: the length of an arc, the radius of each ring and the SVG
 * path.
 */
import { getArcPath, getReachedDegrees, getRingRadius } from './ringArcs';

it('draws at most a full ring, and nothing if the share is missing or invalid', () => {
  // NaN fails the comparison with 0 and gives no arc, while infinity is capped at 1 and gives 270
  // degrees.
  const shares = [undefined, 0, -1, Number.NaN, 0.5, 1, 1.7, Number.POSITIVE_INFINITY];
  expect(shares.map(getReachedDegrees)).toEqual([0, 0, 0, 0, 135, 270, 270, 270]);
  const sizes = { size: 150, circleWidth: 15, clearance: 3 };
  // The radii are 75 - 15 = 60, 75 - 30 - 3 = 42 and 75 - 45 - 6 = 24.
  expect([0, 1, 2].map((ringIndex) => getRingRadius(sizes, ringIndex))).toEqual([60, 42, 24]);
  // The end of the arc may differ from 75 by a rounding error of the cosine, so the pattern
  // accepts decimals that start with zeros.
  expect(getArcPath(75, 60, 270)).toMatch(/^M 75 15 A 60 60 0 1 1 15 75(\.0*\d*)?$/);
});
