import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { Resvg } from '@resvg/resvg-js';
import { createSvg } from './createSvg';
import { customIcons } from './customIcons';

const requirePackage = createRequire(__filename);

const ICON_PATH_GETTERS: Record<string, (name: string) => string> = {
  mdi: (name) => `@mdi/svg/svg/${name}.svg`,
  ms: (name) => `@material-symbols/svg-400/rounded/${name}.svg`,
  si: (name) => `simple-icons/icons/${name}.svg`,
};

/** The SVG content of an icon, and the size of its grid. */
interface GlyphSource {
  width: number;
  height: number;
  content: string;
}

/** The size and position of an icon in a picture. */
export interface GlyphLayout {
  /** Width and height of the picture in points. */
  size: number;
  /** Width and height of the icon's grid in points. The default is the size of the picture. */
  glyphSize?: number;
  /** Moves the icon up from the centre, in points. */
  offsetUp?: number;
  /**
   * Scales the visible part of the icon to this size and centres it, so that all icons of a group look equally large.
   */
  visibleSize?: number;
}

/** Returns the SVG of an icon, centred in a picture. */
export function renderGlyph(
  name: string,
  { size, glyphSize = size, visibleSize, offsetUp = 0 }: GlyphLayout,
): string {
  const source = loadGlyph(name);
  let centeredArea = { x: 0, y: 0, width: source.width, height: source.height };
  let scale = glyphSize / source.width;
  if (visibleSize) {
    centeredArea = getVisibleArea(source);
    scale = visibleSize / Math.max(centeredArea.width, centeredArea.height);
  }
  const left = size / 2 - (centeredArea.x + centeredArea.width / 2) * scale;
  const top = size / 2 - offsetUp - (centeredArea.y + centeredArea.height / 2) * scale;
  return `<g transform="translate(${roundToFiveDecimals(left)} ${roundToFiveDecimals(top)}) scale(${roundToFiveDecimals(scale)})">${source.content}</g>`;
}

function loadGlyph(name: string): GlyphSource {
  const [iconSet = '', icon = ''] = name.split(':');
  if (iconSet === 'own') {
    const content = customIcons[icon];
    if (!content) throw new Error(`There is no icon called "${icon}" in customIcons/`);
    return { width: 24, height: 24, content };
  }
  const getIconPath = ICON_PATH_GETTERS[iconSet];
  if (!getIconPath) throw new Error(`There is no icon set called "${iconSet}"`);
  return parseSvg(readFileSync(requirePackage.resolve(getIconPath(icon)), 'utf8'));
}

function parseSvg(svg: string): GlyphSource {
  const [x = 0, y = 0, width = 24, height = 24] = (/viewBox="([^"]+)"/.exec(svg)?.[1] ?? '')
    .split(' ')
    .map(Number);
  const shapes = (/<svg[^>]*>(.*)<\/svg>/s.exec(svg)?.[1] ?? '').replace(/<title>.*?<\/title>/s, '');
  return { width, height, content: `<g transform="translate(${-x} ${-y})">${shapes}</g>` };
}

function getVisibleArea(source: GlyphSource) {
  const boundingBox = new Resvg(createSvg(source.width, source.height, source.content)).getBBox();
  return boundingBox ?? { x: 0, y: 0, width: source.width, height: source.height };
}

function roundToFiveDecimals(value: number): number {
  return Math.round(value * 1e5) / 1e5;
}
