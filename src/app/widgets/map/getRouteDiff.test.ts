import { getRouteDiff } from './getRouteDiff';

const longRoute = Array.from({ length: 1000 }, (_, index) => ({ latitude: 0, longitude: index }));
const wrongPosition = { latitude: 1, longitude: 0 };

it.each([
  ['the first position', [], longRoute.slice(0, 1), true, []],
  ['a complete route', [], longRoute.slice(0, 402), true, ['0-201', '200-401', '400-401']],
  ['one more position', longRoute.slice(0, 450), longRoute.slice(0, 451), false, ['400-450']],
  [
    'the first position of a new chunk',
    longRoute.slice(0, 401),
    longRoute.slice(0, 402),
    false,
    ['200-401', '400-401'],
  ],
  [
    'the second position of a new chunk',
    longRoute.slice(0, 402),
    longRoute.slice(0, 403),
    false,
    ['400-402'],
  ],
  [
    'a corrected position',
    [...longRoute.slice(0, 399), wrongPosition],
    longRoute.slice(0, 402),
    false,
    ['200-401', '400-401'],
  ],
  [
    'a position that replaces a wrong one',
    [...longRoute.slice(0, 449), wrongPosition],
    longRoute.slice(0, 450),
    false,
    ['400-449'],
  ],
  ['a shorter route', longRoute.slice(0, 450), longRoute.slice(0, 3), true, ['0-2']],
  ['another route', [wrongPosition, wrongPosition], longRoute.slice(0, 3), true, ['0-2']],
])('sends only the changed chunks to the map: %s', (_, previousRoute, route, removeAll, expectedChunks) => {
  const changes = getRouteDiff(previousRoute, route);
  const chunks = changes.add.map(({ geometry: { coordinates } }) => {
    const indexes = coordinates.map(([longitude]) => longitude);
    return `${indexes[0]}-${indexes.at(-1)}`;
  });
  expect([changes.removeAll, chunks]).toEqual([removeAll, expectedChunks]);
});
