import type { InstalledAppInfo } from '../../src/platform/native/SystemServices';

/** Preinstalled apps. */
const SYSTEM_APPS = ['com.google.android.gm'];

/**
 * The last element is the colour of the app's icon: the part of a PNG with a single pixel that depends on the colour.
 */
const APP_DATA: readonly (readonly [packageName: string, appName: string, color: string])[] = [
  ['com.whatsapp', 'WhatsApp', 'NQvZwGAAJ/AV9pIfne'],
  ['org.telegram.messenger', 'Telegram', 'PQWv0OAALGAcTqoZ+G'],
  ['com.instagram.android', 'Instagram', 'O4ZpwDAANYAXYkeY64'],
  ['com.example.trains', 'Trains', 'OQqbsGAAIqAXGVrCPB'],
  ['com.example.recipes', 'Recipes', 'P40MMAAAPsAX3s/jYr'],
];

const createIcon = (color: string) =>
  `iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR42m${color}AAAAAElFTkSuQmCC`;

/** Apps that the user has installed. */
export const INSTALLED_APPS: readonly InstalledAppInfo[] = APP_DATA.map(([packageName, appName, color]) => ({
  packageName,
  appName,
  versionName: '1.0',
  icon: createIcon(color),
}));

export function isAppInstalled(name: string): boolean {
  return SYSTEM_APPS.includes(name) || INSTALLED_APPS.some(({ packageName }) => packageName === name);
}
