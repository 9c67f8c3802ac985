/*
 * Passes pairs of previous and new routes to `getRouteDiff` and compares the removed chunk ids and
 * the range of positions in each sent chunk. The routes are slices of one array, so their common
 * positions are the same objects, as the comparison by identity in `getRouteDiff` requires.
 */
import { getRouteDiff } from './getRouteDiff';

/**
 * The longitude equals the index, so the coordinates of a chunk tell which positions it contains.
 */
const longRoute = Array.from({ length: 1000 }, (_, index) => ({ latitude: 0, longitude: index }));
const wrongPosition = { latitude: 1, longitude: 0 };

// Columns: name, previous route, new route, removed ids, sent ranges. Going from 1000 to 601
// positions leaves ceil(600 / 200) = 3 of 5 chunks, so 3 and 4 are removed.
it.each([
  ['the first position', [], longRoute.slice(0, 1), [], []],
  ['a complete route', [], longRoute.slice(0, 402), [], ['0-201', '200-401', '400-401']],
  ['one more position', longRoute.slice(0, 450), longRoute.slice(0, 451), [], ['400-450']],
  [
    'the first position of a new chunk',
    longRoute.slice(0, 401),
    longRoute.slice(0, 402),
    [],
    ['200-401', '400-401'],
  ],
  ['the second position of a new chunk', longRoute.slice(0, 402), longRoute.slice(0, 403), [], ['400-402']],
  [
    'a corrected position',
    [...longRoute.slice(0, 399), wrongPosition],
    longRoute.slice(0, 402),
    [],
    ['200-401', '400-401'],
  ],
  [
    'a position that replaces a wrong one',
    [...longRoute.slice(0, 449), wrongPosition],
    longRoute.slice(0, 450),
    [],
    ['400-449'],
  ],
  ['a shorter route', longRoute.slice(0, 450), longRoute.slice(0, 3), [1, 2], ['0-2']],
  ['a route without a wrong place at its end', longRoute, longRoute.slice(0, 601), [3, 4], ['400-600']],
  ['another route', [wrongPosition, wrongPosition], longRoute.slice(0, 3), [], ['0-2']],
])(
  'sends only the changed chunks to the map: %s',
  (_, previousRoute, route, removedChunks, expectedChunks) => {
    const changes = getRouteDiff(previousRoute, route);
    const chunks = changes.add.map(({ geometry: { coordinates } }) => {
      const indexes = coordinates.map(([longitude]) => longitude);
      return `${indexes[0]}-${indexes.at(-1)}`;
    });
    expect([changes.remove, chunks]).toEqual([removedChunks, expectedChunks]);
  },
);
