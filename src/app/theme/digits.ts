import type { TextStyle } from 'react-native';
import type { ThemeTextStyle } from './themeTextStyles';

/** How wide the dotted family draws a digit, and a sign between digits, as shares of the type's size. */
const DIGIT_WIDTH = 0.7;
const PUNCTUATION_WIDTH = 0.3;

/** As a share of the type's size. */
const getRelativeWidth = (value: string | number): number =>
  [...String(value)].reduce(
    (sum, character) => sum + (/[.,:]/.test(character) ? PUNCTUATION_WIDTH : DIGIT_WIDTH),
    0,
  );

/** About as wide as a number is drawn in this style. */
export const getNumberWidth = (
  value: string | number,
  { fontSize, letterSpacing = 0 }: ThemeTextStyle,
): number => fontSize * getRelativeWidth(value) + letterSpacing * String(value).length;

/** A size at which a number in this style fits into the room, and not more than the style's own. */
export const getNumberFontSize = (
  value: string | number,
  { fontSize, letterSpacing = 0 }: ThemeTextStyle,
  maxWidth: number,
): number => Math.min(fontSize, (maxWidth - letterSpacing * String(value).length) / getRelativeWidth(value));

/** Dotted digits end with an empty column, by which they would stand left of the middle. The shift takes no room. */
export const centerDigits = ({ fontSize = 0 }: TextStyle): TextStyle => ({
  transform: [{ translateX: 0.1 * fontSize }],
});

/** For the names and units of figures: digits begin at the left, Arabic and Hebrew words by themselves at the right. */
export const leftAligned: TextStyle = { textAlign: 'left' };
