/*
 * Draws two large pictures by joining SVG strings, where later strings are painted over earlier
 * ones. The workout background ignores the theme, while the picture for finding a watch takes its
 * dots and the disc behind the plus from it. Both place their parts with `getPointOnCircle` around
 * one centre, so radii and angles have to stay in step.
 */
import { getColor, type Theme } from '../colors';
import { createSvg } from '../createSvg';
import type { Drawings } from '../getDrawing';
import {
  createArcPath,
  createTag,
  drawCircle,
  drawLine,
  drawPath,
  drawRect,
  drawRing,
  getPointOnCircle,
  range,
} from '../svgParts/shapes';
import { drawSquareWatch, WATCH_GRADIENTS } from '../svgParts/watch';
import faces from './watchFaces';

/**
 * Draws the background for a running workout: a running track from above. It is dark, so that the large numbers on it
 * are easy to read.
 */
function drawWorkoutBackground(): string {
  // The centre is 60 units beyond the right edge of the 360 wide picture, so only part of the bend
  // is visible.
  const bendCenter = { x: 420, y: 470 };
  const innerRadius = 150;
  const laneWidth = 46;
  const laneLines = range(7).map((index) =>
    drawRing(bendCenter.x, bendCenter.y, innerRadius + index * laneWidth, 1.5, '#46464A'),
  );
  // One thick ring fills all six lanes: radius 288 and width 276 cover 150 to 426, exactly from
  // the first to the last of the seven lane lines.
  const track = drawRing(bendCenter.x, bendCenter.y, innerRadius + laneWidth * 3, laneWidth * 6, '#222326');
  const startLine = drawLine(
    getPointOnCircle(bendCenter, innerRadius, 292),
    getPointOnCircle(bendCenter, innerRadius + laneWidth * 6, 292),
    2.5,
    '#5E5E62',
  );
  const gradient = createTag(
    'linearGradient',
    { id: 'run', x1: 0, y1: 1, x2: 0, y2: 0 },
    createTag('stop', { offset: 0, 'stop-color': '#FB471F', 'stop-opacity': 0 }) +
      createTag('stop', { offset: 1, 'stop-color': '#FB471F' }),
  );
  // 3.5 lanes from the inner edge is the middle of the fourth lane: 150 + 161 = 311, between the
  // lines at 288 and 334.
  const runRadius = innerRadius + laneWidth * 3.5;
  const runnerPosition = getPointOnCircle(bendCenter, runRadius, 318);
  const runLine =
    drawPath(createArcPath(bendCenter, runRadius, 215, 318), 5, 'url(#run)') +
    drawCircle(runnerPosition.x, runnerPosition.y, 8, '#FB471F');
  return createSvg(
    360,
    780,
    `<defs>${gradient}</defs>${drawRect(0, 0, 360, 780, 0, '#1B1B1D')}${track}${laneLines.join('')}${startLine}${runLine}`,
  );
}

/** Draws the picture that the user taps to search for a watch. */
function drawFindWatchPicture(theme: Theme): string {
  const center = { x: 160, y: 160 };
  // Outwards, the rings get more but smaller and fainter dots: 36 dots of radius 2.6 at radius 78,
  // up to 68 dots of 1.4 at radius 150. The last ring reaches 151.4 and fits the half width of
  // 160.
  const waves = range(5).flatMap((index) => {
    const radius = 78 + index * 18;
    const dotCount = 36 + index * 8;
    return range(dotCount).map((dotIndex) => {
      const { x, y } = getPointOnCircle(center, radius, (dotIndex * 360) / dotCount);
      return drawCircle(x, y, 2.6 - index * 0.3, getColor(theme, 'secondary'), {
        opacity: 0.75 - index * 0.14,
      });
    });
  });
  const watchSvg = drawSquareWatch(faces.faceActivity());
  const watch = createTag('g', { transform: 'translate(113 99) scale(1.17)' }, watchSvg);
  const plus =
    drawCircle(206, 206, 21, getColor(theme, 'accent')) +
    drawPath('M206 197V215M197 206H215', 3.4, '#FFFFFF');
  return createSvg(320, 320, WATCH_GRADIENTS + waves.join('') + watch + plus);
}

export default {
  workoutBackground: drawWorkoutBackground,
  findWatch: drawFindWatchPicture,
} satisfies Drawings;
