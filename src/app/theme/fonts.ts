/*
 * Registers the theme's fonts and the default font in a single call.
 */
import { loadAsync } from 'expo-font';
import { defaultFont, themeFonts } from './fontFiles';

export function loadFonts(): Promise<void> {
  return loadAsync({ ...themeFonts, ...defaultFont });
}
