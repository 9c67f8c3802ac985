import { createRouteFeature } from './mapProps';
import { getBounds } from './useCameraMoves';

it.each([
  [
    'eastwards',
    [179.99, 179.995, -179.995, -179.98],
    [179.99, 179.995, 180.005, 180.02],
    [-180.011, -179.979],
  ],
  ['westwards', [-179.99, 179.97], [-179.99, -180.03], [179.969, 180.011]],
  ['not', [-0.5, 0.5], [-0.5, 0.5], [-0.501, 0.501]],
])(
  'shows a short line and a close view if the route crosses the 180th meridian %s',
  (_, longitudes, line, [west, east]) => {
    const route = longitudes.map((longitude) => ({ latitude: -17, longitude }));
    const { coordinates } = createRouteFeature(route).geometry;
    expect(coordinates.map(([longitude]) => Number(longitude?.toFixed(6)))).toEqual(line);
    expect(getBounds(route)?.map((degrees) => Number(degrees.toFixed(6)))).toEqual([
      west,
      -17.001,
      east,
      -16.999,
    ]);
  },
);
