import type { TextStyle } from 'react-native';

/** The widest digit of the app's families, as a share of the type's size. */
const DIGIT = 0.66;
const POINT = 0.35;

/** A size at which a number fits into the room, and not more than the usual one. */
export function fittingSize(value: string | number, size: number, room: number): number {
  const width = [...String(value)].reduce((sum, sign) => sum + (/[.,:]/.test(sign) ? POINT : DIGIT), 0);
  return Math.min(size, room / width);
}

/** Dotted digits end with an empty column, by which they would stand left of the middle. */
export const inTheMiddle = ({ fontSize = 0 }: TextStyle): TextStyle => ({ paddingLeft: 0.2 * fontSize });
