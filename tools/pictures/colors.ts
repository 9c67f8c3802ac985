export type Theme = 'light' | 'dark';

/** Every colour of a glyph, for the light and the dark backgrounds it stands on. */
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
  /** Stands on the page itself, which has the colour of a panel. */
  row: { light: '#FDFBFF', dark: '#303033' },
  white: { light: '#FFFFFF', dark: '#FFFFFF' },
  black: { light: '#1B1B1D', dark: '#1B1B1D' },
  /** For pictures that both themes share: reads on light and on dark. */
  neutral: { light: '#767579', dark: '#767579' },
  /** On buttons and cards in the accent colour. */
  onAccent: { light: '#FFFFFF', dark: '#F2F0F4' },
  /** On cards whose background is dark in the light theme and light in the dark one. */
  onInverse: { light: '#F2F0F4', dark: '#1B1B1D' },
  exerciseRing: { light: '#2C2F34', dark: '#E3E1E6' },
  standRing: { light: '#5E5E62', dark: '#ABABAF' },
  workoutButton: { light: '#5E5E62', dark: '#46464A' },
  /** On the floating tab bar, dark in both themes. */
  inactiveTab: { light: '#ABABAF', dark: '#919094' },
  gray: { light: '#919094', dark: '#919094' },
} as const;

export type ColorName = keyof typeof COLORS;

/** A tone's name, or a colour of its own for marks that other firms have fixed. */
export type Color = ColorName | `#${string}`;

export function getColor(theme: Theme, color: Color): string {
  return color in COLORS ? COLORS[color as ColorName][theme] : color;
}
