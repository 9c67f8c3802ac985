import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { Resvg } from '@resvg/resvg-js';
import { figures } from './figures';
import type { GlyphLook } from './picture';

const packages = createRequire(__filename);

const ICON_SETS: Record<string, (name: string) => string> = {
  mdi: (name) => `@mdi/svg/svg/${name}.svg`,
  ms: (name) => `@material-symbols/svg-400/rounded/${name}.svg`,
  si: (name) => `simple-icons/icons/${name}.svg`,
};

interface Shape {
  viewBox: { x: number; y: number; width: number; height: number };
  content: string;
}

/** The glyph's shapes, laid in the middle of a picture of the given look. */
export function glyphShape(name: string, { size, glyph = size, fit, raise = 0 }: GlyphLook): string {
  const { viewBox, content } = shapeNamed(name);
  const seen = fit ? visibleBox({ viewBox, content }) : viewBox;
  const scale = fit ? fit / Math.max(seen.width, seen.height) : glyph / viewBox.width;
  const left = size / 2 - (seen.x + seen.width / 2) * scale;
  const top = size / 2 - raise - (seen.y + seen.height / 2) * scale;
  return `<g transform="translate(${round(left)} ${round(top)}) scale(${round(scale)})">${content}</g>`;
}

function shapeNamed(name: string): Shape {
  const [set = '', icon = ''] = name.split(':');
  if (set === 'own') {
    const content = figures[icon];
    if (!content) throw new Error(`No figure is called "${icon}"`);
    return { viewBox: { x: 0, y: 0, width: 24, height: 24 }, content };
  }
  const fileOf = ICON_SETS[set];
  if (!fileOf) throw new Error(`No icon set is called "${set}"`);
  return parsed(readFileSync(packages.resolve(fileOf(icon)), 'utf8'));
}

function parsed(svg: string): Shape {
  const [x = 0, y = 0, width = 24, height = 24] = (/viewBox="([^"]+)"/.exec(svg)?.[1] ?? '')
    .split(' ')
    .map(Number);
  const content = (/<svg[^>]*>(.*)<\/svg>/s.exec(svg)?.[1] ?? '').replace(/<title>.*?<\/title>/s, '');
  return { viewBox: { x, y, width, height }, content };
}

function visibleBox({ viewBox, content }: Shape) {
  const { x, y, width, height } = viewBox;
  const page = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${x} ${y} ${width} ${height}">${content}</svg>`;
  const box = new Resvg(page).getBBox();
  return box ? { x: box.x + x, y: box.y + y, width: box.width, height: box.height } : viewBox;
}

function round(value: number): number {
  return Math.round(value * 1e5) / 1e5;
}
