import type { TextStyle } from 'react-native';
import type { ThemeText } from './textSlots';

/** How wide the dotted family draws a digit, and a sign between digits, as shares of the type's size. */
const DIGIT = 0.7;
const SIGN = 0.3;

/** A size at which a number in this style fits into the room, and not more than the style's own. */
export function fittingSize(
  value: string | number,
  { fontSize, letterSpacing = 0 }: ThemeText,
  room: number,
): number {
  const signs = [...String(value)];
  const width = signs.reduce((sum, sign) => sum + (/[.,:]/.test(sign) ? SIGN : DIGIT), 0);
  return Math.min(fontSize, (room - signs.length * letterSpacing) / width);
}

/** Dotted digits end with an empty column, by which they would stand left of the middle. The shift takes no room. */
export const inTheMiddle = ({ fontSize = 0 }: TextStyle): TextStyle => ({
  transform: [{ translateX: 0.1 * fontSize }],
});

/** For the names and units of figures: digits begin at the left, Arabic and Hebrew words by themselves at the right. */
export const withFigures: TextStyle = { textAlign: 'left' };
