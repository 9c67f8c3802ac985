import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from './buildApp';
import { createReasons, reasonFiles } from './permissionReasons';

it.each(Object.entries(reasonFiles))('an iPhone asks in the current texts: %s', (language, file) => {
  expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(createReasons(language));
});

it('an iPhone asks nothing in English alone', () => {
  const { infoPlist } = require('../app.json').expo.ios;
  const reasonNames = Object.keys(infoPlist).filter((name) => name.endsWith('UsageDescription'));
  expect(Object.keys(JSON.parse(createReasons('de')).ios)).toEqual(expect.arrayContaining(reasonNames));
});
