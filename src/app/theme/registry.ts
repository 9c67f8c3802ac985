import { ThemeType } from './enumerations';
import { DarkTheme, LightTheme, type Theme } from './theme';

/** The themes of the app. All screens share these objects. */
export const ThemeRegistry: Readonly<Record<ThemeType, Theme>> = {
  [ThemeType.light]: new LightTheme(),
  [ThemeType.dark]: new DarkTheme(),
  [ThemeType.custom]: new LightTheme(),
};
