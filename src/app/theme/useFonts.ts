import { useEffect, useState } from 'react';
import { loadFonts } from './fonts';

/** Returns false until the app's fonts have been loaded. If that fails, the app starts without them. */
export function useFonts(): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const finishLoading = () => setReady(true);
    loadFonts().then(finishLoading, finishLoading);
  }, []);
  return isReady;
}
