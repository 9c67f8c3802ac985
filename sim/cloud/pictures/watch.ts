/*
 * Composes a watch picture as SVG text: a classic face is set into the round or square watch
 * shapes, which are scaled up and follow the paints for the case on the page.
 */
import { tag } from '../../../tools/pictures/brushes/shapes';
import { roundWatchShapes, squareWatchShapes } from '../../../tools/pictures/brushes/watch';
import { svgPage } from '../../../tools/pictures/svgPage';
import { facePicture } from './face';

const SCALE = 3;

/** The paints that the watches name, in the colour of the case. */
function paints(colour: string): string {
  // The stops share one colour and differ in opacity alone, so a single colour value is enough for
  // the shading.
  const stop = (offset: number, opacity: number) =>
    tag('stop', { offset, 'stop-color': colour, 'stop-opacity': opacity });
  const metal = tag(
    'linearGradient',
    { id: 'metal', x2: 1, y2: 1 },
    stop(0, 1) + stop(0.5, 0.75) + stop(1, 1),
  );
  const strap = tag('linearGradient', { id: 'strap', x2: 1 }, stop(0, 1) + stop(0.5, 0.85) + stop(1, 1));
  return tag('defs', {}, metal + strap);
}

export function watchPicture(isRound: boolean, colour: string): string {
  const face = facePicture('classic', { ground: '#000000', ink: '#ffffff', accent: '#fb471f' }, isRound);
  const [width, height, shapes] = isRound
    ? [94, 94, roundWatchShapes(face)]
    : [85, 104, squareWatchShapes(face)];
  // Page and shapes must grow by the same factor: 94 becomes 282, and 85 by 104 becomes 255 by
  // 312.
  const enlarged = tag('g', { transform: `scale(${SCALE})` }, shapes);
  return svgPage(width * SCALE, height * SCALE, paints(colour) + enlarged);
}
