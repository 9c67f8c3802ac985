import { type Color, getColor, type Theme } from './colors';
import { createSvg } from './createSvg';
import { getDrawing } from './getDrawing';
import { type GlyphLayout, renderGlyph } from './renderGlyph';

export interface Picture {
  /** The size on the screen in points. */
  width: number;
  height: number;
  svg(theme: Theme): string;
  /** The file for the dark theme. The default is "<name>_dark". Null if both themes use the same file. */
  darkFile?: string | null;
}

/** The pictures of a folder below `res/image`, by file name without ".png". */
export interface PictureFolder {
  folder: string;
  pictures: Record<string, Picture>;
}

export interface GlyphOptions extends GlyphLayout {
  color?: Color;
  /** A filled shape behind the icon. */
  background?: { color: Color; size?: number; cornerRadius?: number };
}

/**
 * An icon in one colour: "mdi:run" (Material Design Icons), "ms:home" (Material Symbols), "si:discord" (Simple Icons)
 * or "own:punch" (from `customIcons/`).
 */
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

/** The picture that the function with this name in `drawings/` draws. */
export function drawing(name: string, width: number, height = width): Picture {
  return { width, height, svg: (theme) => getDrawing(name)(theme) };
}

/** Uses the same file for both themes. */
export function inBothThemes(picture: Picture): Picture {
  return { ...picture, darkFile: null };
}

function drawBackground(pictureSize: number, size: number, cornerRadius = size / 2, color: string): string {
  const start = (pictureSize - size) / 2;
  return `<rect x="${start}" y="${start}" width="${size}" height="${size}" rx="${cornerRadius}" fill="${color}"/>`;
}
