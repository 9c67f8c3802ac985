import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import { drawCircle, fillPath } from '../svgParts/shapes';

/** Draws the marker of the current position, which is at its centre. */
function drawCurrentPosition(theme: Theme): string {
  const accent = getColor(theme, 'accent');
  return createSvg(
    28,
    28,
    drawCircle(14, 14, 14, accent, { opacity: 0.22 }) +
      drawCircle(14, 14, 8.5, '#FFFFFF') +
      drawCircle(14, 14, 6, accent),
  );
}

/** Draws the marker of the start, which is at its tip. */
function drawStartPin(theme: Theme): string {
  const [pinColor, dotColor] = theme === 'light' ? ['#2C2F34', '#FFFFFF'] : ['#F2F0F4', '#1B1B1D'];
  const shape = 'M16 40C13 33 3 26 3 14.5A13 13 0 0 1 29 14.5C29 26 19 33 16 40Z';
  return createSvg(
    32,
    40,
    fillPath(shape, pinColor, { stroke: dotColor, 'stroke-width': 1.2 }) + drawCircle(16, 14.5, 5, dotColor),
  );
}

export default { currentPosition: drawCurrentPosition, startPin: drawStartPin } satisfies Drawings;
