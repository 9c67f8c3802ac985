import type { PhoneLocale } from './PhoneApi';

/** Codes that phones still report for languages since renamed. */
const modernCodes: Readonly<Record<string, string>> = { iw: 'he', in: 'id', tl: 'fil' };

export const modernCode = (languageCode: string) => modernCodes[languageCode] ?? languageCode;

export function withModernCode(locale: PhoneLocale): PhoneLocale {
  return { ...locale, languageCode: modernCode(locale.languageCode) };
}
