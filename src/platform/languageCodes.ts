import type { PhoneLocale } from './PhoneApi';

/** Some phones still report these old language codes. */
const CODES_BY_DEPRECATED_CODE: Readonly<Record<string, string>> = { iw: 'he', in: 'id', tl: 'fil' };

/** Returns the current code of a language, such as "he" for "iw". */
export const normalizeLanguageCode = (languageCode: string) =>
  CODES_BY_DEPRECATED_CODE[languageCode] ?? languageCode;

export function normalizeLocale(locale: PhoneLocale): PhoneLocale {
  return { ...locale, languageCode: normalizeLanguageCode(locale.languageCode) };
}
