import { colord } from 'colord';

/** Hue in degrees, saturation and value from 0 to 1. */
export interface Hsv {
  hue: number;
  saturation: number;
  value: number;
}

/** As "#" and six lower-case digits. */
export function hsvToHex({ hue, saturation, value }: Hsv): string {
  return colord({ h: hue, s: saturation * 100, v: value * 100 }).toHex();
}

export function hueToHex(hue: number): string {
  return hsvToHex({ hue, saturation: 1, value: 1 });
}

/** A slot that holds no colour yet. */
export const EMPTY_SLOT = 'isNull';

export type RecentColors = readonly string[];

export const NO_RECENT_COLORS: RecentColors = Array(5).fill(EMPTY_SLOT);

/** The newest comes first, the oldest goes. */
export function addRecentColor(recentColors: RecentColors, color: string): RecentColors {
  return [color, ...recentColors.slice(0, -1)];
}
