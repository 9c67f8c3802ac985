import { useEffect } from 'react';
import type { GpsPosition } from '../../../device/GpsCorrector';
import { type MapViewProps, routeToLngLats, toLngLat } from './mapProps';

type Bounds = [west: number, south: number, east: number, north: number];

/** Moves the view. The cameras of browsers and phones both have these methods. */
interface Camera {
  easeTo(view: { center: [number, number] }): unknown;
  fitBounds(
    bounds: Bounds,
    options: { padding: { top: number; bottom: number; left: number; right: number } },
  ): unknown;
}

/** About 100 m, so that the view of a single position still shows its surroundings. */
const MIN_EXTENT_DEGREES = 0.001;

export function getBounds(positions: readonly GpsPosition[]): Bounds | undefined {
  if (positions.length === 0) return undefined;
  let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [longitude, latitude] of routeToLngLats(positions)) {
    west = Math.min(west, longitude - MIN_EXTENT_DEGREES);
    south = Math.min(south, latitude - MIN_EXTENT_DEGREES);
    east = Math.max(east, longitude + MIN_EXTENT_DEGREES);
    north = Math.max(north, latitude + MIN_EXTENT_DEGREES);
  }
  // The map of iPhones ignores a view whose center is beyond the 180th meridian.
  const excessDegrees = 360 * Math.round((west + east) / 2 / 360);
  return [west - excessDegrees, south, east - excessDegrees, north];
}

/** Moves the view according to the props, once the camera is available. */
export function useCameraMoves(
  camera: Camera | undefined,
  { followedPosition, fittedPositions, fitMargins }: MapViewProps,
): void {
  useEffect(() => {
    if (followedPosition) camera?.easeTo({ center: toLngLat(followedPosition) });
  }, [camera, followedPosition]);

  const { horizontal, top, bottom } = fitMargins ?? { horizontal: 0, top: 0, bottom: 0 };
  useEffect(() => {
    const bounds = getBounds(fittedPositions ?? []);
    const padding = { top, bottom, left: horizontal, right: horizontal };
    if (bounds) camera?.fitBounds(bounds, { padding });
  }, [camera, fittedPositions, horizontal, top, bottom]);
}
