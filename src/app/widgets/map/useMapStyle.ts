import type { StyleSpecification as PhoneStyle } from '@maplibre/maplibre-react-native';
import type { StyleSpecification as BrowserStyle } from 'maplibre-gl';
import { useEffect, useState } from 'react';
import { withTimeout } from '../../../platform/withTimeout';
import { useDynamicsContext } from '../../context/dynamics';
import { getMapColor, type MapStyleTheme } from '../../theme/mapStyle';

/** A style document that the map libraries of phones and browsers both support. */
export type MapStyle = PhoneStyle & BrowserStyle;

const STYLE_TIMEOUT_MS = 5000;
const DEFAULT_BACKGROUND = '#f2efe9';

const loadedStyles: Record<string, MapStyle> = {};

/** Returns a style with a plain background, for a route on a map without a provider. */
const createPlainStyle = (theme: MapStyleTheme): MapStyle => ({
  version: 8,
  sources: {},
  layers: [
    {
      id: 'ground',
      type: 'background',
      paint: { 'background-color': getMapColor(theme, undefined, 'geometry') ?? DEFAULT_BACKGROUND },
    },
  ],
});

async function requestStyle(url: string): Promise<MapStyle> {
  const loadedStyle = loadedStyles[url];
  if (loadedStyle) return loadedStyle;
  const response = await fetch(url);
  const style: MapStyle = await response.json();
  if (!response.ok || !Array.isArray(style.layers))
    throw new Error('The map provider returned no valid style.');
  loadedStyles[url] = style;
  return style;
}

/** Returns the map style of the current theme. Undefined until it's known. */
export function useMapStyle(): MapStyle | undefined {
  const { mapStyleTheme } = useDynamicsContext().theme.theme;
  const [style, setStyle] = useState<MapStyle>();
  useEffect(() => {
    let isActive = true;
    const showStyle = (newStyle: MapStyle) => isActive && setStyle(newStyle);
    const { styleUrl } = mapStyleTheme;
    const stylePromise = styleUrl ? requestStyle(styleUrl) : Promise.resolve(createPlainStyle(mapStyleTheme));
    withTimeout(STYLE_TIMEOUT_MS, stylePromise).catch(() => showStyle(createPlainStyle(mapStyleTheme)));
    // If the style arrives late, it replaces the plain background.
    stylePromise.then(showStyle, () => {});
    return () => {
      isActive = false;
    };
  }, [mapStyleTheme]);
  return style;
}
