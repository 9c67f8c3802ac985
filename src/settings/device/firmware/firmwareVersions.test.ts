/*
 * Checks that parts compare as numbers, so 10 is newer than 9, and that unreadable or empty
 * versions never count as an update.
 */
import { _dealWithOta } from './firmwareVersions';

it.each([
  ['V1.0.10.0', '1.0.9.9', true],
  ['v2.0.0.0', 'V1.9.9.9', true],
  ['1.2.3.4', 'V1.2.3.4', false],
  ['1.0.0.0', '1.0.0.1', false],
  ['1.2.4', '1.2.3', true],
  ['1.2.3', '1.2.3', false],
  ['1.0.0.1b', '1.0.0.1', false],
  ['1.0.0.2', '', false],
])('compares version %s with %s', (newVersion, current, isNewer) => {
  expect(_dealWithOta({ data: [{ newVersion }] }, current)).toBe(isNewer);
});
