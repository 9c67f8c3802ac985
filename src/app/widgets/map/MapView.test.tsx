import { act, render } from '@testing-library/react';
import type { ReactNode } from 'react';
import type { RouteChunk } from './getRouteDiff';

/** The first and the last position of each line that was passed to the map. */
const mockLines: string[] = [];
/** The props of the map, and the longitude and latitude of its centre and its markers. */
const mockView = { map: {}, center: [], markers: [] as number[][] };
jest.mock('@maplibre/maplibre-react-native', () => ({
  Map: ({ children, ...props }: { children: ReactNode }) => {
    mockView.map = props;
    return children;
  },
  Camera: ({ initialViewState }: { initialViewState: { center: [] } }) => {
    mockView.center = initialViewState.center;
    return null;
  },
  Marker: ({ lngLat }: { lngLat: number[] }) => {
    mockView.markers.push(lngLat);
    return null;
  },
  GeoJSONSource: ({ id, data }: { id: string; data: RouteChunk }) => {
    const longitudes = data.geometry.coordinates.map(([longitude]) => longitude);
    mockLines.push(`${id}: ${longitudes[0]}-${longitudes.at(-1)}`);
    return null;
  },
}));

// The extension selects the component for phones. Without it, Jest would import `MapView.web.tsx`.
const { MapView } = jest.requireActual<typeof import('./MapView')>('./MapView.tsx');

const positions = Array.from({ length: 7204 }, (_, index) => ({ latitude: 0, longitude: index }));
const center = { latitude: 0, longitude: 0 };

it('passes only the last hour of a long route to the map again when a position is added', async () => {
  const createMap = (length: number) => <MapView center={center} route={positions.slice(0, length)} />;
  const { rerender } = render(createMap(7203));
  // The map appears when its style has loaded.
  await act(async () => {});
  expect(mockLines.splice(0)).toEqual(['way0: 0-3601', 'way1: 3600-7201', 'way2: 7200-7202']);
  rerender(createMap(7204));
  expect(mockLines.splice(0)).toEqual(['way2: 7200-7203']);
  rerender(createMap(3601));
  expect(mockLines).toEqual(['way0: 0-3600']);
});

it.each([true, false])(
  'shows each marker at its position on a map that can be moved: %p',
  async (isMovable) => {
    mockView.markers = [];
    const start = { latitude: 52, longitude: 13 };
    const end = { latitude: 53, longitude: 14 };
    const markers = [
      { type: 'start', position: start },
      { type: 'position', position: end },
    ] as const;
    render(<MapView center={{ latitude: 51, longitude: 12 }} markers={markers} isMovable={isMovable} />);
    await act(async () => {});
    expect(mockView).toMatchObject({
      map: { dragPan: isMovable, touchZoom: isMovable },
      center: [12, 51],
      markers: [
        [13, 52],
        [14, 53],
      ],
    });
  },
);
