import type { StyleProp, ViewStyle } from 'react-native';
import type { GpsPosition } from '../../../device/GpsCorrector';
import type { MarkerType } from './markers';

export interface MapMarker {
  readonly type: MarkerType;
  readonly position: GpsPosition;
}

export interface MapViewProps {
  /** Centre of the initial view, which shows about one kilometre. */
  readonly center: GpsPosition;
  readonly route?: readonly GpsPosition[];
  readonly markers?: readonly MapMarker[];
  /**
   * Whether something covers most of the map. On phones, a new route is then shown only after the map is visible again.
   */
  readonly isCovered?: boolean;
  /** Positions to show. The view changes whenever a new list is passed. */
  readonly fittedPositions?: readonly GpsPosition[];
  /** Margins around the `fittedPositions`. A change adjusts the view. */
  readonly fitMargins?: { readonly horizontal: number; readonly top: number; readonly bottom: number };
  /** Position that the view follows. The view moves whenever a new object is passed, even for the same position. */
  readonly followedPosition?: GpsPosition;
  /** False if the user must not move the map. */
  readonly isMovable?: boolean;
  readonly hasCompass?: boolean;
  /** Only for browsers. On phones, users zoom with their fingers. */
  readonly hasZoomButtons?: boolean;
  /** Height that is covered at the top, e.g. by the phone's status bar. */
  readonly topInset?: number;
  onLoaded?(): void;
  readonly style?: StyleProp<ViewStyle>;
}

export const INITIAL_ZOOM = 14.7;

export const toLngLat = ({ longitude, latitude }: GpsPosition): [number, number] => [longitude, latitude];

/**
 * Converts a route to coordinates for the map. If the route crosses the 180th meridian, its longitudes continue beyond
 * 180 degrees. Otherwise, the map would draw a line around the world.
 */
export function routeToLngLats(route: readonly GpsPosition[]): [number, number][] {
  let lastLongitude = route[0]?.longitude ?? 0;
  return route.map(({ longitude, latitude }) => {
    lastLongitude = longitude + 360 * Math.round((lastLongitude - longitude) / 360);
    return [lastLongitude, latitude];
  });
}

/** Converts a route to GeoJSON for the map. */
export function createRouteFeature(route: readonly GpsPosition[]) {
  const coordinates = route.length > 1 ? routeToLngLats(route) : [];
  return { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates } } as const;
}

export const getRouteLineStyle = (accentColor: string) =>
  ({
    layout: { 'line-join': 'miter' },
    paint: { 'line-color': accentColor, 'line-width': 4 },
  }) as const;
