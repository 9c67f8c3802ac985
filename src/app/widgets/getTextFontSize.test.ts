import { getTextFontSize, getWordFontSize } from './getTextFontSize';

it.each([
  ['Kcal', 68, 12],
  ['キロカロリー', 68, 10],
  ['月曜日', 36.5, 11],
])('shows "%s" in a width of %d with the font size %d', (text, maxWidth, expectedSize) =>
  expect(getTextFontSize(text, { fontSize: 12, letterSpacing: 0.5 }, maxWidth)).toBe(expectedSize),
);

it.each([
  ['Stand up paddle', 12],
  ['Parachuting', 9],
  ['Krafttraining', 12],
  ['クロスカントリースキー', 12],
])('breaks "%s" only between words or at a hyphen, with the font size %d', (text, expectedSize) =>
  expect(getWordFontSize(text, { fontSize: 12 }, 60)).toBe(expectedSize),
);
