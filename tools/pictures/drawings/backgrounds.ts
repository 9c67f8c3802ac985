import { arc, at, box, disc, line, range, ring, stroke, tag } from '../brushes/shapes';
import { squareWatchShapes, WATCH_PAINTS } from '../brushes/watch';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';
import faces from './watchFaces';

/** A running track from above, quiet enough for the large numbers that lie on it. */
function workoutBackground(): string {
  const bend = { x: 420, y: 470 };
  const inner = 150;
  const lane = 46;
  const lanes = range(7).map((index) => ring(bend.x, bend.y, inner + index * lane, 1.5, '#46464A'));
  const track = ring(bend.x, bend.y, inner + lane * 3, lane * 6, '#222326');
  const start = line(at(bend, inner, 292), at(bend, inner + lane * 6, 292), 2.5, '#5E5E62');
  const fading = tag(
    'linearGradient',
    { id: 'run', x1: 0, y1: 1, x2: 0, y2: 0 },
    tag('stop', { offset: 0, 'stop-color': '#FB471F', 'stop-opacity': 0 }) +
      tag('stop', { offset: 1, 'stop-color': '#FB471F' }),
  );
  const way = inner + lane * 3.5;
  const runner = at(bend, way, 318);
  const run = stroke(arc(bend, way, 215, 318), 5, 'url(#run)') + disc(runner.x, runner.y, 8, '#FB471F');
  return svgPage(
    360,
    780,
    `<defs>${fading}</defs>${box(0, 0, 360, 780, 0, '#1B1B1D')}${track}${lanes.join('')}${start}${run}`,
  );
}

/** Invites to look for a watch; a tap on it starts the search. */
function findWatch(theme: Theme): string {
  const centre = { x: 160, y: 160 };
  const waves = range(5).flatMap((index) => {
    const radius = 78 + index * 18;
    const count = 36 + index * 8;
    return range(count).map((dot) => {
      const { x, y } = at(centre, radius, (dot * 360) / count);
      return disc(x, y, 2.6 - index * 0.3, colourIn(theme, 'soft'), { opacity: 0.75 - index * 0.14 });
    });
  });
  const shapes = squareWatchShapes(faces.faceActivity());
  const watch = tag('g', { transform: 'translate(113 99) scale(1.17)' }, shapes);
  const plus =
    disc(206, 206, 21, colourIn(theme, 'accent')) + stroke('M206 197V215M197 206H215', 3.4, '#FFFFFF');
  return svgPage(320, 320, WATCH_PAINTS + waves.join('') + watch + plus);
}

export default { workoutBackground, findWatch } satisfies Drawings;
