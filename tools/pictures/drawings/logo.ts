import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import { countColumns, getLitDots, ROW_COUNT } from '../svgParts/dotMatrix';
import { createTag, drawCircle, drawRect, getPointOnCircle, range } from '../svgParts/shapes';

const BRAND_NAME = 'QIV';
const LIT_DOT_RADIUS = 0.41;
const UNLIT_DOT_RADIUS = 0.17;
const TAIL_ANGLE = 135;

/** Draws the logo of the splash screen, whose background has the accent colour. */
function drawSplashLogo(): string {
  return createSvg(225, 150, drawNameOnDisplay(225, 150, { columns: 19, rows: 9 }, '#FFFFFF', '#FFFFFF'));
}

function drawAboutLogo(theme: Theme): string {
  const grid = { columns: 23, rows: 7 };
  return createSvg(
    129,
    39,
    drawNameOnDisplay(129, 39, grid, getColor(theme, 'foreground'), getColor(theme, 'muted')),
  );
}

function drawHeaderLogo(theme: Theme): string {
  return createSvg(24, 24, drawInitial(24, 22, getColor(theme, 'foreground'), getColor(theme, 'accent')));
}

function drawAppIcon(): string {
  return createSvg(
    1024,
    1024,
    drawRect(0, 0, 1024, 1024, 0, '#FB471F') + drawInitial(1024, 620, '#FFFFFF', '#1B1B1D'),
  );
}

/**
 * Draws the foreground of Android's adaptive icon. The logo is small enough for all shapes that Android cuts the icon
 * to.
 */
function drawAppIconForeground(): string {
  return createSvg(1024, 1024, drawInitial(1024, 480, '#FFFFFF', '#1B1B1D'));
}

function drawFavicon(): string {
  return createSvg(48, 48, drawRect(0, 0, 48, 48, 11, '#FB471F') + drawInitial(48, 36, '#FFFFFF', '#1B1B1D'));
}

/** Draws the name on a dot display, whose unlit dots fade out to the left and to the right. */
function drawNameOnDisplay(
  width: number,
  height: number,
  grid: { columns: number; rows: number },
  litColor: string,
  unlitColor: string,
) {
  const { columns, rows } = grid;
  const dotDistance = Math.min((width - 8) / columns, height / rows);
  const leftColumn = Math.floor((columns - countColumns(BRAND_NAME)) / 2);
  const topRow = Math.floor((rows - ROW_COUNT) / 2);
  const litDots = getLitDots(BRAND_NAME);
  const isLit = (column: number, row: number) =>
    litDots.some((dot) => dot.column === column - leftColumn && dot.row === row - topRow);
  const middleColumn = (columns - 1) / 2;
  const drawDot = (column: number, row: number) => {
    const x = (column + 0.5) * dotDistance;
    const y = (row + 0.5) * dotDistance;
    if (isLit(column, row)) return drawCircle(x, y, dotDistance * LIT_DOT_RADIUS, litColor);
    const edgeOpacity = 1 - (Math.abs(column - middleColumn) / (middleColumn + 1)) ** 2;
    return drawCircle(x, y, dotDistance * UNLIT_DOT_RADIUS, unlitColor, { opacity: edgeOpacity * 0.55 });
  };
  const dots = range(rows).flatMap((row) => range(columns).map((column) => drawDot(column, row)));
  const transform = `translate(${(width - columns * dotDistance) / 2} ${(height - rows * dotDistance) / 2})`;
  return createTag('g', { transform }, dots.join(''));
}

/** Draws the "Q" of the name as a watch face, with twelve dots for the hours and a hand that forms the tail. */
function drawInitial(imageSize: number, size: number, letterColor: string, tailColor: string): string {
  const radius = size * 0.42;
  const center = { x: imageSize / 2, y: imageSize / 2 };
  const drawDot = (relativeRadius: number, angle: number, color: string) => {
    const { x, y } = getPointOnCircle(center, radius * relativeRadius, angle);
    return drawCircle(x, y, radius * 0.17, color);
  };
  const hourAngles = range(12).map((hour) => 15 + hour * 30);
  const letterDots = hourAngles
    .filter((angle) => angle !== TAIL_ANGLE)
    .map((angle) => drawDot(1, angle, letterColor));
  return (
    letterDots.join('') +
    [0.62, 1, 1.38].map((relativeRadius) => drawDot(relativeRadius, TAIL_ANGLE, tailColor)).join('')
  );
}

export default {
  splashLogo: drawSplashLogo,
  aboutLogo: drawAboutLogo,
  headerLogo: drawHeaderLogo,
  appIcon: drawAppIcon,
  appIconForeground: drawAppIconForeground,
  favicon: drawFavicon,
} satisfies Drawings;
