import { box, disc, ring } from '../brushes/shapes';
import { roundWatchShapes, squareWatchShapes, WATCH_PAINTS } from '../brushes/watch';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../picture';

/** Around a face picture of 144 x 170. */
function squareWatchFrame(): string {
  const body = box(0, 0, 165, 187, 38, 'url(#metal)') + box(2, 2, 161, 183, 36, '#1B1B1D');
  return svgPage(165, 187, WATCH_PAINTS + body + box(9, 7, 147, 173, 33, '#000000'));
}

/** Around a round face picture of 182. */
function roundWatchFrame(): string {
  const body =
    disc(96, 96, 96, 'url(#metal)') + disc(96, 96, 94, '#1B1B1D') + ring(96, 96, 92, 0.6, '#46464A');
  return svgPage(192, 192, WATCH_PAINTS + body + disc(96, 96, 91.5, '#000000'));
}

export default {
  squareWatch: () => svgPage(85, 104, WATCH_PAINTS + squareWatchShapes()),
  roundWatch: () => svgPage(94, 94, WATCH_PAINTS + roundWatchShapes()),
  squareWatchFrame,
  roundWatchFrame,
} satisfies Drawings;
