/*
 * Checks that text shrinks to whole font sizes and never grows beyond the style's 12.
 */
import { getTextFontSize, getWordFontSize } from './getTextFontSize';

it.each([
  ['Kcal', 68, 12],
  ['キロカロリー', 68, 10],
  ['月曜日', 36.5, 11],
])('shows "%s" in a width of %d with the font size %d', (text, maxWidth, expectedSize) =>
  expect(getTextFontSize(text, { fontSize: 12, letterSpacing: 0.5 }, maxWidth)).toBe(expectedSize),
);

// The longest unbreakable piece decides: キャッシュ can split only before シ, so キャッ has to fit into 24.
it.each([
  ['Stand up paddle', 60, 12],
  ['Parachuting', 60, 9],
  ['Krafttraining', 60, 12],
  ['Outdoor-Radfahren', 60, 11],
  ['クロスカントリースキー', 24, 12],
  ['キャッシュ', 24, 8],
])(
  'breaks "%s" in a width of %d only where a line can end, with the font size %d',
  (text, maxWidth, expectedSize) =>
    expect(getWordFontSize(text, { fontSize: 12 }, maxWidth)).toBe(expectedSize),
);
