import { drawingNamed } from './drawingNamed';
import { type GlyphPlace, glyphShape } from './glyphShape';
import { svgPage } from './svgPage';
import { type Colour, colourIn, type Theme } from './tones';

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

export interface GlyphLook extends GlyphPlace {
  colour?: Colour;
  /** A filled shape behind the glyph. */
  plate?: { colour: Colour; size?: number; corner?: number };
}

/** A single-coloured sign: "mdi:run", "ms:home" (Material Symbols), "si:discord" or "own:squat". */
export function glyph(name: string, look: GlyphLook): Picture {
  const { size, colour = 'ink', plate } = look;
  return {
    width: size,
    height: size,
    svg: (theme) => {
      const behind = plate
        ? plateShape(size, plate.size ?? size, plate.corner, colourIn(theme, plate.colour))
        : '';
      const shown = colourIn(theme, colour);
      const sign = `<g fill="${shown}" color="${shown}">${glyphShape(name, look)}</g>`;
      return svgPage(size, size, behind + sign);
    },
  };
}

/** A picture drawn by the function of that name in one of the modules in drawings/. */
export function drawing(name: string, width: number, height = width): Picture {
  return { width, height, svg: (theme) => drawingNamed(name)(theme) };
}

/** One file for both themes. */
export function inBothThemes(picture: Picture): Picture {
  return { ...picture, darkFile: null };
}

/** For dark files that don't follow the rule "<name>_dark". */
export function withDarkFile(darkFile: string, picture: Picture): Picture {
  return { ...picture, darkFile };
}

function plateShape(page: number, side: number, corner = side / 2, colour: string): string {
  const start = (page - side) / 2;
  return `<rect x="${start}" y="${start}" width="${side}" height="${side}" rx="${corner}" fill="${colour}"/>`;
}
