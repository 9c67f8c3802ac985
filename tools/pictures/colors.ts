export type Theme = 'light' | 'dark';

/** The colours of icons and drawings in the light and the dark theme. */
export const COLORS = {
  foreground: { light: '#2C2F34', dark: '#F2F0F4' },
  secondary: { light: '#5E5E62', dark: '#C7C6CA' },
  muted: { light: '#ABABAF', dark: '#767579' },
  disabled: { light: '#C7C6CA', dark: '#46464A' },
  accent: { light: '#FB471F', dark: '#DE421F' },
  danger: { light: '#D71921', dark: '#FC465C' },
  inverse: { light: '#FFFFFF', dark: '#1B1B1D' },
  panel: { light: '#E3E1E6', dark: '#303033' },
  card: { light: '#FFFFFF', dark: '#303033' },
  /** For rows on the background of the screen, which has the colour `panel`. */
  row: { light: '#FDFBFF', dark: '#303033' },
  white: { light: '#FFFFFF', dark: '#FFFFFF' },
  black: { light: '#1B1B1D', dark: '#1B1B1D' },
  /** For pictures that both themes use. It is visible on light and dark backgrounds. */
  neutral: { light: '#767579', dark: '#767579' },
  /** For icons on buttons and cards in the accent colour. */
  onAccent: { light: '#FFFFFF', dark: '#F2F0F4' },
  /** For icons on cards whose background is dark in the light theme, and light in the dark theme. */
  onInverse: { light: '#F2F0F4', dark: '#1B1B1D' },
  exerciseRing: { light: '#2C2F34', dark: '#E3E1E6' },
  standRing: { light: '#5E5E62', dark: '#ABABAF' },
  workoutButton: { light: '#5E5E62', dark: '#46464A' },
  /** For tabs that aren't selected. The tab bar is dark in both themes. */
  inactiveTab: { light: '#ABABAF', dark: '#919094' },
  gray: { light: '#919094', dark: '#919094' },
} as const;

export type ColorName = keyof typeof COLORS;

/** The name of a colour, or a hexadecimal value for the logos of other companies. */
export type Color = ColorName | `#${string}`;

export function getColor(theme: Theme, color: Color): string {
  return color in COLORS ? COLORS[color as ColorName][theme] : color;
}
