/*
 * Compares the pieces that `changedPieces` returns for a former and a new line, and whether the
 * map has to remove everything first.
 */
import { changedPieces } from './wayPieces';

const way = Array.from({ length: 1000 }, (_, index) => ({ latitude: 0, longitude: index }));
const slip = { latitude: 1, longitude: 0 };

// Columns: name, former line, new line, `removeAll`, expected ranges. A line that isn't longer
// counts as entirely new. With the slip at index 399, 399 positions are known, and floor(397 /
// 200) = 1 is the first piece told.
it.each([
  ['its first position', [], way.slice(0, 1), true, []],
  ['a whole way', [], way.slice(0, 402), true, ['0-201', '200-401', '400-401']],
  ['one more position', way.slice(0, 450), way.slice(0, 451), false, ['400-450']],
  ['the first of a new piece', way.slice(0, 401), way.slice(0, 402), false, ['200-401', '400-401']],
  ['the second of a new piece', way.slice(0, 402), way.slice(0, 403), false, ['400-402']],
  [
    'a position in place of a slip',
    [...way.slice(0, 399), slip],
    way.slice(0, 402),
    false,
    ['200-401', '400-401'],
  ],
  ['a shorter way', way.slice(0, 450), way.slice(0, 3), true, ['0-2']],
  ['another way', [slip, slip], way.slice(0, 3), true, ['0-2']],
])('tells the map of %s', (_, former, line, removeAll, pieces) => {
  const changes = changedPieces(former, line);
  const told = changes.add.map(({ geometry: { coordinates } }) => {
    const places = coordinates.map(([longitude]) => longitude);
    return `${places[0]}-${places.at(-1)}`;
  });
  expect([changes.removeAll, told]).toEqual([removeAll, pieces]);
});
