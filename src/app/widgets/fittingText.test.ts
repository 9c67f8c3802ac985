/*
 * Pins the size for Latin and Japanese texts; 12 is the style's own.
 */
import { fittingText } from './fittingText';

it.each([
  ['Kcal', 68, 12],
  ['キロカロリー', 68, 10],
  ['月曜日', 36.5, 11],
])('draws "%s" in a room of %d at %d', (text, room, size) =>
  expect(fittingText(text, { fontSize: 12, letterSpacing: 0.5 }, room)).toBe(size),
);
