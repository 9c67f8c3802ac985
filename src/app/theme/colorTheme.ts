import { ColorType } from './enumerations';
import { themeColors } from './themeColors';

/** Only `accentColor` ever changes: the theme provider sets it to the user's accent colour. */
export type ColorTheme = Record<keyof typeof themeColors, string>;

export const LightColorTheme = (): ColorTheme => getThemeColors(0);

export const DarkColorTheme = (): ColorTheme => getThemeColors(1);

function getThemeColors(themeIndex: 0 | 1): ColorTheme {
  const colors = Object.entries(themeColors).map(([name, lightAndDark]) => [
    name,
    ColorType[lightAndDark[themeIndex]],
  ]);
  return Object.fromEntries(colors) as ColorTheme;
}
