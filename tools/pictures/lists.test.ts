import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from '../buildApp';
import { listOf, lists } from './lists';

it.each(lists)('has written the $theme pictures as the tables name them', ({ theme, file }) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(listOf(theme, file));
});
