/*
 * Checks how positions become a line and a view, first near the 180th meridian and then through
 * the calls that the hook makes on a mocked camera.
 */
import { renderHook } from '@testing-library/react';
import { createRouteFeature, type MapViewProps } from './mapProps';
import { getBounds, useCameraMoves } from './useCameraMoves';

// Columns: name, longitudes, expected line, expected west and east. Eastwards, -179.995 becomes
// 180.005 in the line. The bounds 179.989 to 180.021 have their center beyond 180, so both are
// moved by -360 degrees.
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
    // Rounding removes the floating-point errors of adding 360 degrees or the margin.
    expect(coordinates.map(([longitude]) => Number(longitude?.toFixed(6)))).toEqual(line);
    expect(getBounds(route)?.map((degrees) => Number(degrees.toFixed(6)))).toEqual([
      west,
      -17.001,
      east,
      -16.999,
    ]);
  },
);

it('follows the current position, and shows the complete route with margins', () => {
  const camera = { easeTo: jest.fn(), fitBounds: jest.fn() };
  const center = { latitude: 52, longitude: 13 };
  const initialProps: Partial<MapViewProps> = { followedPosition: center };
  const { rerender } = renderHook((props) => useCameraMoves(camera, { center, ...props }), { initialProps });
  rerender({ followedPosition: { latitude: 52.1, longitude: 13.2 } });
  // One call for each new position object, with the longitude first. Without `fittedPositions`
  // there are no bounds, so `fitBounds` isn't called.
  expect(camera.easeTo.mock.calls).toEqual([[{ center: [13, 52] }], [{ center: [13.2, 52.1] }]]);
  expect(camera.fitBounds).not.toHaveBeenCalled();

  const fittedPositions = [center, { latitude: 53, longitude: 15 }];
  rerender({ fittedPositions, fitMargins: { horizontal: 10, top: 20, bottom: 30 } });
  // The bounds extend 0.001 degrees beyond the outermost positions, and `horizontal` is used for
  // both left and right.
  expect(camera.fitBounds.mock.calls).toEqual([
    [[12.999, 51.999, 15.001, 53.001], { padding: { top: 20, bottom: 30, left: 10, right: 10 } }],
  ]);
});
