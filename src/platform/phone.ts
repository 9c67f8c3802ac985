import { phoneDescription } from './native/modules';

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

/** What the app needs to know of the phone it runs on. The toolkit's own answers are wrong in a browser. */
export interface Phone {
  readonly kind: 'android' | 'ios';
  /** The API level on Android, the major version on iOS. */
  readonly version: number;
  readonly window: PhoneSize;
  readonly screen: PhoneSize;
  /** Absent where the system reports none, as on iOS. */
  readonly statusHeight: number | undefined;
  readonly locales: readonly PhoneLocale[];
}

export const phone: Phone = phoneDescription();
