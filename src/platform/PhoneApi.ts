import type { EventSubscription } from './events';

export interface PhoneSize {
  width: number;
  height: number;
  scale: number;
  fontScale: number;
}

export interface PhoneLocale {
  languageCode: string;
  countryCode: string;
  languageTag: string;
}

export type ColorScheme = 'light' | 'dark';

/**
 * Describes the phone that the app runs on. React Native can't be used for this, because its values are wrong in a
 * browser.
 */
export interface Phone {
  readonly os: 'android' | 'ios';
  /** The API level on Android, or the major version on iOS. */
  readonly osVersion: number;
  readonly window: PhoneSize;
  readonly screen: PhoneSize;
  /** Undefined if the system doesn't report it, as on iOS. */
  readonly statusBarHeight: number | undefined;
  /** The user's languages, the preferred one first. On Android, they can change while the app is running. */
  readonly locales: readonly PhoneLocale[];
  /** Widths of the display's covered edges. Only set if React Native can't measure them. */
  readonly insets?: { top: number; bottom: number; left: number; right: number };
  /** Undefined if the system has no preference. */
  getColorScheme(): ColorScheme | undefined;
  onColorSchemeChange(handler: () => void): EventSubscription;
  /** Shows a list of screens next to the simulated phone, so that developers can open them. */
  showScreenList?(routeNames: readonly string[], openScreen: (name: string) => void): void;
  /**
   * Sets the only handler of the back key. It returns whether it has handled the key. If not, the system does. Other
   * code uses `onBackKey` in backKey.ts.
   */
  setBackKeyHandler(handler: () => boolean): void;
}
