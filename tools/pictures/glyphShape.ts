import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { Resvg } from '@resvg/resvg-js';
import { figures } from './figures';
import { svgPage } from './svgPage';

const packages = createRequire(__filename);

const ICON_SETS: Record<string, (name: string) => string> = {
  mdi: (name) => `@mdi/svg/svg/${name}.svg`,
  ms: (name) => `@material-symbols/svg-400/rounded/${name}.svg`,
  si: (name) => `simple-icons/icons/${name}.svg`,
};

/** A sign on a grid that starts at its top left corner. */
interface Shape {
  width: number;
  height: number;
  content: string;
}

/** How large a glyph is drawn, and where. */
export interface GlyphPlace {
  /** Side of the picture, in points. */
  size: number;
  /** Side of the glyph's own square inside it; the whole picture if left out. */
  glyph?: number;
  /** Moves the glyph up from the middle, in points. */
  raise?: number;
  /** Scales the visible shape to this longest side and centres it, so that a family looks equally large. */
  fit?: number;
}

/** The glyph's shapes, laid in the middle of a picture. */
export function glyphShape(name: string, { size, glyph = size, fit, raise = 0 }: GlyphPlace): string {
  const shape = shapeNamed(name);
  const seen = fit ? visibleBox(shape) : { x: 0, y: 0, width: shape.width, height: shape.height };
  const scale = fit ? fit / Math.max(seen.width, seen.height) : glyph / shape.width;
  const left = size / 2 - (seen.x + seen.width / 2) * scale;
  const top = size / 2 - raise - (seen.y + seen.height / 2) * scale;
  return `<g transform="translate(${round(left)} ${round(top)}) scale(${round(scale)})">${shape.content}</g>`;
}

function shapeNamed(name: string): Shape {
  const [set = '', icon = ''] = name.split(':');
  if (set === 'own') {
    const content = figures[icon];
    if (!content) throw new Error(`No figure is called "${icon}"`);
    return { width: 24, height: 24, content };
  }
  const fileOf = ICON_SETS[set];
  if (!fileOf) throw new Error(`No icon set is called "${set}"`);
  return parsed(readFileSync(packages.resolve(fileOf(icon)), 'utf8'));
}

function parsed(svg: string): Shape {
  const [x = 0, y = 0, width = 24, height = 24] = (/viewBox="([^"]+)"/.exec(svg)?.[1] ?? '')
    .split(' ')
    .map(Number);
  const shapes = (/<svg[^>]*>(.*)<\/svg>/s.exec(svg)?.[1] ?? '').replace(/<title>.*?<\/title>/s, '');
  return { width, height, content: `<g transform="translate(${-x} ${-y})">${shapes}</g>` };
}

function visibleBox(shape: Shape) {
  const box = new Resvg(svgPage(shape.width, shape.height, shape.content)).getBBox();
  return box ?? { x: 0, y: 0, width: shape.width, height: shape.height };
}

function round(value: number): number {
  return Math.round(value * 1e5) / 1e5;
}
