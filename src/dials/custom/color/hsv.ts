import { colord } from 'colord';

/** A colour. The hue is in degrees. Saturation and value (brightness) are between 0 and 1. */
export interface Hsv {
  hue: number;
  saturation: number;
  value: number;
}

/** Converts a colour to a text such as "#ff0000". */
export function hsvToHex({ hue, saturation, value }: Hsv): string {
  return colord({ h: hue, s: saturation * 100, v: value * 100 }).toHex();
}

/** Returns the most saturated, brightest colour of a hue. */
export function hueToHex(hue: number): string {
  return hsvToHex({ hue, saturation: 1, value: 1 });
}

/** Marks an empty slot in a list of colours. */
export const EMPTY_SLOT = 'isNull';

export type RecentColors = readonly string[];

export const NO_RECENT_COLORS: RecentColors = Array(5).fill(EMPTY_SLOT);

/** Adds a colour at the start, and removes the oldest one. */
export function addRecentColor(recentColors: RecentColors, color: string): RecentColors {
  return [color, ...recentColors.slice(0, -1)];
}
