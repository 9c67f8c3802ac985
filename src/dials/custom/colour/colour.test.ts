/*
 * Checks the conversion to text, the list of recent colours and the slider arithmetic as plain
 * functions, without drawing anything.
 */
import { colourText, NO_COLOUR, NO_RECENT_COLOURS, withColour } from './hsv';
import { partAfter, pointAtTouch } from './slide';

it.each([
  [0, 1, 1, '#ff0000'],
  [120, 1, 1, '#00ff00'],
  [360, 1, 1, '#ff0000'],
  [200, 0, 1, '#ffffff'],
  [200, 1, 0, '#000000'],
  [210, 0.5, 0.5, '#406080'],
])('writes hue %i, saturation %f and value %f as %s', (hue, saturation, value, text) => {
  expect(colourText({ hue, saturation, value })).toBe(text);
});

it('keeps the five colours added last, the newest first', () => {
  // Six colours for five slots, so 'a' drops out. `reduce` also passes an index and the array,
  // which `withColour` ignores.
  const added = ['a', 'b', 'c', 'd', 'e', 'f'].reduce(withColour, NO_RECENT_COLOURS);
  expect(added).toEqual(['f', 'e', 'd', 'c', 'b']);
  expect(withColour(NO_RECENT_COLOURS, 'a').slice(1)).toEqual(Array(4).fill(NO_COLOUR));
});

it('brings the thumb to a touch beside it, drags it from where it is, and stops at the ends', () => {
  const bar = { length: 360, thumb: 24 };
  const field = { x: bar, y: { length: 180, thumb: 24 } };
  // Each row holds a touch and then the expected point. -5 and 400 lie outside the bar and end at
  // 0 and 1.
  const touches = [
    [-5, 90, 0, 0.5],
    [400, 0, 1, 0],
    [170, 85, 0.5, 0.5],
    [170, 18, 170 / 360, 0.1],
  ] as const;
  for (const [x, y, ...point] of touches)
    expect(Object.values(pointAtTouch(field, { x: 0.5, y: 0.5 }, { x, y }))).toEqual(point);
  // 90 of 360 points add 0.25. The long drags would reach 2.75 and -2.25 without the limits.
  expect([90, 900, -900].map((distance) => partAfter(bar, 0.25, distance))).toEqual([0.5, 1, 0]);
});
