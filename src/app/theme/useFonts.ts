import { useEffect, useState } from 'react';
import { loadFonts } from './fonts';

/** False until texts can be drawn in the app's own families. Without them the app starts all the same. */
export function useFonts(): boolean {
  const [isReady, setReady] = useState(false);
  useEffect(() => {
    const finishLoading = () => setReady(true);
    loadFonts().then(finishLoading, finishLoading);
  }, []);
  return isReady;
}
