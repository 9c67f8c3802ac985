import { box, disc, tag } from './shapes';

/** The two watches, from the front, with a face on the screen if one is given. */

const SCREEN = '#0B0B0C';
/** A dark watch needs it on a dark page. */
const EDGE = { stroke: '#767579', 'stroke-width': 0.8 };

const METAL = tag(
  'linearGradient',
  { id: 'metal', x1: 0, y1: 0, x2: 1, y2: 1 },
  stop(0, '#D3D2D7') + stop(0.35, '#919094') + stop(0.7, '#5E5E62') + stop(1, '#ABABAF'),
);
const STRAP = tag(
  'linearGradient',
  { id: 'strap', x1: 0, y1: 0, x2: 1, y2: 0 },
  stop(0, '#303033') + stop(0.5, '#5E5E62') + stop(1, '#303033'),
);

/** What "url(#metal)" and "url(#strap)" mean; once in each picture. */
export const WATCH_PAINTS = `<defs>${METAL}${STRAP}</defs>`;

/** On a field of 85 x 104. */
export function squareWatchShapes(face = ''): string {
  const straps = [0.4, 80].map((y) => box(19, y, 44, 23.6, 5, 'url(#strap)', EDGE)).join('');
  const crown = box(75, 36, 4.5, 15, 2, 'url(#metal)', EDGE) + box(75.5, 58, 2.5, 13, 1.25, '#767579');
  const body = box(6, 9, 70, 86, 20, 'url(#metal)', EDGE) + box(7.6, 10.6, 66.8, 82.8, 18.4, '#1B1B1D');
  const screen = box(10.5, 13.5, 61, 77, 15.5, SCREEN);
  const shape = box(11, 14, 60, 76, 15, SCREEN);
  return straps + crown + body + screen + lit(face, shape, 'translate(10 14) scale(0.1514)');
}

/** On a field of 94 x 94. */
export function roundWatchShapes(face = ''): string {
  const straps = [0.4, 70].map((y) => box(28, y, 36, 23.6, 5, 'url(#strap)', EDGE)).join('');
  const crown = box(83, 40, 6, 14, 2.2, 'url(#metal)', EDGE);
  const body = disc(46, 47, 39.5, 'url(#metal)', EDGE) + disc(46, 47, 37.7, '#1B1B1D');
  const screen = disc(46, 47, 34, SCREEN);
  const shape = disc(46, 47, 33.5, SCREEN);
  return straps + crown + body + screen + lit(face, shape, 'translate(12.5 13.5) scale(0.1438)');
}

/** A whole face, brought to the screen's size and cut to its shape. */
function lit(face: string, shape: string, transform: string): string {
  if (!face) return '';
  const cut = tag('clipPath', { id: 'screen' }, shape);
  return cut + tag('g', { 'clip-path': 'url(#screen)' }, tag('g', { transform }, face));
}

function stop(offset: number, colour: string): string {
  return tag('stop', { offset, 'stop-color': colour });
}
