/*
 * Supplies the map's look for the light and dark themes. Each theme pairs a style URL from the
 * build settings with a list of rules that adjust the provider's default style. The same rules can
 * be queried for a single colour, so that other drawing can match the map.
 */
import { buildSettings } from '../../platform/buildSettings';

/**
 * A selector plus one change. As in Google's map styling, a selector that is left out covers every
 * feature or every element.
 */
export interface MapStyleRule {
  readonly featureType?: string;
  readonly elementType?: string;
  /**
   * A tuple of exactly one styler. getMapColor destructures only the first entry, so a second one
   * would go unnoticed there.
   */
  readonly stylers: readonly [{ readonly color: string } | { readonly visibility: 'off' }];
}

export interface MapStyleTheme {
  /** URL of the map provider's style document. Empty in a build without a provider. */
  readonly styleUrl: string;
  /** Changes to the provider's default style. Empty to keep the default. */
  readonly googleMapStyle: readonly MapStyleRule[];
}

/**
 * With no rules here, getMapColor returns undefined for every query on this theme, and callers
 * must cope with that.
 */
export const LightMapStyle: MapStyleTheme = { styleUrl: buildSettings.lightMapStyle, googleMapStyle: [] };

export const DarkMapStyle: MapStyleTheme = {
  styleUrl: buildSettings.darkMapStyle,
  googleMapStyle: [
    { elementType: 'geometry', stylers: [{ color: '#212121' }] },
    { elementType: 'labels.icon', stylers: [{ visibility: 'off' }] },
    { elementType: 'labels.text.fill', stylers: [{ color: '#757575' }] },
    { elementType: 'labels.text.stroke', stylers: [{ color: '#212121' }] },
    { featureType: 'administrative', elementType: 'geometry', stylers: [{ color: '#757575' }] },
    {
      featureType: 'administrative.country',
      elementType: 'labels.text.fill',
      stylers: [{ color: '#9e9e9e' }],
    },
    { featureType: 'administrative.land_parcel', stylers: [{ visibility: 'off' }] },
    {
      featureType: 'administrative.locality',
      elementType: 'labels.text.fill',
      stylers: [{ color: '#bdbdbd' }],
    },
    { featureType: 'poi', elementType: 'labels.text.fill', stylers: [{ color: '#757575' }] },
    { featureType: 'poi.park', elementType: 'geometry', stylers: [{ color: '#181818' }] },
    { featureType: 'poi.park', elementType: 'labels.text.fill', stylers: [{ color: '#616161' }] },
    { featureType: 'poi.park', elementType: 'labels.text.stroke', stylers: [{ color: '#1b1b1b' }] },
    { featureType: 'road', elementType: 'geometry.fill', stylers: [{ color: '#2c2c2c' }] },
    { featureType: 'road', elementType: 'labels.text.fill', stylers: [{ color: '#8a8a8a' }] },
    { featureType: 'road.arterial', elementType: 'geometry', stylers: [{ color: '#373737' }] },
    { featureType: 'road.highway', elementType: 'geometry', stylers: [{ color: '#3c3c3c' }] },
    {
      featureType: 'road.highway.controlled_access',
      elementType: 'geometry',
      stylers: [{ color: '#4e4e4e' }],
    },
    { featureType: 'road.local', elementType: 'labels.text.fill', stylers: [{ color: '#616161' }] },
    { featureType: 'transit', elementType: 'labels.text.fill', stylers: [{ color: '#757575' }] },
    { featureType: 'water', elementType: 'geometry', stylers: [{ color: '#000000' }] },
    { featureType: 'water', elementType: 'labels.text.fill', stylers: [{ color: '#3d3d3d' }] },
  ],
};

/** Returns the colour that the rules set for a type of map element. The last matching rule applies. */
export function getMapColor(
  { googleMapStyle }: MapStyleTheme,
  wantedFeature: string | undefined,
  wantedElement: string,
): string | undefined {
  // The match is exact and ignores the hierarchy: in the dark style, 'road.highway' with
  // 'labels.text.fill' finds nothing, although 'road' has such a rule. An undefined feature finds
  // only the rules without a featureType, so undefined with 'geometry' gives '#212121'.
  const stylers = googleMapStyle
    .filter(({ featureType, elementType }) => featureType === wantedFeature && elementType === wantedElement)
    .map(({ stylers: [styler] }) => styler);
  // A visibility styler becomes an empty array, which flatMap drops, so 'labels.icon' without a
  // feature gives undefined.
  return stylers.flatMap((styler) => ('color' in styler ? styler.color : [])).at(-1);
}
