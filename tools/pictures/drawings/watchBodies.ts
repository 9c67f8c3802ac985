import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import { drawCircle, drawRect } from '../svgParts/shapes';
import { drawRoundWatch, drawSquareWatch, WATCH_GRADIENTS } from '../svgParts/watch';
import faces from './watchFaces';

/** Draws the frame for a picture of a watch face of 144 × 170. */
function drawSquareWatchFrame(): string {
  return createSvg(
    165,
    187,
    WATCH_GRADIENTS + drawRect(0, 0, 165, 187, 38, 'url(#metal)') + drawRect(2, 2, 161, 183, 36, '#000000'),
  );
}

/** Draws the frame for a picture of a round watch face with a diameter of 182. */
function drawRoundWatchFrame(): string {
  return createSvg(
    192,
    192,
    WATCH_GRADIENTS + drawCircle(96, 96, 96, 'url(#metal)') + drawCircle(96, 96, 94, '#000000'),
  );
}

export default {
  squareWatch: () => createSvg(85, 104, WATCH_GRADIENTS + drawSquareWatch(faces.faceActivity())),
  roundWatch: () => createSvg(94, 94, WATCH_GRADIENTS + drawRoundWatch(faces.faceEcho())),
  squareWatchFrame: drawSquareWatchFrame,
  roundWatchFrame: drawRoundWatchFrame,
} satisfies Drawings;
