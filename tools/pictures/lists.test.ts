import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from '../buildApp';
import { imageLists, renderImageList } from './lists';

it.each(imageLists)('has written the $theme pictures as the tables name them', ({ theme, file }) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(renderImageList(theme, file));
});
