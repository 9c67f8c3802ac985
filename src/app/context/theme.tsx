/*
 * Connects ThemeModel to React. ThemeProvider creates the model, renders again when its state
 * changes, and hands that state to the screens together with the model's methods for changing it.
 * Components outside a provider get `currentTheme`, the initial state with setters that do
 * nothing.
 */
import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { StatusBar } from 'react-native';
import { DataCache } from '../../platform/DataCache';
import { phone } from '../../platform/phone';
import { initialThemeState, type ThemeConfigOverride, ThemeModel, type ThemeState } from './ThemeModel';
import { useScreenModel } from './useScreenModel';

export interface ThemeContextValue extends ThemeState {
  readonly setTheme: (themeId: string) => void;
  readonly setFollowSystem: (followSystem: boolean) => void;
  readonly setThemeConfigOverride: (override: ThemeConfigOverride) => void;
}

export const currentTheme: ThemeContextValue = {
  ...initialThemeState,
  setTheme: () => {},
  setFollowSystem: () => {},
  setThemeConfigOverride: () => {},
};

export const ThemeContext = createContext<ThemeContextValue>(currentTheme);

export const useThemeContext = () => useContext(ThemeContext);

/**
 * Returns the same object until the theme or the accent colour's seed changes. A change of
 * `followSystem` alone yields no new object.
 */
export function useTheme(): ThemeContextValue {
  const contextValue = useThemeContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the theme has changed only if one of these two has
  return useMemo(() => contextValue, [contextValue.themeId, contextValue.updateSeed]);
}

export function ThemeProvider({ children }: { children?: ReactNode }) {
  const [model, { themeId, theme, followSystem, updateSeed }] = useScreenModel(
    () => new ThemeModel(DataCache.getInstance()),
  );
  // The setters are arrow functions bound to the model, so they work when passed on alone. The
  // model is a dependency because `useScreenModel` may replace it, and setters of an unmounted
  // model must not stay in use.
  const value = useMemo<ThemeContextValue>(
    () => ({
      themeId,
      theme,
      followSystem,
      updateSeed,
      setTheme: model._setTheme,
      setFollowSystem: model._setFollowSystem,
      setThemeConfigOverride: model._setThemeConfigOverride,
    }),
    [model, themeId, theme, followSystem, updateSeed],
  );
  useEffect(makeStatusBarTransparent, []);
  return <ThemeContext value={value}>{children}</ThemeContext>;
}

/**
 * Lets the app draw behind Android's status bar. Both calls exist for Android only.
 */
function makeStatusBarTransparent(): void {
  if (phone.os !== 'android') return;
  StatusBar.setTranslucent(true);
  StatusBar.setBackgroundColor('transparent', true);
}
