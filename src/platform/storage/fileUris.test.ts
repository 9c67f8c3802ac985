import { pathToUri, uriToPath } from './fileUris';

it.each([
  ['/data/a b/100%#1?.jpg', 'file:///data/a%20b/100%25%231%3F.jpg'],
  ['blob:http://localhost/1', 'blob:http://localhost/1'],
])('knows the file %s by its address and back', (path, address) => {
  expect([pathToUri(path), uriToPath(address)]).toEqual([address, path]);
  expect([pathToUri(address), uriToPath(path)]).toEqual([address, path]);
});
