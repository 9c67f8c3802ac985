/*
 * Merges each style definition's shared fields with its light or dark colour. The dark theme then
 * adjusts three of the results.
 */
import { FontFamily, FontWeight } from './enumerations';
import { type ThemeTextStyle, themeTextStyles } from './themeTextStyles';

export type TextTheme = Readonly<Record<keyof typeof themeTextStyles, ThemeTextStyle>>;

export const LightTextTheme = (): TextTheme => getThemeTextStyles('light');

export function DarkTextTheme(): TextTheme {
  const styles = getThemeTextStyles('dark');
  // Rest destructuring copies the style without its letterSpacing key and leaves the original
  // object unchanged.
  const { letterSpacing: _, ...textTitle19 } = styles.textTitle19;
  return {
    ...styles,
    textTitle4: { ...styles.textTitle4, fontFamily: FontFamily.Roboto_Light },
    textTitle19,
    buttonStartSportTitle: {
      ...styles.buttonStartSportTitle,
      fontFamily: FontFamily.DotMatrixText_Bold,
      fontWeight: FontWeight.FontWeight_400,
      letterSpacing: 0.5,
    },
  };
}

function getThemeTextStyles(theme: 'light' | 'dark'): TextTheme {
  const styles = Object.entries(themeTextStyles).map(([name, definition]) => [
    name,
    { ...definition.style, color: definition[theme] },
  ]);
  // Object.fromEntries forgets the key names, so the cast restores them.
  return Object.fromEntries(styles) as TextTheme;
}
