/*
 * Checks that only a plain name is returned. "..%2f..%2fsettings" is a single path segment until
 * it's decoded, while "%zz" and "watch.bin" make the parsing throw.
 */
import { getFileNameFromUrl } from './getFileNameFromUrl';

it.each([
  ['https://files.example/ota/watch%202.bin?key=1/2#top', 'watch 2.bin'],
  ['https://files.example/ota/', undefined],
  ['https://files.example/ota/%2e%2e', undefined],
  ['https://files.example/..%2f..%2fsettings', undefined],
  ['https://files.example/..%5csettings', undefined],
  ['https://files.example/%zz', undefined],
  ['watch.bin', undefined],
])('returns the file name in %s', (url, name) => {
  expect(getFileNameFromUrl(url)).toBe(name);
});
