/*
 * Builds a self-contained MapLibre style for the invented town. The places become GeoJSON features
 * in a single source, and each layer picks its features from it by the kind property. Both themes
 * share the same data and layers and differ only in the colours, which are fixed for the light
 * theme and looked up in the app's dark map style for the other.
 */
import type { LayerSpecification, StyleSpecification } from 'maplibre-gl';
import { DarkMapStyle, getMapColor } from '../../../src/app/theme/mapStyle';
import { createTownPlaces, type TownPlace } from './places';

interface MapColors {
  land: string;
  park: string;
  water: string;
  path: string;
  street: string;
  avenue: string;
  /**
   * Shows as a thin border, because a wider line in this colour lies beneath each street and
   * avenue.
   */
  streetEdge: string;
  labels: string;
}

/**
 * Falls back to black if the lookup gives no colour, so that a layer never receives an undefined
 * one.
 */
const getDarkColor = (feature: string | undefined, element: string) =>
  getMapColor(DarkMapStyle, feature, element) ?? '#000000';

const COLORS: Readonly<Record<'light' | 'dark', MapColors>> = {
  light: {
    land: '#f2efe9',
    park: '#cfe6c2',
    water: '#a9d1e6',
    path: '#b39f7d',
    street: '#ffffff',
    avenue: '#fbe7b2',
    streetEdge: '#d9d3c7',
    labels: '#5f5b55',
  },
  dark: {
    land: getDarkColor(undefined, 'geometry'),
    park: getDarkColor('poi.park', 'geometry'),
    water: getDarkColor('water', 'geometry'),
    path: getDarkColor('road.highway.controlled_access', 'geometry'),
    street: getDarkColor('road.arterial', 'geometry'),
    avenue: getDarkColor('road.highway.controlled_access', 'geometry'),
    streetEdge: getDarkColor('road', 'geometry.fill'),
    labels: getDarkColor('road', 'labels.text.fill'),
  },
};

export type TownTheme = keyof typeof COLORS;

const isPolygon = ({ kind }: TownPlace) => kind === 'park' || kind === 'water';

function createFeature(place: TownPlace) {
  const { kind, name = '', coordinates } = place;
  // A polygon takes a list of rings, hence the extra array around its single outline. A line takes
  // the points directly.
  const geometry = isPolygon(place)
    ? { type: 'Polygon' as const, coordinates: [coordinates] }
    : { type: 'LineString' as const, coordinates };
  // The layer filters and the text field can read only what is in properties, so kind and name
  // must be there. Places without a name get an empty string.
  return { type: 'Feature' as const, properties: { kind, name }, geometry };
}

/**
 * The kind also serves as the layer ID, which must be unique within a style, so each kind can have
 * just one area layer.
 */
const createAreaLayer = (kind: TownPlace['kind'], color: string): LayerSpecification => ({
  id: kind,
  type: 'fill',
  source: 'town',
  filter: ['==', 'kind', kind],
  paint: { 'fill-color': color },
});

/** Creates a layer of lines. The two widths are for the zoom levels 12 (a town) and 18 (a street corner). */
const createLineLayer = (
  kind: TownPlace['kind'],
  color: string,
  [widthAtZoom12, widthAtZoom18]: [number, number],
  id = kind as string,
) =>
  ({
    id,
    type: 'line',
    source: 'town',
    filter: ['==', 'kind', kind],
    layout: { 'line-cap': 'round', 'line-join': 'round' },
    paint: {
      'line-color': color,
      'line-width': ['interpolate', ['exponential', 1.5], ['zoom'], 12, widthAtZoom12, 18, widthAtZoom18],
    },
  }) satisfies LayerSpecification;

/**
 * The halo has the colour of the land, which keeps names legible where they cross other shapes.
 */
const createLabelLayer = (
  placement: 'line' | 'point',
  kinds: TownPlace['kind'][],
  colors: MapColors,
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
  paint: { 'text-color': colors.labels, 'text-halo-color': colors.land, 'text-halo-width': 1.5 },
});

/** Returns the map style of the town. It includes the map data. */
export function createTownStyle(theme: TownTheme): StyleSpecification {
  const colors = COLORS[theme];
  // Layers are painted in this order, later ones on top. Both edge layers come before both fills,
  // so that no border cuts across a junction. At zoom 18 a street's edge is 24 pixels wide and its
  // fill 20, which leaves 2 visible on each side. Between the zoom levels the width grows
  // exponentially: at zoom 15 a street's fill is about 5.3 pixels, not the 10.5 of a linear scale.
  return {
    version: 8,
    sources: {
      town: {
        type: 'geojson',
        data: { type: 'FeatureCollection', features: createTownPlaces().map(createFeature) },
      },
    },
    layers: [
      { id: 'land', type: 'background', paint: { 'background-color': colors.land } },
      createAreaLayer('park', colors.park),
      createAreaLayer('water', colors.water),
      createLineLayer('path', colors.path, [0.5, 5]),
      createLineLayer('street', colors.streetEdge, [1.5, 24], 'edges of streets'),
      createLineLayer('avenue', colors.streetEdge, [3, 36], 'edges of avenues'),
      createLineLayer('street', colors.street, [1, 20]),
      createLineLayer('avenue', colors.avenue, [2, 32]),
      createLabelLayer('line', ['avenue'], colors),
      createLabelLayer('point', ['park', 'water'], colors),
    ],
  };
}
