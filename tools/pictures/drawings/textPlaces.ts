/*
 * Draws thumbnails of a watch screen with two bars as its text, in a plain version and in an
 * accented one whose name ends in Highlight. The tables map a name to a place on each axis,
 * diagrams turns an entry into two functions of the theme, and diagram computes the position and
 * paints when such a function is called. Screen holds what differs between the two shapes, so the
 * same code serves both.
 */
import { box, disc } from '../brushes/shapes';
import type { Drawing, Drawings } from '../drawingNamed';
import { svgPage } from '../svgPage';
import { colourIn, type Theme } from '../tones';

/** Small diagrams of the places that the custom face offers for its text: one rule draws them all. */

type Across = 'left' | 'middle' | 'right';
type Down = 'top' | 'middle' | 'bottom';

interface Screen {
  width: number;
  height: number;
  /** Distance of the text from the screen's edge. */
  inset: { x: number; y: number };
  outline(line: string, ground: string): string;
}

const TEXT = { width: 12, height: 9.5 };

const UPRIGHT: Screen = {
  width: 36,
  height: 40,
  inset: { x: 7.5, y: 7 },
  outline: (line, ground) => box(3, 1.5, 30, 37, 8.5, ground, { stroke: line, 'stroke-width': 1.8 }),
};
const ROUND: Screen = {
  width: 42,
  height: 40,
  inset: { x: 7, y: 7.5 },
  outline: (line, ground) => disc(21, 20, 18.6, ground, { stroke: line, 'stroke-width': 1.8 }),
};

const UPRIGHT_PLACES: Record<string, [Across, Down]> = {
  recommend: ['left', 'top'],
  leftCenter: ['left', 'middle'],
  leftBottom: ['left', 'bottom'],
  centerTop: ['middle', 'top'],
  center: ['middle', 'middle'],
  centerBottom: ['middle', 'bottom'],
  rightTop: ['right', 'top'],
  rightCenter: ['right', 'middle'],
  rightBottom: ['right', 'bottom'],
};
const ROUND_PLACES: Record<string, [Across, Down]> = {
  roundLeftCenter: ['left', 'middle'],
  roundCenterTop: ['middle', 'top'],
  roundCenter: ['middle', 'middle'],
  roundCenterBottom: ['middle', 'bottom'],
  roundRightCenter: ['right', 'middle'],
};

/**
 * This runs while the module loads, so the constants it uses must be set above it. The function
 * diagrams can stand below because function declarations are hoisted.
 */
export default { ...diagrams(UPRIGHT, UPRIGHT_PLACES), ...diagrams(ROUND, ROUND_PLACES) } satisfies Drawings;

function diagrams(screen: Screen, places: Record<string, [Across, Down]>): Drawings {
  return Object.fromEntries(
    Object.entries(places).flatMap(([name, [across, down]]): [string, Drawing][] => [
      [name, (theme) => diagram(screen, across, down, theme, false)],
      [`${name}Highlight`, (theme) => diagram(screen, across, down, theme, true)],
    ]),
  );
}

function diagram(screen: Screen, across: Across, down: Down, theme: Theme, chosen: boolean): string {
  const line = colourIn(theme, chosen ? 'accent' : 'faint');
  const x = placed(screen.width, TEXT.width, screen.inset.x, across);
  const y = placed(screen.height, TEXT.height, screen.inset.y, down);
  const text = colourIn(theme, chosen ? 'accent' : 'soft');
  // The second bar starts at 7 and is 2.5 high, so the block ends at 9.5. TEXT.height must match
  // that, or middle and bottom are off.
  const lines = box(x, y, TEXT.width, 5.5, 1.8, text) + box(x, y + 7, TEXT.width * 0.7, 2.5, 1.25, text);
  return svgPage(screen.width, screen.height, screen.outline(line, colourIn(theme, 'inverse')) + lines);
}

/**
 * Across the upright screen, with a whole of 36, a part of 12 and an inset of 7.5, left gives 7.5,
 * middle 12 and right 16.5.
 */
function placed(whole: number, part: number, inset: number, place: Across | Down): number {
  if (place === 'middle') return (whole - part) / 2;
  return place === 'left' || place === 'top' ? inset : whole - part - inset;
}
