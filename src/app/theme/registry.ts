import { ThemeType } from './enumerations';
import { DarkTheme, LightTheme, type Theme } from './theme';

/** The themes of the app, each one shared by everybody who draws with it. */
export const ThemeRegistry: Readonly<Record<ThemeType, Theme>> = {
  [ThemeType.light]: new LightTheme(),
  [ThemeType.dark]: new DarkTheme(),
  [ThemeType.custom]: new LightTheme(),
};
