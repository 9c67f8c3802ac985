import { colord } from 'colord';

/** Hue in degrees, saturation and value from 0 to 1. */
export interface Hsv {
  hue: number;
  saturation: number;
  value: number;
}

/** As "#" and six lower-case digits. */
export function colourText({ hue, saturation, value }: Hsv): string {
  return colord({ h: hue, s: saturation * 100, v: value * 100 }).toHex();
}

export function pureColour(hue: number): string {
  return colourText({ hue, saturation: 1, value: 1 });
}

/** A slot that holds no colour yet. */
export const NO_COLOUR = 'isNull';

export type RecentColours = readonly string[];

export const NO_RECENT_COLOURS: RecentColours = Array(5).fill(NO_COLOUR);

/** The newest comes first, the oldest goes. */
export function withColour(recent: RecentColours, colour: string): RecentColours {
  return [colour, ...recent.slice(0, -1)];
}
