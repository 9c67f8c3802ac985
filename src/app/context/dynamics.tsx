import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react';
import { type ConfigContextValue, ConfigProvider, defaultConfig, useConfigContext } from './config';
import { defaultLanguage, type LanguageContextValue, LanguageProvider, useLanguageContext } from './language';
import { currentTheme, type ThemeContextValue, ThemeProvider, useThemeContext } from './theme';

/** The language, theme and configuration that every screen is rendered with. */
export interface Dynamics {
  readonly language: LanguageContextValue;
  readonly theme: ThemeContextValue;
  readonly config: ConfigContextValue;
}

export const DynamicsContext = createContext<Dynamics>({
  language: defaultLanguage,
  theme: currentTheme,
  config: defaultConfig,
});

export const useDynamicsContext = () => useContext(DynamicsContext);

/** Returns the current language, theme and configuration. The object changes only when one of their IDs does. */
export function useDynamics(): Dynamics {
  const language = useLanguageContext();
  const theme = useThemeContext();
  const config = useConfigContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a value counts as new only if its ID has changed
  return useMemo(() => ({ language, theme, config }), [language.languageId, theme.themeId, config.configId]);
}

function DynamicsContextProvider({ children }: { children?: ReactNode }) {
  const latestDynamics = useDynamics();
  const [providedDynamics, setProvidedDynamics] = useState(useDynamicsContext());
  useEffect(() => setProvidedDynamics(latestDynamics), [latestDynamics]);
  return <DynamicsContext value={providedDynamics}>{children}</DynamicsContext>;
}

export function DynamicsProvider({ children }: { children?: ReactNode }) {
  return (
    <ConfigProvider>
      <LanguageProvider>
        <ThemeProvider>
          <DynamicsContextProvider>{children}</DynamicsContextProvider>
        </ThemeProvider>
      </LanguageProvider>
    </ConfigProvider>
  );
}
