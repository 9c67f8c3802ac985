import { at, box, disc, line, range, ring, tag } from '../brushes/shapes';
import type { Drawing, Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

/** Colours and pictures to choose for the custom face. */

const SWATCH = 33;
const HUES = ['#FB471F', '#FFC700', '#5BC236', '#1FB8C4', '#2F6BFF', '#A03CE0'];

const swatch =
  (colour: string): Drawing =>
  () =>
    svgPage(SWATCH, SWATCH, disc(SWATCH / 2, SWATCH / 2, SWATCH / 2, colour));

/** Leads to the free choice of a colour. */
function swatchPalette(): string {
  const middle = { x: SWATCH / 2, y: SWATCH / 2 };
  const slices = HUES.map((hue, index) => {
    const [from, to] = [at(middle, SWATCH / 2, index * 60 - 0.5), at(middle, SWATCH / 2, index * 60 + 60.5)];
    const d = `M${middle.x} ${middle.y}L${from.x} ${from.y}A${middle.x} ${middle.y} 0 0 1 ${to.x} ${to.y}Z`;
    return tag('path', { d, fill: hue });
  });
  return svgPage(SWATCH, SWATCH, slices.join('') + disc(middle.x, middle.y, 5.5, '#FFFFFF'));
}

function addTile(theme: Theme): string {
  return svgPage(85, 104, box(0, 0, 85, 104, 0, colourIn(theme, 'row')) + plus(42.5, 52, theme));
}

function roundAddTile(theme: Theme): string {
  return svgPage(104, 104, box(0, 0, 104, 104, 0, colourIn(theme, 'row')) + plus(52, 52, theme));
}

/** A place for a colour that nobody has chosen yet. */
function dottedRing(theme: Theme): string {
  const dots = range(20).map((index) => {
    const { x, y } = at({ x: 20, y: 20 }, 17.5, index * 18);
    return disc(x, y, 1.3, colourIn(theme, 'faint'));
  });
  return svgPage(40, 40, dots.join(''));
}

function plus(x: number, y: number, theme: Theme): string {
  const colour = colourIn(theme, 'ink');
  const arm = 8;
  return (
    ring(x, y, 20, 1.6, colourIn(theme, 'faint')) +
    line({ x: x - arm, y }, { x: x + arm, y }, 2.6, colour) +
    line({ x, y: y - arm }, { x, y: y + arm }, 2.6, colour)
  );
}

export default {
  swatchPalette,
  swatchGray: swatch('#2C2F34'),
  swatchWhite: swatch('#FFFFFF'),
  swatchBlack: swatch('#000000'),
  swatchOrange: swatch('#FB471F'),
  swatchBlue: swatch('#182E5D'),
  swatchRed: swatch('#D71921'),
  addTile,
  roundAddTile,
  dottedRing,
} satisfies Drawings;
