import { loadAsync } from 'expo-font';
import { defaultFont, themeFonts } from './fontFiles';

/** Loads the app's fonts. */
export function loadFonts(): Promise<void> {
  return loadAsync({ ...themeFonts, ...defaultFont });
}
