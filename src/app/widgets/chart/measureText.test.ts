/*
 * Checks the estimated widths: for "10月" at 10px, 10 × (1 + 0.6 × 2) = 22. Without a font, the
 * size is 12.
 */
import { measureText } from './measureText';

it.each([
  ['Mon', '10px Roboto', 18],
  ['10月', 'bold 10px Roboto', 22],
  ['カロリー', '10px Roboto', 40],
  ['ที่นี่', '10px Roboto', 12],
  ['שבת', undefined, 21.6],
  ["ד'\u200f", undefined, 14.4],
  ['ﺎ\u200cﻟ', '10px Roboto', 12],
  ['किलोकैलोरी', '10px Roboto', 42],
])('counts Asian characters as squares and zero-width characters as nothing: %s', (text, font, width) => {
  expect(measureText(text, font).width).toBeCloseTo(width);
});
