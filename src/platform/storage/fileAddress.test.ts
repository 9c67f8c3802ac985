/*
 * Checks that the two conversions reverse each other, and that a value already in the wanted form
 * stays as it is.
 */
import { addressOfPath, pathOfAddress } from './fileAddress';

it.each([
  ['/data/a b/100%#1?.jpg', 'file:///data/a%20b/100%25%231%3F.jpg'],
  ['blob:http://localhost/1', 'blob:http://localhost/1'],
])('knows the file %s by its address and back', (path, address) => {
  expect([addressOfPath(path), pathOfAddress(address)]).toEqual([address, path]);
  expect([addressOfPath(address), pathOfAddress(path)]).toEqual([address, path]);
});
