import { readdirSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Theme } from './colors';

/** Draws a picture as SVG text whose width and height are the picture's size in points. */
export type Drawing = (theme: Theme) => string;

/** What a module in drawings/ exports as its default. */
export type Drawings = Record<string, Drawing>;

const FOLDER = join(__dirname, 'drawings');
const requireModule = createRequire(__filename);
let drawings: Drawings | undefined;

export class MissingDrawingFailure extends Error {}

export function getDrawing(name: string): Drawing {
  drawings ??= Object.assign(
    {},
    ...readdirSync(FOLDER).map((file) => requireModule(join(FOLDER, file)).default),
  ) as Drawings;
  const drawing = drawings[name];
  if (!drawing) throw new MissingDrawingFailure(`No module in drawings/ has "${name}"`);
  return drawing;
}
