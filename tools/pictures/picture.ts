import { type Color, getColor, type Theme } from './colors';
import { createSvg } from './createSvg';
import { getDrawing } from './getDrawing';
import { type GlyphLayout, renderGlyph } from './renderGlyph';

export interface Picture {
  /** The size at which screens show it, in points. */
  width: number;
  height: number;
  svg(theme: Theme): string;
  /** Where the dark theme takes its picture: a file of its own (by default "<name>_dark"), or none. */
  darkFile?: string | null;
}

/** The pictures of one folder below res/image, by file name without ".png". */
export interface PictureFolder {
  folder: string;
  pictures: Record<string, Picture>;
}

export interface GlyphOptions extends GlyphLayout {
  color?: Color;
  /** A filled shape behind the glyph. */
  background?: { color: Color; size?: number; cornerRadius?: number };
}

/** A single-coloured sign: "mdi:run", "ms:home" (Material Symbols), "si:discord" or "own:squat". */
export function glyph(name: string, options: GlyphOptions): Picture {
  const { size, color = 'foreground', background } = options;
  return {
    width: size,
    height: size,
    svg: (theme) => {
      const backgroundSvg = background
        ? drawBackground(
            size,
            background.size ?? size,
            background.cornerRadius,
            getColor(theme, background.color),
          )
        : '';
      const glyphColor = getColor(theme, color);
      const glyphSvg = `<g fill="${glyphColor}" color="${glyphColor}">${renderGlyph(name, options)}</g>`;
      return createSvg(size, size, backgroundSvg + glyphSvg);
    },
  };
}

/** A picture drawn by the function of that name in one of the modules in drawings/. */
export function drawing(name: string, width: number, height = width): Picture {
  return { width, height, svg: (theme) => getDrawing(name)(theme) };
}

/** One file for both themes. */
export function inBothThemes(picture: Picture): Picture {
  return { ...picture, darkFile: null };
}

/** For dark files that don't follow the rule "<name>_dark". */
export function withDarkFile(darkFile: string, picture: Picture): Picture {
  return { ...picture, darkFile };
}

function drawBackground(pictureSize: number, size: number, cornerRadius = size / 2, color: string): string {
  const start = (pictureSize - size) / 2;
  return `<rect x="${start}" y="${start}" width="${size}" height="${size}" rx="${cornerRadius}" fill="${color}"/>`;
}
