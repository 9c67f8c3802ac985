/** Draws the app's pictures: `npx tsx tools/pictures/draw.ts [folder or file below res/image]`. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import { MissingDrawingFailure } from './getDrawing';
import { getPictureFiles, type PictureFile } from './getPictureFiles';
import { writeImageLists } from './lists';

const projectFolder = join(__dirname, '../..');
/**
 * A picture with a width of 24 points becomes a PNG 72 pixels wide.
 */
const PIXELS_PER_POINT = 3;

function drawPicture({ path, theme, picture }: PictureFile): void {
  // Only the width is given, so the height follows from the proportions of the SVG. Without system
  // fonts, texts look the same on each computer.
  const renderer = new Resvg(picture.svg(theme), {
    fitTo: { mode: 'width', value: picture.width * PIXELS_PER_POINT },
    font: { loadSystemFonts: false, fontDirs: [join(projectFolder, 'res/fonts')] },
  });
  const file = join(projectFolder, 'res/image', path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, renderer.render().asPng());
}

/**
 * Without an argument the prefix is empty and matches every path.
 */
const pathPrefix = process.argv[2]?.replace(/^res\/image\//, '') ?? '';
const files = getPictureFiles().filter(({ path }) => path.startsWith(pathPrefix));
for (const file of files) {
  try {
    drawPicture(file);
  } catch (error) {
    // A missing drawing is reported and the loop goes on, but the exit code still marks the run as
    // failed. Other errors end it at once.
    if (!(error instanceof MissingDrawingFailure)) throw error;
    console.error(`${file.path}: ${error.message}`);
    process.exitCode = 1;
  }
}
writeImageLists();
console.log(`${files.length} pictures`);
