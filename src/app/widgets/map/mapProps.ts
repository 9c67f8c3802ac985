import type { StyleProp, ViewStyle } from 'react-native';
import type { GpsPosition } from '../../../device/GpsCorrector';
import type { MarkerType } from './markers';

export interface MapMarker {
  readonly type: MarkerType;
  readonly position: GpsPosition;
}

export interface MapViewProps {
  /** The middle of the first view, which shows about a kilometre. */
  readonly center: GpsPosition;
  readonly route?: readonly GpsPosition[];
  readonly markers?: readonly MapMarker[];
  /** Something else hides nearly all of the map: on phones, a new line waits until it has gone. */
  readonly isCovered?: boolean;
  /** The view moves to show all of these whenever the list is another one. */
  readonly fitTo?: readonly GpsPosition[];
  /** Kept free around what the view is fitted to; other margins fit it anew. */
  readonly fitMargins?: { readonly horizontal: number; readonly top: number; readonly bottom: number };
  /** The view moves with this position. */
  readonly follow?: GpsPosition;
  /** False where touches must not move the map. */
  readonly isMovable?: boolean;
  readonly hasCompass?: boolean;
  /** In browsers: on phones, fingers zoom. */
  readonly hasZoomButtons?: boolean;
  /** Covered by something else, such as the phone's status bar. */
  readonly topInset?: number;
  onLoaded?(): void;
  readonly style?: StyleProp<ViewStyle>;
}

export const INITIAL_ZOOM = 14.7;

export const toLngLat = ({ longitude, latitude }: GpsPosition): [number, number] => [longitude, latitude];

/** The line as maps take it. */
export function createRouteFeature(route: readonly GpsPosition[]) {
  const coordinates = route.length > 1 ? route.map(toLngLat) : [];
  return { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates } } as const;
}

/** The look of the line. */
export const getRouteLineStyle = (accentColor: string) =>
  ({
    layout: { 'line-join': 'miter' },
    paint: { 'line-color': accentColor, 'line-width': 4 },
  }) as const;
