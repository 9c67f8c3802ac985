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

/** What the app needs to know of the phone it runs on. The toolkit's own answers are wrong in a browser. */
export interface Phone {
  readonly os: 'android' | 'ios';
  /** The API level on Android, the major version on iOS. */
  readonly version: number;
  readonly window: PhoneSize;
  readonly screen: PhoneSize;
  /** Absent where the system reports none, as on iOS. */
  readonly statusBarHeight: number | undefined;
  readonly locales: readonly PhoneLocale[];
  /** Present where the toolkit cannot measure what the phone's display covers. */
  readonly insets?: { top: number; bottom: number; left: number; right: number };
  colorScheme(): ColorScheme | undefined;
  onColorSchemeChange(handler: () => void): EventSubscription;
  /** Present where a developer can pick a screen beside the phone. */
  showScreenList?(names: readonly string[], open: (name: string) => void): void;
  /** The one handler says whether it has dealt with the back key; if not, the system does (see backKey.ts). */
  onBackKey(handler: () => boolean): void;
}
