import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from './buildApp';
import { files, reasonsIn } from './permissionReasons';

it.each(Object.entries(files))('an iPhone asks in the current texts: %s', (language, file) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(reasonsIn(language));
});

it('an iPhone asks nothing in English alone', () => {
  const { infoPlist } = require('../app.json').expo.ios;
  const asked = Object.keys(infoPlist).filter((name) => name.endsWith('UsageDescription'));
  expect(Object.keys(JSON.parse(reasonsIn('de')).ios)).toEqual(expect.arrayContaining(asked));
});
