import { readdirSync } from 'node:fs';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import type { Theme } from './tones';

/** Draws a picture as SVG text whose width and height are the picture's size in points. */
export type Drawing = (theme: Theme) => string;

/** What a module in drawings/ exports as its default. */
export type Drawings = Record<string, Drawing>;

const FOLDER = join(__dirname, 'drawings');
const load = createRequire(__filename);
let all: Drawings | undefined;

export class MissingDrawing extends Error {}

export function drawingNamed(name: string): Drawing {
  all ??= Object.assign(
    {},
    ...readdirSync(FOLDER).map((file) => load(join(FOLDER, file)).default),
  ) as Drawings;
  const found = all[name];
  if (!found) throw new MissingDrawing(`No module in drawings/ has "${name}"`);
  return found;
}
