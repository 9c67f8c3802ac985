/*
 * Lists the apps on the simulated phone and tells whether one is there, counting those that came
 * with it, which `INSTALLED_APPS` leaves out.
 */
import type { InstalledAppInfo } from '../../src/platform/native/SystemServices';

/** The apps that came with the phone. */
const SYSTEM_APPS = ['com.google.android.gm'];

const APPS: readonly (readonly [packageName: string, appName: string])[] = [
  ['com.whatsapp', 'WhatsApp'],
  ['org.telegram.messenger', 'Telegram'],
  ['com.instagram.android', 'Instagram'],
  ['com.example.trains', 'Trains'],
  ['com.example.recipes', 'Recipes'],
];

/** What the person has added. */
export const INSTALLED_APPS: readonly InstalledAppInfo[] = APPS.map(([packageName, appName]) => ({
  packageName,
  appName,
  versionName: '1.0',
  icon: '',
}));

/**
 * Expects the exact package name: 'com.whatsapp' gives true, 'WhatsApp' false.
 */
export function hasApp(name: string): boolean {
  return SYSTEM_APPS.includes(name) || INSTALLED_APPS.some(({ packageName }) => packageName === name);
}
