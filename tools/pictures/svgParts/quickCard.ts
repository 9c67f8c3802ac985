import { createSvg } from '../createSvg';
import { inBothThemes, type Picture } from '../picture';
import { renderGlyph } from '../renderGlyph';
import { drawDigits, getDigitsWidth } from './digits';
import {
  createArcPath,
  createTag,
  drawCircle,
  drawLine,
  drawPath,
  drawRect,
  drawRing,
  range,
} from './shapes';

/**
 * The cards that users arrange on their watch. A wide card fills a row of the page, and others half a row. They look
 * the same in both themes, because the watch is always dark.
 */

export type CardShape = 'square' | 'circle' | 'wide';

/** Colours of a card. `muted` is for less important parts, and `accent` for the highlighted one. */
export interface CardColors {
  background: string;
  foreground: string;
  muted: string;
  accent: string;
}

const DARK_COLORS: CardColors = {
  background: '#303033',
  foreground: '#FFFFFF',
  muted: '#5E5E62',
  accent: '#FB471F',
};
const BRIGHT_COLORS: CardColors = {
  background: '#DE421F',
  foreground: '#FFFFFF',
  muted: '#F08A70',
  accent: '#FFFFFF',
};

export type DrawCardContent = (colors: CardColors) => string;

const CARD_SIZE = 80;
const getCardWidth = (shape: CardShape) => (shape === 'wide' ? 2 * CARD_SIZE : CARD_SIZE);

function createCard(
  shape: CardShape,
  colors: CardColors,
  drawFunctions: readonly DrawCardContent[],
): Picture {
  const width = getCardWidth(shape);
  const background =
    shape === 'circle'
      ? drawCircle(40, 40, 38, colors.background)
      : drawRect(2, 2, width - 4, CARD_SIZE - 4, 20, colors.background);
  const content = drawFunctions.map((drawContent) => drawContent(colors)).join('');
  return inBothThemes({
    width,
    height: CARD_SIZE,
    svg: () => createSvg(width, CARD_SIZE, background + content),
  });
}

export const darkCard = (shape: CardShape, ...drawFunctions: DrawCardContent[]) =>
  createCard(shape, DARK_COLORS, drawFunctions);
export const brightCard = (shape: CardShape, ...drawFunctions: DrawCardContent[]) =>
  createCard(shape, BRIGHT_COLORS, drawFunctions);

/** Draws an icon with its centre at `x` and `y`. */
export function icon(
  name: string,
  x = 40,
  y = 40,
  size = 40,
  color: keyof CardColors = 'foreground',
): DrawCardContent {
  return (colors) =>
    createTag(
      'g',
      { transform: `translate(${x - size / 2} ${y - size / 2})`, fill: colors[color], color: colors[color] },
      renderGlyph(name, { size, visibleSize: size }),
    );
}

/** Draws a number or a time with its centre at `x` and `y`. */
export function numberText(text: string, x = 40, y = 56, height = 17): DrawCardContent {
  const digitStyle = { width: height * 0.62, height, strokeWidth: height * 0.17, gap: height * 0.16 };
  const left = x - getDigitsWidth(text, digitStyle) / 2;
  return ({ foreground }) =>
    drawDigits(text, { ...digitStyle, x: left, y: y - height / 2, color: foreground });
}

/** Draws a ring that shows which share of a goal is reached. */
export function progressRing(progress: number, x = 40, radius = 30, strokeWidth = 6): DrawCardContent {
  const center = { x, y: 40 };
  return ({ muted, accent }) =>
    drawRing(x, 40, radius, strokeWidth, muted) +
    drawPath(createArcPath(center, radius, 0, progress * 360), strokeWidth, accent);
}

/** Draws a bar chart between `x` and `x + width`. The highest bar is highlighted. */
export function barChart(heights: readonly number[], x = 18, width = 44, bottom = 64): DrawCardContent {
  const barDistance = width / (heights.length - 1);
  const highestIndex = heights.indexOf(Math.max(...heights));
  return ({ foreground, accent }) =>
    heights
      .map((height, index) => {
        const barX = x + index * barDistance;
        const color = index === highestIndex ? accent : foreground;
        return drawLine({ x: barX, y: bottom }, { x: barX, y: bottom - height }, barDistance * 0.56, color);
      })
      .join('');
}

/** Draws a line chart that starts at `x`. */
export function lineChart(heights: readonly number[], x = 16, width = 48, bottom = 64): DrawCardContent {
  const pointDistance = width / (heights.length - 1);
  const points = heights.map((height, index) => `${x + index * pointDistance} ${bottom - height}`);
  return ({ accent }) => drawPath(`M${points.join('L')}`, 3.4, accent);
}

/** Draws a horizontal progress bar. `progress` is a number from 0 to 1. */
export function progressBar(progress: number, x = 18, width = 44, y = 64): DrawCardContent {
  return ({ muted, accent }) =>
    drawLine({ x, y }, { x: x + width, y }, 6, muted) +
    drawLine({ x, y }, { x: x + width * progress, y }, 6, accent);
}

/** Draws lines that stand for text, such as names. */
export function textLines(count: number, x: number, width: number): DrawCardContent {
  const firstY = 40 - ((count - 1) * 15) / 2;
  return ({ foreground, muted }) =>
    range(count)
      .map((row) => {
        const y = firstY + row * 15;
        return drawLine({ x, y }, { x: x + width * (row % 2 ? 0.7 : 1), y }, 5, row ? muted : foreground);
      })
      .join('');
}
