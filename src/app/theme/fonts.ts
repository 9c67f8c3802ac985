import { loadAsync } from 'expo-font';
import { plainFont, themeFonts } from './fontFiles';

/** Makes the app's own families known to the phone. */
export function loadFonts(): Promise<void> {
  return loadAsync({ ...themeFonts, ...plainFont });
}
