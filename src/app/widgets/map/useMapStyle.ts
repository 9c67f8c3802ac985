import type { StyleSpecification as PhoneStyle } from '@maplibre/maplibre-react-native';
import type { StyleSpecification as BrowserStyle } from 'maplibre-gl';
import { useEffect, useState } from 'react';
import { withTimeout } from '../../../platform/withTimeout';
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

async function styleAt(address: string): Promise<MapStyle> {
  const known = loaded[address];
  if (known) return known;
  const reply = await fetch(address);
  const style: MapStyle = await reply.json();
  if (!reply.ok || !Array.isArray(style.layers)) throw new Error('The provider has no such style.');
  loaded[address] = style;
  return style;
}

/** How the map of the current theme looks; none until that is known. */
export function useMapStyle(): MapStyle | undefined {
  const { mapStyleTheme } = useDynamicsContext().theme.theme;
  const [style, setStyle] = useState<MapStyle>();
  useEffect(() => {
    let isWanted = true;
    const show = (document: MapStyle) => isWanted && setStyle(document);
    const { styleAddress } = mapStyleTheme;
    const arrival = styleAddress ? styleAt(styleAddress) : Promise.resolve(plainGround(mapStyleTheme));
    withTimeout(WAIT_MS, arrival).catch(() => show(plainGround(mapStyleTheme)));
    // Also when it comes late, in place of the plain ground.
    arrival.then(show, () => {});
    return () => {
      isWanted = false;
    };
  }, [mapStyleTheme]);
  return style;
}
