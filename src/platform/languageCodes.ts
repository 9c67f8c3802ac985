import type { PhoneLocale } from './PhoneApi';

/** Codes that phones still report for languages since renamed. */
const CURRENT_CODES: Readonly<Record<string, string>> = { iw: 'he', in: 'id', tl: 'fil' };

export const toCurrentLanguageCode = (languageCode: string) => CURRENT_CODES[languageCode] ?? languageCode;

export function updateLanguageCode(locale: PhoneLocale): PhoneLocale {
  return { ...locale, languageCode: toCurrentLanguageCode(locale.languageCode) };
}
