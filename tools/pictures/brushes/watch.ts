import { box, disc, tag } from './shapes';

/** The two watches, from the front. Their screens stay dark and plain: faces are laid over them. */

const SCREEN = '#0B0B0C';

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
export function squareWatchShapes(): string {
  const straps = box(19, 0, 44, 24, 5, 'url(#strap)') + box(19, 80, 44, 24, 5, 'url(#strap)');
  const crown = box(75, 36, 4.5, 15, 2, 'url(#metal)') + box(75.5, 58, 2.5, 13, 1.25, '#767579');
  const body = box(6, 9, 70, 86, 20, 'url(#metal)') + box(7.6, 10.6, 66.8, 82.8, 18.4, '#1B1B1D');
  return straps + crown + body + box(10.5, 13.5, 61, 77, 15.5, SCREEN);
}

/** On a field of 94 x 94. */
export function roundWatchShapes(): string {
  const straps = box(28, 0, 36, 24, 5, 'url(#strap)') + box(28, 70, 36, 24, 5, 'url(#strap)');
  const crown = box(83, 40, 6, 14, 2.2, 'url(#metal)');
  const body = disc(46, 47, 39.5, 'url(#metal)') + disc(46, 47, 37.7, '#1B1B1D');
  return straps + crown + body + disc(46, 47, 34, SCREEN);
}

function stop(offset: number, colour: string): string {
  return tag('stop', { offset, 'stop-color': colour });
}
