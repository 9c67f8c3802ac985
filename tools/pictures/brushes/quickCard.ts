import { glyphShape } from '../glyphShape';
import { inBothThemes, type Picture } from '../picture';
import { svgPage } from '../svgPage';
import { digits, digitsWidth } from './digits';
import { arc, box, disc, line, range, ring, stroke, tag } from './shapes';

/**
 * The tiles that people arrange on their watch. A tile is as high as a place of its page; a wide one fills a row.
 * They look the same in both themes, since the watch is always dark.
 */

export type CardShape = 'square' | 'circle' | 'wide';

/** Colours of a tile: what it says, and what stands back behind it. */
export interface CardInk {
  plate: string;
  ink: string;
  quiet: string;
  mark: string;
}

const DARK: CardInk = { plate: '#303033', ink: '#FFFFFF', quiet: '#5E5E62', mark: '#FB471F' };
const BRIGHT: CardInk = { plate: '#DE421F', ink: '#FFFFFF', quiet: '#F08A70', mark: '#FFFFFF' };

export type CardContent = (ink: CardInk) => string;

const SIDE = 80;
const widthOf = (shape: CardShape) => (shape === 'wide' ? 2 * SIDE : SIDE);

function card(shape: CardShape, look: CardInk, contents: readonly CardContent[]): Picture {
  const width = widthOf(shape);
  const plate =
    shape === 'circle' ? disc(40, 40, 38, look.plate) : box(2, 2, width - 4, SIDE - 4, 20, look.plate);
  const content = contents.map((draw) => draw(look)).join('');
  return inBothThemes({ width, height: SIDE, svg: () => svgPage(width, SIDE, plate + content) });
}

export const darkCard = (shape: CardShape, ...contents: CardContent[]) => card(shape, DARK, contents);
export const brightCard = (shape: CardShape, ...contents: CardContent[]) => card(shape, BRIGHT, contents);

/** A sign with its middle at x and y. */
export function sign(name: string, x = 40, y = 40, size = 40, colour: keyof CardInk = 'ink'): CardContent {
  return (look) =>
    tag(
      'g',
      { transform: `translate(${x - size / 2} ${y - size / 2})`, fill: look[colour], color: look[colour] },
      glyphShape(name, { size, fit: size }),
    );
}

/** A number or a time, with its middle at x and y. */
export function amount(text: string, x = 40, y = 56, height = 17): CardContent {
  const look = { width: height * 0.62, height, weight: height * 0.17, gap: height * 0.16 };
  const left = x - digitsWidth(text, look) / 2;
  return ({ ink }) => digits(text, { ...look, x: left, y: y - height / 2, colour: ink });
}

/** How much of a goal is reached. */
export function goal(share: number, x = 40, radius = 30, weight = 6): CardContent {
  const centre = { x, y: 40 };
  return ({ quiet, mark }) =>
    ring(x, 40, radius, weight, quiet) + stroke(arc(centre, radius, 0, share * 360), weight, mark);
}

/** The hours of a day, between x and x + width; the highest one is marked. */
export function bars(heights: readonly number[], x = 18, width = 44, bottom = 64): CardContent {
  const step = width / (heights.length - 1);
  const highest = heights.indexOf(Math.max(...heights));
  return ({ ink, mark }) =>
    heights
      .map((height, index) => {
        const place = x + index * step;
        const colour = index === highest ? mark : ink;
        return line({ x: place, y: bottom }, { x: place, y: bottom - height }, step * 0.56, colour);
      })
      .join('');
}

/** A course of the day, from x on. */
export function curve(heights: readonly number[], x = 16, width = 48, bottom = 64): CardContent {
  const step = width / (heights.length - 1);
  const points = heights.map((height, index) => `${x + index * step} ${bottom - height}`);
  return ({ mark }) => stroke(`M${points.join('L')}`, 3.4, mark);
}

/** A level from 0 to 1, lying. */
export function level(share: number, x = 18, width = 44, y = 64): CardContent {
  return ({ quiet, mark }) =>
    line({ x, y }, { x: x + width, y }, 6, quiet) + line({ x, y }, { x: x + width * share, y }, 6, mark);
}

/** Lines of text that nobody can read, such as names. */
export function names(count: number, x: number, width: number): CardContent {
  const first = 40 - ((count - 1) * 15) / 2;
  return ({ ink, quiet }) =>
    range(count)
      .map((row) => {
        const y = first + row * 15;
        return line({ x, y }, { x: x + width * (row % 2 ? 0.7 : 1), y }, 5, row ? quiet : ink);
      })
      .join('');
}
