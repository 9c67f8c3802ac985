import type { TextStyle } from 'react-native';
import type { ThemeTextStyle } from './themeTextStyles';

/** Widths of a digit and of a punctuation mark in the dot-matrix font, relative to the font size. */
const DIGIT_WIDTH_EM = 0.7;
const PUNCTUATION_WIDTH_EM = 0.3;

/** Returns the width of a number relative to the font size. */
const getWidthEm = (value: string | number): number =>
  [...String(value)].reduce(
    (sum, character) => sum + (/[.,:]/.test(character) ? PUNCTUATION_WIDTH_EM : DIGIT_WIDTH_EM),
    0,
  );

/** Returns the approximate width of a number in this style. */
export const getNumberWidth = (
  value: string | number,
  { fontSize, letterSpacing = 0 }: ThemeTextStyle,
): number => fontSize * getWidthEm(value) + letterSpacing * String(value).length;

/** Returns the largest font size at which a number fits into the width, but not more than the style's own size. */
export const getNumberFontSize = (
  value: string | number,
  { fontSize, letterSpacing = 0 }: ThemeTextStyle,
  maxWidth: number,
): number => Math.min(fontSize, (maxWidth - letterSpacing * String(value).length) / getWidthEm(value));

/**
 * Returns a style that moves dot-matrix digits into the middle. They end with an empty column, so they would appear too
 * far left.
 */
export const centerDigits = ({ fontSize = 0 }: TextStyle): TextStyle => ({
  transform: [{ translateX: 0.1 * fontSize }],
});

/** Keeps labels and units at the left, next to their numbers, in Arabic and Hebrew, too. */
export const leftAligned: TextStyle = { textAlign: 'left' };
