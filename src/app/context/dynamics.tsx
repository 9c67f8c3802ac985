import { createContext, type ReactNode, useContext, useEffect, useMemo, useState } from 'react';
import { type ConfigContextValue, ConfigProvider, defaultConfig, useConfigContext } from './config';
import { defaultLanguage, type LanguageContextValue, LanguageProvider, useLanguageContext } from './language';
import { currentTheme, type ThemeContextValue, ThemeProvider, useThemeContext } from './theme';

/** What every screen draws by. */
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

/** The providers' own values, taken anew only when the language, the theme or the configuration is another. */
export function useDynamics(): Dynamics {
  const language = useLanguageContext();
  const theme = useThemeContext();
  const config = useConfigContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the ids tell a new value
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
