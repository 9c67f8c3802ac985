import { loadAsync } from 'expo-font';
import { defaultFont, themeFonts } from './fontFiles';

/** Makes the app's own families known to the phone. */
export function loadFonts(): Promise<void> {
  return loadAsync({ ...themeFonts, ...defaultFont });
}
