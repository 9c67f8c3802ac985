import { disc, fill } from '../brushes/shapes';
import type { Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

/** Stands with its middle on the place. */
function currentPosition(theme: Theme): string {
  const accent = colourIn(theme, 'accent');
  return svgPage(
    28,
    28,
    disc(14, 14, 14, accent, { opacity: 0.22 }) + disc(14, 14, 8.5, '#FFFFFF') + disc(14, 14, 6, accent),
  );
}

/** Stands with its tip on the place. */
function startPin(theme: Theme): string {
  const [pin, eye] = theme === 'light' ? ['#2C2F34', '#FFFFFF'] : ['#F2F0F4', '#1B1B1D'];
  const shape = 'M16 40C13 33 3 26 3 14.5A13 13 0 0 1 29 14.5C29 26 19 33 16 40Z';
  return svgPage(32, 40, fill(shape, pin, { stroke: eye, 'stroke-width': 1.2 }) + disc(16, 14.5, 5, eye));
}

export default { currentPosition, startPin } satisfies Drawings;
