import { loadAsync } from 'expo-font';
import { useEffect, useState } from 'react';
import { defaultFont, themeFonts } from './fontFiles';

/** Returns false until the app's fonts have been loaded. If that fails, the app starts without them. */
export function useFonts(): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const finishLoading = () => setReady(true);
    loadAsync({ ...themeFonts, ...defaultFont }).then(finishLoading, finishLoading);
  }, []);
  return isReady;
}
