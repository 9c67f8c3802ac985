import { type ComponentType, useCallback, useState } from 'react';
import { Splash } from './Splash';

type LoadApp = () => Promise<ComponentType>;

const RETRY_DELAY_MS = 2000;

/** Makes a second attempt if the first one fails, because a browser may not have received the file. */
async function loadWithRetry(load: LoadApp): Promise<ComponentType> {
  try {
    return await load();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS));
    return load();
  }
}

/** Shows the splash screen before it loads the app, because loading keeps the phone busy. */
export function AppLoader({ load }: { load: LoadApp }) {
  const [App, setApp] = useState<ComponentType>();
  const [hasFailed, setFailed] = useState(false);
  const startLoading = useCallback(async () => {
    try {
      const LoadedApp = await loadWithRetry(load);
      setApp(() => LoadedApp);
    } catch (error) {
      console.error(error);
      setFailed(true);
    }
  }, [load]);
  return App ? <App /> : <Splash onShown={startLoading} hasLoadingFailed={hasFailed} />;
}
