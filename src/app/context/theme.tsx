import { createContext, type ReactNode, useContext } from 'react';
import { phone } from '../../platform/phone';
import { ThemeType } from '../theme/enumerations';
import { ThemeRegistry } from '../theme/registry';
import type { Theme } from '../theme/theme';

export interface ThemeConfigOverride {
  accentColor?: string;
}

export interface ThemeState {
  readonly themeId: ThemeType;
  readonly theme: Theme;
  /** True while the theme goes with the phone's colour scheme. */
  readonly followSystem: boolean;
  /** Changes whenever the contents of the shared theme records have changed. */
  readonly updateSeed: number;
}

export interface ThemeContextValue extends ThemeState {
  readonly setTheme: (themeId: string) => void;
  readonly setFollowSystem: (followSystem: boolean) => void;
  readonly setThemeConfigOverride: (override: ThemeConfigOverride) => void;
}

export const currentTheme: ThemeContextValue = {
  themeId: ThemeType.light,
  theme: ThemeRegistry.light,
  followSystem: phone.version >= (phone.kind === 'ios' ? 13 : 28),
  updateSeed: 0,
  setTheme: () => {},
  setFollowSystem: () => {},
  setThemeConfigOverride: () => {},
};

export const ThemeContext = createContext<ThemeContextValue>(currentTheme);

export const useThemeContext = () => useContext(ThemeContext);

export function ThemeProvider({ children }: { children?: ReactNode }) {
  return <ThemeContext value={currentTheme}>{children}</ThemeContext>;
}
