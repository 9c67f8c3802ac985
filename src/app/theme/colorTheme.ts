import { colorSlots } from './colorSlots';
import { ColorType } from './enumerations';

/** Only `accentColor` ever changes: the theme provider writes the user's own into it. */
export type ColorTheme = Record<keyof typeof colorSlots, string>;

export const LightColorTheme = (): ColorTheme => colorsAt(0);

export const DarkColorTheme = (): ColorTheme => colorsAt(1);

function colorsAt(side: 0 | 1): ColorTheme {
  const colors = Object.entries(colorSlots).map(([name, slot]) => [name, ColorType[slot[side]]]);
  return Object.fromEntries(colors) as ColorTheme;
}
