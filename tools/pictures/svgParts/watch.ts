import { createTag, drawCircle, drawRect } from './shapes';

/** Draws the two watch models from the front, with or without a watch face on the screen. */

const SCREEN_COLOR = '#0B0B0C';
/** Outline that makes the dark watch visible on a dark background. */
const EDGE_STYLE = { stroke: '#767579', 'stroke-width': 0.8 };

const METAL_GRADIENT = createTag(
  'linearGradient',
  { id: 'metal', x1: 0, y1: 0, x2: 1, y2: 1 },
  createGradientStop(0, '#D3D2D7') +
    createGradientStop(0.35, '#919094') +
    createGradientStop(0.7, '#5E5E62') +
    createGradientStop(1, '#ABABAF'),
);
const STRAP_GRADIENT = createTag(
  'linearGradient',
  { id: 'strap', x1: 0, y1: 0, x2: 1, y2: 0 },
  createGradientStop(0, '#303033') + createGradientStop(0.5, '#5E5E62') + createGradientStop(1, '#303033'),
);

/** Defines the gradients "url(#metal)" and "url(#strap)". Each picture with a watch needs this once. */
export const WATCH_GRADIENTS = `<defs>${METAL_GRADIENT}${STRAP_GRADIENT}</defs>`;

/** Draws the square watch in an area of 85 × 104. */
export function drawSquareWatch(faceSvg = ''): string {
  const straps = [0.4, 80].map((y) => drawRect(19, y, 44, 23.6, 5, 'url(#strap)', EDGE_STYLE)).join('');
  const crown =
    drawRect(75, 36, 4.5, 15, 2, 'url(#metal)', EDGE_STYLE) + drawRect(75.5, 58, 2.5, 13, 1.25, '#767579');
  const body =
    drawRect(6, 9, 70, 86, 20, 'url(#metal)', EDGE_STYLE) + drawRect(7.6, 10.6, 66.8, 82.8, 18.4, '#1B1B1D');
  const screen = drawRect(10.5, 13.5, 61, 77, 15.5, SCREEN_COLOR);
  const clipShape = drawRect(11, 14, 60, 76, 15, SCREEN_COLOR);
  return straps + crown + body + screen + drawFace(faceSvg, clipShape, 'translate(10 14) scale(0.1514)');
}

/** Draws the round watch in an area of 94 × 94. */
export function drawRoundWatch(faceSvg = ''): string {
  const straps = [0.4, 70].map((y) => drawRect(28, y, 36, 23.6, 5, 'url(#strap)', EDGE_STYLE)).join('');
  const crown = drawRect(83, 40, 6, 14, 2.2, 'url(#metal)', EDGE_STYLE);
  const body = drawCircle(46, 47, 39.5, 'url(#metal)', EDGE_STYLE) + drawCircle(46, 47, 37.7, '#1B1B1D');
  const screen = drawCircle(46, 47, 34, SCREEN_COLOR);
  const clipShape = drawCircle(46, 47, 33.5, SCREEN_COLOR);
  return straps + crown + body + screen + drawFace(faceSvg, clipShape, 'translate(12.5 13.5) scale(0.1438)');
}

/** Scales a watch face to the size of the screen, and clips it to the screen's shape. */
function drawFace(faceSvg: string, clipShape: string, transform: string): string {
  if (!faceSvg) return '';
  const clipPath = createTag('clipPath', { id: 'screen' }, clipShape);
  return clipPath + createTag('g', { 'clip-path': 'url(#screen)' }, createTag('g', { transform }, faceSvg));
}

function createGradientStop(offset: number, color: string): string {
  return createTag('stop', { offset, 'stop-color': color });
}
