/*
 * Draws round colour swatches, tiles with a plus and a dotted placeholder, each as a complete SVG.
 * The swatches are the same in both themes, while the tiles and the placeholder take their colours
 * from `getColor`. Both tiles share `drawPlus` and differ in width and centre.
 */
import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawing, Drawings } from '../getDrawing';
import {
  createTag,
  drawCircle,
  drawLine,
  drawRect,
  drawRing,
  getPointOnCircle,
  range,
} from '../svgParts/shapes';

/** Pictures for the screen where users create a custom watch face. */

const SWATCH_SIZE = 33;
/**
 * Each colour fills 60 degrees in `drawPaletteSwatch`, so six of them close the circle. Another
 * count needs another angle there.
 */
const PALETTE_COLORS = ['#FB471F', '#FFC700', '#5BC236', '#1FB8C4', '#2F6BFF', '#A03CE0'];

/**
 * Returns a `Drawing` that ignores the theme it is called with.
 */
const createSwatch =
  (color: string): Drawing =>
  () =>
    createSvg(SWATCH_SIZE, SWATCH_SIZE, drawCircle(SWATCH_SIZE / 2, SWATCH_SIZE / 2, SWATCH_SIZE / 2, color));

/** Draws the button that opens the colour picker. */
function drawPaletteSwatch(): string {
  const center = { x: SWATCH_SIZE / 2, y: SWATCH_SIZE / 2 };
  const slices = PALETTE_COLORS.map((color, index) => {
    // Each slice is half a degree wider on both sides, such as 59.5 to 120.5 for index 1, so that
    // no thin gaps show between neighbours.
    const [from, to] = [
      getPointOnCircle(center, SWATCH_SIZE / 2, index * 60 - 0.5),
      getPointOnCircle(center, SWATCH_SIZE / 2, index * 60 + 60.5),
    ];
    // The centre's coordinates also serve as the arc's radii, because both are 16.5. The large-arc
    // flag can be 0, since a slice spans only 61 degrees.
    const path = `M${center.x} ${center.y}L${from.x} ${from.y}A${center.x} ${center.y} 0 0 1 ${to.x} ${to.y}Z`;
    return createTag('path', { d: path, fill: color });
  });
  return createSvg(
    SWATCH_SIZE,
    SWATCH_SIZE,
    slices.join('') + drawCircle(center.x, center.y, 5.5, '#FFFFFF'),
  );
}

function drawAddTile(theme: Theme): string {
  return createSvg(85, 104, drawRect(0, 0, 85, 104, 0, getColor(theme, 'row')) + drawPlus(42.5, 52, theme));
}

function drawRoundAddTile(theme: Theme): string {
  return createSvg(104, 104, drawRect(0, 0, 104, 104, 0, getColor(theme, 'row')) + drawPlus(52, 52, theme));
}

/** Draws a placeholder for a colour that the user hasn't selected yet. */
function drawDottedRing(theme: Theme): string {
  // 20 dots at steps of 18 degrees close the circle. They reach 17.5 + 1.3 = 18.8 from the centre,
  // within the half width of 20.
  const dots = range(20).map((index) => {
    const { x, y } = getPointOnCircle({ x: 20, y: 20 }, 17.5, index * 18);
    return drawCircle(x, y, 1.3, getColor(theme, 'muted'));
  });
  return createSvg(40, 40, dots.join(''));
}

function drawPlus(x: number, y: number, theme: Theme): string {
  const color = getColor(theme, 'foreground');
  // Counted from the centre, so each line is 16 long and stays inside the ring of radius 20.
  const armLength = 8;
  return (
    drawRing(x, y, 20, 1.6, getColor(theme, 'muted')) +
    drawLine({ x: x - armLength, y }, { x: x + armLength, y }, 2.6, color) +
    drawLine({ x, y: y - armLength }, { x, y: y + armLength }, 2.6, color)
  );
}

export default {
  swatchPalette: drawPaletteSwatch,
  swatchGray: createSwatch('#2C2F34'),
  swatchWhite: createSwatch('#FFFFFF'),
  swatchBlack: createSwatch('#000000'),
  swatchOrange: createSwatch('#FB471F'),
  swatchBlue: createSwatch('#182E5D'),
  swatchRed: createSwatch('#D71921'),
  addTile: drawAddTile,
  roundAddTile: drawRoundAddTile,
  dottedRing: drawDottedRing,
} satisfies Drawings;
