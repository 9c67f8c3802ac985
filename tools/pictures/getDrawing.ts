import { readdirSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Theme } from './colors';

/** Returns a picture as SVG. Its width and height are the picture's size in points. */
export type Drawing = (theme: Theme) => string;

/** The default export of each file in `drawings/`. */
export type Drawings = Record<string, Drawing>;

const DRAWINGS_FOLDER = join(__dirname, 'drawings');
const requireModule = createRequire(__filename);
let drawings: Drawings | undefined;

export class MissingDrawingFailure extends Error {}

/** Returns the drawing with this name from the files in `drawings/`. */
export function getDrawing(name: string): Drawing {
  drawings ??= Object.assign(
    {},
    ...readdirSync(DRAWINGS_FOLDER).map((file) => requireModule(join(DRAWINGS_FOLDER, file)).default),
  ) as Drawings;
  const drawing = drawings[name];
  if (!drawing) throw new MissingDrawingFailure(`There is no drawing called "${name}" in drawings/`);
  return drawing;
}
