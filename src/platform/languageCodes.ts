import type { PhoneLocale } from './PhoneApi';

/** Some phones still report these old language codes. */
const CURRENT_CODES: Readonly<Record<string, string>> = { iw: 'he', in: 'id', tl: 'fil' };

/** Returns the current code of a language, such as "he" for "iw". */
export const toCurrentLanguageCode = (languageCode: string) => CURRENT_CODES[languageCode] ?? languageCode;

export function updateLanguageCode(locale: PhoneLocale): PhoneLocale {
  return { ...locale, languageCode: toCurrentLanguageCode(locale.languageCode) };
}
