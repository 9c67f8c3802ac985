import { type ComponentType, useCallback, useState } from 'react';
import { Splash } from './Splash';

type Load = () => Promise<ComponentType>;

const PAUSE_MS = 2000;

/** A browser may fail to bring the file. */
async function loadPatiently(load: Load): Promise<ComponentType> {
  try {
    return await load();
  } catch {
    await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
    return load();
  }
}

/** Loading the app keeps the phone busy: the user sees the splash first. */
export function Start({ load }: { load: Load }) {
  const [App, setApp] = useState<ComponentType>();
  const [isMissing, setMissing] = useState(false);
  const begin = useCallback(async () => {
    try {
      const Loaded = await loadPatiently(load);
      setApp(() => Loaded);
    } catch (error) {
      console.error(error);
      setMissing(true);
    }
  }, [load]);
  return App ? <App /> : <Splash onShown={begin} isAppMissing={isMissing} />;
}
