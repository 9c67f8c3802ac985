import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from './buildApp';
import { files, reasonsIn } from './permissionReasons';

it.each(Object.entries(files))('an iPhone asks in the current texts: %s', (language, file) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(reasonsIn(language));
});
