/*
 * Fails as soon as an image list on disk differs in any character from what `renderImageList`
 * returns now.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from '../buildApp';
import { imageLists, renderImageList } from './lists';

it.each(imageLists)('has an up-to-date list of the $theme pictures', ({ theme, file }) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(renderImageList(theme, file));
});
