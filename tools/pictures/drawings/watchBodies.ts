import { box, disc } from '../brushes/shapes';
import { roundWatchShapes, squareWatchShapes, WATCH_PAINTS } from '../brushes/watch';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import faces from './watchFaces';

/** Around a face picture of 144 x 170. */
function squareWatchFrame(): string {
  return svgPage(
    165,
    187,
    WATCH_PAINTS + box(0, 0, 165, 187, 38, 'url(#metal)') + box(2, 2, 161, 183, 36, '#000000'),
  );
}

/** Around a round face picture of 182. */
function roundWatchFrame(): string {
  return svgPage(192, 192, WATCH_PAINTS + disc(96, 96, 96, 'url(#metal)') + disc(96, 96, 94, '#000000'));
}

export default {
  squareWatch: () => svgPage(85, 104, WATCH_PAINTS + squareWatchShapes(faces.faceActivity())),
  roundWatch: () => svgPage(94, 94, WATCH_PAINTS + roundWatchShapes(faces.faceEcho())),
  squareWatchFrame,
  roundWatchFrame,
} satisfies Drawings;
