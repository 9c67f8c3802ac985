/*
 * Draws numbers and times as SVG strokes instead of text, so no font is needed. Each digit is a
 * path on a common 60 by 100 field, which is scaled to the wanted size and then stroked. Scaling
 * the path rather than the finished shape keeps the stroke equally thick in both directions.
 * digitsWidth follows the same spacing, so that a caller can centre a text before drawing it.
 */
import { disc, round, stroke } from './shapes';

/** Centre lines of round-ended digits, on a field 60 wide and 100 high. */
const DIGITS: Record<string, string> = {
  0: 'M30 0A30 30 0 0 1 60 30V70A30 30 0 0 1 0 70V30A30 30 0 0 1 30 0Z',
  1: 'M14 20L36 0V100',
  2: 'M0 30A30 30 0 1 1 50.7 51.7L0 100H60',
  3: 'M4 0H56L28 39A30.5 30.5 0 1 1 1 78',
  4: 'M44 100V0L0 72H60',
  5: 'M54 0H9L5 45A31 31 0 1 1 1 80',
  6: 'M44 0L5.8 52.3M60 70A30 30 0 1 1 0 70A30 30 0 1 1 60 70Z',
  7: 'M0 0H58L20 100',
  8: 'M30 0A25 24 0 1 1 30 48A25 24 0 1 1 30 0ZM30 48A30 26 0 1 1 30 100A30 26 0 1 1 30 48Z',
  9: 'M16 100L54.2 47.7M60 30A30 30 0 1 1 0 30A30 30 0 1 1 60 30Z',
};

export interface DigitLook {
  /** Top left corner of the ink, the strokes' width included. */
  x: number;
  y: number;
  /** Size of one digit, the strokes' width included. */
  width: number;
  height: number;
  /**
   * Stroke width, which has to be smaller than width and height, because the centre lines are
   * scaled to what remains.
   */
  weight: number;
  gap: number;
  colour: string;
}

/** Numbers and times such as "10:09", in digits of one width. */
export function digits(text: string, look: DigitLook): string {
  const { width, height, weight, gap, colour } = look;
  // The centre line runs half a stroke inside the ink's edge.
  const top = look.y + weight / 2;
  let left = look.x + weight / 2;
  let drawn = '';
  for (const sign of text) {
    if (sign === ':') {
      const dot = (part: number) => disc(left, look.y + height * part, weight * 0.55, colour);
      drawn += dot(0.32) + dot(0.68);
      // A colon takes up one stroke width instead of a digit's width.
      left += weight + gap;
      continue;
    }
    drawn += stroke(
      placed(DIGITS[sign] ?? '', left, top, (width - weight) / 60, (height - weight) / 100),
      weight,
      colour,
    );
    left += width + gap;
  }
  return drawn;
}

export function digitsWidth(
  text: string,
  { width, weight, gap }: Pick<DigitLook, 'width' | 'weight' | 'gap'>,
): number {
  // Starting at -gap removes the gap after the last sign. With width 10, weight 2 and gap 3,
  // "10:09" gives 4 * 10 + 2 + 4 * 3 = 54.
  return [...text].reduce((sum, sign) => sum + (sign === ':' ? weight : width) + gap, -gap);
}

function placed(path: string, left: number, top: number, wide: number, high: number): string {
  const x = (value: number | undefined) => round(left + (value ?? 0) * wide);
  const y = (value: number | undefined) => round(top + (value ?? 0) * high);
  // Handles absolute commands with one set of values each, separated by spaces. At left 2, top 2
  // and both scales 0.5, M14 20L36 0V100 becomes M9 12L20 2V52.
  return path.replace(/([MLHVAZ])([^MLHVAZ]*)/g, (_, command: string, values: string) => {
    const n = values.trim().split(/ +/).map(Number);
    if (command === 'H') return `H${x(n[0])}`;
    if (command === 'V') return `V${y(n[0])}`;
    if (command === 'A') {
      // Radii are scaled but not moved, and the two flags are copied, since scaling by positive
      // factors doesn't change an arc's direction.
      return `A${round((n[0] ?? 0) * wide)} ${round((n[1] ?? 0) * high)} 0 ${n[3]} ${n[4]} ${x(n[5])} ${y(n[6])}`;
    }
    return command === 'Z' ? 'Z' : `${command}${x(n[0])} ${y(n[1])}`;
  });
}
