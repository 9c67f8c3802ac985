import type { InstalledAppInfo } from '../../src/platform/native/SystemServices';

/** The apps that came with the phone. */
const SYSTEM_APPS = ['com.google.android.gm'];

/** The last part holds the colour of the app's icon, as a PNG picture of one pixel writes it. */
const APP_DATA: readonly (readonly [packageName: string, appName: string, colour: string])[] = [
  ['com.whatsapp', 'WhatsApp', 'NQvZwGAAJ/AV9pIfne'],
  ['org.telegram.messenger', 'Telegram', 'PQWv0OAALGAcTqoZ+G'],
  ['com.instagram.android', 'Instagram', 'O4ZpwDAANYAXYkeY64'],
  ['com.example.trains', 'Trains', 'OQqbsGAAIqAXGVrCPB'],
  ['com.example.recipes', 'Recipes', 'P40MMAAAPsAX3s/jYr'],
];

const createIcon = (colour: string) =>
  `iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR42m${colour}AAAAAElFTkSuQmCC`;

/** What the person has added. */
export const INSTALLED_APPS: readonly InstalledAppInfo[] = APP_DATA.map(([packageName, appName, colour]) => ({
  packageName,
  appName,
  versionName: '1.0',
  icon: createIcon(colour),
}));

export function isAppInstalled(name: string): boolean {
  return SYSTEM_APPS.includes(name) || INSTALLED_APPS.some(({ packageName }) => packageName === name);
}
