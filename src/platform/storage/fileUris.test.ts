/*
 * Checks both directions, including escaped "%", "#" and "?", and that converting twice changes
 * nothing.
 */
import { pathToUri, uriToPath } from './fileUris';

it.each([
  ['/data/a b/100%#1?.jpg', 'file:///data/a%20b/100%25%231%3F.jpg'],
  ['blob:http://localhost/1', 'blob:http://localhost/1'],
])('converts %s to a URI and back', (path, uri) => {
  expect([pathToUri(path), uriToPath(uri)]).toEqual([uri, path]);
  expect([pathToUri(uri), uriToPath(path)]).toEqual([uri, path]);
});
