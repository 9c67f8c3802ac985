/*
 * Compares the stored permission texts with freshly generated ones, so a changed translation fails
 * here until the files are written again.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { projectFolder } from './buildApp';
import { createPermissionReasons, permissionReasonFiles } from './permissionReasons';

it.each(Object.entries(permissionReasonFiles))(
  'has current texts for the permission prompts on iPhones: %s',
  (language, file) => {
    expect(readFileSync(join(projectFolder, file), 'utf8')).toBe(createPermissionReasons(language));
  },
);

it('translates the texts of all permission prompts on iPhones', () => {
  const { infoPlist } = require('../app.json').expo.ios;
  const reasonNames = Object.keys(infoPlist).filter((name) => name.endsWith('UsageDescription'));
  // German stands for the languages other than English, which share one set of keys. Additional
  // keys are allowed.
  expect(Object.keys(JSON.parse(createPermissionReasons('de')).ios)).toEqual(
    expect.arrayContaining(reasonNames),
  );
});
