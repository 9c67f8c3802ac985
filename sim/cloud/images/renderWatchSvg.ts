/*
 * Builds the SVG text for a picture of a watch. The classic face is rendered first and handed to
 * the round or square watch drawing; the result is enlarged and put on a page behind the gradients
 * in the colour of the case.
 */
import { createSvg } from '../../../tools/pictures/createSvg';
import { createTag } from '../../../tools/pictures/svgParts/shapes';
import { drawRoundWatch, drawSquareWatch } from '../../../tools/pictures/svgParts/watch';
import { renderFaceSvg } from './renderFaceSvg';

const SCALE = 3;

/** Returns the gradients that the drawing of a watch refers to, in the colour of the case. */
function createGradients(color: string): string {
  const createStop = (offset: number, opacity: number) =>
    createTag('stop', { offset, 'stop-color': color, 'stop-opacity': opacity });
  // With x2 and y2 at 1, this gradient runs diagonally. The strap's gradient leaves out y2, which
  // is 0 by default, so it runs straight across.
  const metal = createTag(
    'linearGradient',
    { id: 'metal', x2: 1, y2: 1 },
    createStop(0, 1) + createStop(0.5, 0.75) + createStop(1, 1),
  );
  const strap = createTag(
    'linearGradient',
    { id: 'strap', x2: 1 },
    createStop(0, 1) + createStop(0.5, 0.85) + createStop(1, 1),
  );
  return createTag('defs', {}, metal + strap);
}

export function renderWatchSvg(isRound: boolean, color: string): string {
  const face = renderFaceSvg(
    'classic',
    { background: '#000000', foreground: '#ffffff', accent: '#fb471f' },
    isRound,
  );
  // These sizes apply before scaling: the round picture ends up as 282 by 282, the square one as
  // 255 by 312.
  const [width, height, shapes] = isRound ? [94, 94, drawRoundWatch(face)] : [85, 104, drawSquareWatch(face)];
  const scaledWatch = createTag('g', { transform: `scale(${SCALE})` }, shapes);
  return createSvg(width * SCALE, height * SCALE, createGradients(color) + scaledWatch);
}
