/*
 * Shows Splash until the app's component has arrived, then draws that component in its place.
 * Loading starts when Splash calls onShown; a failure leaves Splash up and tells it so.
 */
import { type ComponentType, useCallback, useState } from 'react';
import { AppState } from 'react-native';
import { waitForUnlock } from '../platform/storage/waitForUnlock';
import { Splash } from './Splash';

type LoadApp = () => Promise<ComponentType>;

/** Shows the splash screen before it loads the app, because loading keeps the phone busy. */
export function AppLoader({ loadApp }: { loadApp: LoadApp }) {
  const [App, setApp] = useState<ComponentType>();
  const [hasFailed, setFailed] = useState(false);
  const startLoading = useCallback(async () => {
    try {
      if (AppState.currentState === 'background') await waitForUnlock();
      const LoadedApp = await loadApp();
      // React would call a bare function as an updater, so the component is wrapped in one.
      setApp(() => LoadedApp);
    } catch (error) {
      console.error(error);
      setFailed(true);
    }
  }, [loadApp]);
  return App ? <App /> : <Splash onShown={startLoading} hasLoadingFailed={hasFailed} />;
}
