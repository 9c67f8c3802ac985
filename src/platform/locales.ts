import type { PhoneLocale } from './PhoneApi';

/** Codes that phones still report for languages since renamed. */
const modernCodes: Readonly<Record<string, string>> = { iw: 'he', in: 'id', tl: 'fil' };

export function withModernCode(locale: PhoneLocale): PhoneLocale {
  return { ...locale, languageCode: modernCodes[locale.languageCode] ?? locale.languageCode };
}
