import type { StyleSpecification as PhoneStyle } from '@maplibre/maplibre-react-native';
import type { StyleSpecification as BrowserStyle } from 'maplibre-gl';
import { useEffect, useState } from 'react';
import { inTime } from '../../../platform/inTime';
import { useDynamicsContext } from '../../context/dynamics';
import { type MapStyleTheme, mapColour } from '../../theme/mapStyle';

/** A document that both libraries can draw. */
export type MapStyle = PhoneStyle & BrowserStyle;

const WAIT_MS = 5000;
const USUAL_GROUND = '#f2efe9';

const loaded: Record<string, MapStyle> = {};

/** Without a provider the way still stands on something. */
const plainGround = (theme: MapStyleTheme): MapStyle => ({
  version: 8,
  sources: {},
  layers: [
    {
      id: 'ground',
      type: 'background',
      paint: { 'background-color': mapColour(theme, undefined, 'geometry') ?? USUAL_GROUND },
    },
  ],
});

async function fetchStyle(address: string): Promise<MapStyle> {
  const reply = await fetch(address);
  const style: MapStyle = await reply.json();
  if (!reply.ok || !Array.isArray(style.layers)) throw new Error('The provider has no such style.');
  return style;
}

async function styleOf(theme: MapStyleTheme): Promise<MapStyle> {
  const { styleAddress } = theme;
  if (!styleAddress) return plainGround(theme);
  try {
    loaded[styleAddress] ??= await inTime(WAIT_MS, fetchStyle(styleAddress));
    return loaded[styleAddress];
  } catch {
    return plainGround(theme);
  }
}

/** How the map of the current theme looks; none until that is known. */
export function useMapStyle(): MapStyle | undefined {
  const { mapStyleTheme } = useDynamicsContext().theme.theme;
  const [style, setStyle] = useState<MapStyle>();
  useEffect(() => {
    let isWanted = true;
    void styleOf(mapStyleTheme).then((document) => isWanted && setStyle(document));
    return () => {
      isWanted = false;
    };
  }, [mapStyleTheme]);
  return style;
}
