/*
 * Draws small screens with a long and a short bar standing for the text, once in muted colours and
 * once in the accent colour. At load, createDiagrams expands each table entry into two functions
 * that remember their screen and position. Nothing is painted until one of them is called with a
 * theme; then drawDiagram asks getTextStart for one coordinate per axis and puts the bars on the
 * outline.
 */
import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawing, Drawings } from '../getDrawing';
import { drawCircle, drawRect } from '../svgParts/shapes';

/** Small diagrams of the positions that the user can select for the text on a custom watch face. */

type HorizontalPosition = 'left' | 'middle' | 'right';
type VerticalPosition = 'top' | 'middle' | 'bottom';

interface ScreenShape {
  width: number;
  height: number;
  /** Distance between the text and the edge of the screen. */
  inset: { x: number; y: number };
  drawOutline(lineColor: string, background: string): string;
}

const TEXT_SIZE = { width: 12, height: 9.5 };

const RECTANGULAR_SCREEN: ScreenShape = {
  width: 36,
  height: 40,
  inset: { x: 7.5, y: 7 },
  drawOutline: (lineColor, background) =>
    drawRect(3, 1.5, 30, 37, 8.5, background, { stroke: lineColor, 'stroke-width': 1.8 }),
};
const ROUND_SCREEN: ScreenShape = {
  width: 42,
  height: 40,
  inset: { x: 7, y: 7.5 },
  drawOutline: (lineColor, background) =>
    drawCircle(21, 20, 18.6, background, { stroke: lineColor, 'stroke-width': 1.8 }),
};

const RECTANGULAR_POSITIONS: Record<string, [HorizontalPosition, VerticalPosition]> = {
  recommend: ['left', 'top'],
  leftCenter: ['left', 'middle'],
  leftBottom: ['left', 'bottom'],
  centerTop: ['middle', 'top'],
  center: ['middle', 'middle'],
  centerBottom: ['middle', 'bottom'],
  rightTop: ['right', 'top'],
  rightCenter: ['right', 'middle'],
  rightBottom: ['right', 'bottom'],
};
/**
 * The keys become drawing names and are spread into one object with the rectangular ones, so they
 * need their prefix: a second "center" would replace the first.
 */
const ROUND_POSITIONS: Record<string, [HorizontalPosition, VerticalPosition]> = {
  roundLeftCenter: ['left', 'middle'],
  roundCenterTop: ['middle', 'top'],
  roundCenter: ['middle', 'middle'],
  roundCenterBottom: ['middle', 'bottom'],
  roundRightCenter: ['right', 'middle'],
};

export default {
  ...createDiagrams(RECTANGULAR_SCREEN, RECTANGULAR_POSITIONS),
  ...createDiagrams(ROUND_SCREEN, ROUND_POSITIONS),
} satisfies Drawings;

function createDiagrams(
  screen: ScreenShape,
  positions: Record<string, [HorizontalPosition, VerticalPosition]>,
): Drawings {
  // Each entry yields two pairs, for example "leftCenter" and "leftCenterHighlight", which differ
  // only in the isSelected flag.
  return Object.fromEntries(
    Object.entries(positions).flatMap(([name, [horizontal, vertical]]): [string, Drawing][] => [
      [name, (theme) => drawDiagram(screen, horizontal, vertical, theme, false)],
      [`${name}Highlight`, (theme) => drawDiagram(screen, horizontal, vertical, theme, true)],
    ]),
  );
}

function drawDiagram(
  screen: ScreenShape,
  horizontal: HorizontalPosition,
  vertical: VerticalPosition,
  theme: Theme,
  isSelected: boolean,
): string {
  const lineColor = getColor(theme, isSelected ? 'accent' : 'muted');
  const x = getTextStart(screen.width, TEXT_SIZE.width, screen.inset.x, horizontal);
  const y = getTextStart(screen.height, TEXT_SIZE.height, screen.inset.y, vertical);
  const textColor = getColor(theme, isSelected ? 'accent' : 'secondary');
  // Both bars share the left edge x, also at the right position, where only the long bar reaches
  // the inset. The short one is 12 * 0.7 = 8.4 wide.
  const lines =
    drawRect(x, y, TEXT_SIZE.width, 5.5, 1.8, textColor) +
    drawRect(x, y + 7, TEXT_SIZE.width * 0.7, 2.5, 1.25, textColor);
  // The outline is filled with the background colour, so it has to come before the bars or it
  // would hide them.
  return createSvg(
    screen.width,
    screen.height,
    screen.drawOutline(lineColor, getColor(theme, 'inverse')) + lines,
  );
}

/**
 * Works for either axis, as left and top both mean the start. Down the round screen, with a size
 * of 40, a text of 9.5 and an inset of 7.5, top gives 7.5, middle 15.25 and bottom 23.
 */
function getTextStart(
  screenSize: number,
  textSize: number,
  inset: number,
  position: HorizontalPosition | VerticalPosition,
): number {
  if (position === 'middle') return (screenSize - textSize) / 2;
  return position === 'left' || position === 'top' ? inset : screenSize - textSize - inset;
}
