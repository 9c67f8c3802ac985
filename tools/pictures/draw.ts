/** Draws the app's pictures: `npx tsx tools/pictures/draw.ts [folder or file below res/image]`. */
import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import { MissingDrawing } from './drawingNamed';
import { type PictureFile, pictureFiles } from './files';
import { writeLists } from './lists';

const ROOT = join(__dirname, '../..');
const PIXELS_PER_POINT = 3;

function draw({ path, theme, picture }: PictureFile): void {
  const page = new Resvg(picture.svg(theme), {
    fitTo: { mode: 'width', value: picture.width * PIXELS_PER_POINT },
    font: { loadSystemFonts: false, fontDirs: [join(ROOT, 'res/fonts')] },
  });
  const file = join(ROOT, 'res/image', path);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, page.render().asPng());
}

const wanted = process.argv[2]?.replace(/^res\/image\//, '') ?? '';
const files = pictureFiles().filter(({ path }) => path.startsWith(wanted));
for (const file of files) {
  try {
    draw(file);
  } catch (error) {
    if (!(error instanceof MissingDrawing)) throw error;
    console.error(`${file.path}: ${error.message}`);
    process.exitCode = 1;
  }
}
writeLists();
console.log(`${files.length} pictures`);
