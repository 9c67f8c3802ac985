import { columnsOf, litDots, ROWS } from '../brushes/dotMatrix';
import { at, box, disc, range, tag } from '../brushes/shapes';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

const NAME = 'QIV';
const LIT = 0.41;
const UNLIT = 0.17;
const TAIL_ANGLE = 135;

/** Stands on the accent colour while the app starts. */
function splashLogo(): string {
  return svgPage(225, 150, nameOnDisplay(225, 150, { columns: 19, rows: 9 }, '#FFFFFF', '#FFFFFF'));
}

function aboutLogo(theme: Theme): string {
  const display = { columns: 23, rows: 7 };
  return svgPage(129, 39, nameOnDisplay(129, 39, display, colourIn(theme, 'ink'), colourIn(theme, 'faint')));
}

function headerLogo(theme: Theme): string {
  return svgPage(24, 24, initial(24, 22, colourIn(theme, 'ink'), colourIn(theme, 'accent')));
}

function appIcon(): string {
  return svgPage(1024, 1024, box(0, 0, 1024, 1024, 0, '#FB471F') + initial(1024, 620, '#FFFFFF', '#1B1B1D'));
}

/** The layer that Android cuts to its own shapes: the sign keeps to the safe middle. */
function appIconForeground(): string {
  return svgPage(1024, 1024, initial(1024, 480, '#FFFFFF', '#1B1B1D'));
}

function favicon(): string {
  return svgPage(48, 48, box(0, 0, 48, 48, 11, '#FB471F') + initial(48, 36, '#FFFFFF', '#1B1B1D'));
}

/** A dot display that shows the name; its unlit dots fade towards both ends. */
function nameOnDisplay(
  width: number,
  height: number,
  grid: { columns: number; rows: number },
  lit: string,
  unlit: string,
) {
  const { columns, rows } = grid;
  const pitch = Math.min((width - 8) / columns, height / rows);
  const left = Math.floor((columns - columnsOf(NAME)) / 2);
  const top = Math.floor((rows - ROWS) / 2);
  const on = new Set(litDots(NAME).map(({ column, row }) => (top + row) * columns + left + column));
  const middle = (columns - 1) / 2;
  const dots = range(rows * columns).map((index) => {
    const column = index % columns;
    const x = (column + 0.5) * pitch;
    const y = (Math.floor(index / columns) + 0.5) * pitch;
    if (on.has(index)) return disc(x, y, pitch * LIT, lit);
    const fading = 1 - (Math.abs(column - middle) / (middle + 1)) ** 2;
    return disc(x, y, pitch * UNLIT, unlit, { opacity: fading * 0.55 });
  });
  const start = `translate(${(width - columns * pitch) / 2} ${(height - rows * pitch) / 2})`;
  return tag('g', { transform: start }, dots.join(''));
}

/** The "Q" as a watch dial: twelve dots for the hours, and a hand that runs out as its tail. */
function initial(page: number, size: number, letter: string, tail: string): string {
  const radius = size * 0.42;
  const centre = { x: page / 2, y: page / 2 };
  const dot = (reach: number, angle: number, colour: string) => {
    const { x, y } = at(centre, radius * reach, angle);
    return disc(x, y, radius * 0.17, colour);
  };
  const hours = range(12).map((hour) => 15 + hour * 30);
  const face = hours.filter((angle) => angle !== TAIL_ANGLE).map((angle) => dot(1, angle, letter));
  return face.join('') + [0.62, 1, 1.38].map((reach) => dot(reach, TAIL_ANGLE, tail)).join('');
}

export default {
  splashLogo,
  aboutLogo,
  headerLogo,
  appIcon,
  appIconForeground,
  favicon,
} satisfies Drawings;
