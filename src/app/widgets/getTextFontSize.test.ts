import { getTextFontSize } from './getTextFontSize';

it.each([
  ['Kcal', 68, 12],
  ['キロカロリー', 68, 10],
  ['月曜日', 36.5, 11],
])('shows "%s" in a width of %d with the font size %d', (text, maxWidth, expectedSize) =>
  expect(getTextFontSize(text, { fontSize: 12, letterSpacing: 0.5 }, maxWidth)).toBe(expectedSize),
);
