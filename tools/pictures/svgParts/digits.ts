import { drawCircle, drawPath, roundToThousandths } from './shapes';

/** SVG paths of the digits, 60 units wide and 100 high. They are drawn as lines with round ends. */
const DIGIT_PATHS: Record<string, string> = {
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

export interface DigitStyle {
  /** Top left corner of the text. The lines of the digits don't extend beyond it. */
  x: number;
  y: number;
  /** Size of one digit, including the thickness of its lines. */
  width: number;
  height: number;
  strokeWidth: number;
  gap: number;
  color: string;
}

/** Draws a number or a time such as "10:09". All digits have the same width. */
export function drawDigits(text: string, style: DigitStyle): string {
  const { width, height, strokeWidth, gap, color } = style;
  const top = style.y + strokeWidth / 2;
  let left = style.x + strokeWidth / 2;
  let svg = '';
  for (const character of text) {
    if (character === ':') {
      const drawDot = (relativeY: number) =>
        drawCircle(left, style.y + height * relativeY, strokeWidth * 0.55, color);
      svg += drawDot(0.32) + drawDot(0.68);
      left += strokeWidth + gap;
      continue;
    }
    svg += drawPath(
      transformPath(
        DIGIT_PATHS[character] ?? '',
        left,
        top,
        (width - strokeWidth) / 60,
        (height - strokeWidth) / 100,
      ),
      strokeWidth,
      color,
    );
    left += width + gap;
  }
  return svg;
}

export function getDigitsWidth(
  text: string,
  { width, strokeWidth, gap }: Pick<DigitStyle, 'width' | 'strokeWidth' | 'gap'>,
): number {
  return [...text].reduce((sum, character) => sum + (character === ':' ? strokeWidth : width) + gap, -gap);
}

function transformPath(path: string, left: number, top: number, scaleX: number, scaleY: number): string {
  const toX = (value: number | undefined) => roundToThousandths(left + (value ?? 0) * scaleX);
  const toY = (value: number | undefined) => roundToThousandths(top + (value ?? 0) * scaleY);
  return path.replace(/([MLHVAZ])([^MLHVAZ]*)/g, (_, command: string, values: string) => {
    const numbers = values.trim().split(/ +/).map(Number);
    if (command === 'H') return `H${toX(numbers[0])}`;
    if (command === 'V') return `V${toY(numbers[0])}`;
    if (command === 'A') {
      const [radiusX = 0, radiusY = 0, , largeArcFlag, sweepFlag, x, y] = numbers;
      const radii = `${roundToThousandths(radiusX * scaleX)} ${roundToThousandths(radiusY * scaleY)}`;
      return `A${radii} 0 ${largeArcFlag} ${sweepFlag} ${toX(x)} ${toY(y)}`;
    }
    return command === 'Z' ? 'Z' : `${command}${toX(numbers[0])} ${toY(numbers[1])}`;
  });
}
