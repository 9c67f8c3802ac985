/*
 * Provides the app's configuration through a React context. Components get the constant
 * `defaultConfig` with or without ConfigProvider around them, so `useDynamics` sees the same
 * `configId` on each render.
 */
import { createContext, type ReactNode, useContext } from 'react';

export const defaultConfig = {
  configId: 'default',
  config: {
    version: '0',
    screens: {},
    updateTime: '',
    homeScreenId: '',
    vendorId: 529,
    themeAccentColor: '#009E8E',
    urlPath: '',
  },
};

export type ConfigContextValue = typeof defaultConfig;

export const ConfigContext = createContext<ConfigContextValue>(defaultConfig);

export const useConfigContext = () => useContext(ConfigContext);

export function ConfigProvider({ children }: { children?: ReactNode }) {
  return <ConfigContext value={defaultConfig}>{children}</ConfigContext>;
}
