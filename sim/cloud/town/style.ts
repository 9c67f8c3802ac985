import type { LayerSpecification, StyleSpecification } from 'maplibre-gl';
import { DarkMapStyle, mapColour } from '../../../src/app/theme/mapStyle';
import { type Place, townPlaces } from './places';

interface Colours {
  land: string;
  park: string;
  water: string;
  path: string;
  street: string;
  avenue: string;
  edge: string;
  names: string;
}

const dark = (feature: string | undefined, element: string) =>
  mapColour(DarkMapStyle, feature, element) ?? '#000000';

const COLOURS: Readonly<Record<'light' | 'dark', Colours>> = {
  light: {
    land: '#f2efe9',
    park: '#cfe6c2',
    water: '#a9d1e6',
    path: '#b39f7d',
    street: '#ffffff',
    avenue: '#fbe7b2',
    edge: '#d9d3c7',
    names: '#5f5b55',
  },
  dark: {
    land: dark(undefined, 'geometry'),
    park: dark('poi.park', 'geometry'),
    water: dark('water', 'geometry'),
    path: dark('road.highway.controlled_access', 'geometry'),
    street: dark('road.arterial', 'geometry'),
    avenue: dark('road.highway.controlled_access', 'geometry'),
    edge: dark('road', 'geometry.fill'),
    names: dark('road', 'labels.text.fill'),
  },
};

export type TownTheme = keyof typeof COLOURS;

const isArea = ({ kind }: Place) => kind === 'park' || kind === 'water';

function feature(place: Place) {
  const { kind, name = '', coordinates } = place;
  const geometry = isArea(place)
    ? { type: 'Polygon' as const, coordinates: [coordinates] }
    : { type: 'LineString' as const, coordinates };
  return { type: 'Feature' as const, properties: { kind, name }, geometry };
}

const area = (kind: Place['kind'], color: string): LayerSpecification => ({
  id: kind,
  type: 'fill',
  source: 'town',
  filter: ['==', 'kind', kind],
  paint: { 'fill-color': color },
});

/** Widths at the zooms of a town and of a street corner. */
const line = (kind: Place['kind'], color: string, [far, near]: [number, number], id = kind as string) =>
  ({
    id,
    type: 'line',
    source: 'town',
    filter: ['==', 'kind', kind],
    layout: { 'line-cap': 'round', 'line-join': 'round' },
    paint: {
      'line-color': color,
      'line-width': ['interpolate', ['exponential', 1.5], ['zoom'], 12, far, 18, near],
    },
  }) satisfies LayerSpecification;

const names = (
  placement: 'line' | 'point',
  kinds: Place['kind'][],
  colours: Colours,
): LayerSpecification => ({
  id: `names of ${placement}s`,
  type: 'symbol',
  source: 'town',
  filter: ['in', 'kind', ...kinds],
  layout: {
    'symbol-placement': placement,
    'text-field': ['get', 'name'],
    'text-font': ['sans-serif'],
    'text-size': 12,
  },
  paint: { 'text-color': colours.names, 'text-halo-color': colours.land, 'text-halo-width': 1.5 },
});

/** The style document of the town, which holds the town itself. */
export function townStyle(theme: TownTheme): StyleSpecification {
  const colours = COLOURS[theme];
  return {
    version: 8,
    sources: {
      town: {
        type: 'geojson',
        data: { type: 'FeatureCollection', features: townPlaces().map(feature) },
      },
    },
    layers: [
      { id: 'land', type: 'background', paint: { 'background-color': colours.land } },
      area('park', colours.park),
      area('water', colours.water),
      line('path', colours.path, [0.5, 5]),
      line('street', colours.edge, [1.5, 24], 'edges of streets'),
      line('avenue', colours.edge, [3, 36], 'edges of avenues'),
      line('street', colours.street, [1, 20]),
      line('avenue', colours.avenue, [2, 32]),
      names('line', ['avenue'], colours),
      names('point', ['park', 'water'], colours),
    ],
  };
}
