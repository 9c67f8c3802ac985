import { isTranslated } from '../i18n/registers';
import type { PhoneLocale } from './PhoneApi';
import { phone } from './phone';

const TRADITIONAL_CHINESE_COUNTRIES = ['HK', 'TW', 'MO'];

/** Returns the ID that the app uses for a language. Chinese is "zh-HK" (traditional) or "zh-CN" (simplified). */
export function getLanguageId({ languageCode, countryCode, languageTag }: PhoneLocale): string {
  if (!languageCode.startsWith('zh')) return languageCode;
  const namesScript = /Han[st]/.test(languageTag);
  const isTraditional = namesScript
    ? languageTag.includes('Hant')
    : TRADITIONAL_CHINESE_COUNTRIES.includes(countryCode);
  return isTraditional ? 'zh-HK' : 'zh-CN';
}

/**
 * Returns the first of the phone's languages that the app has. If the app has none of them, returns the first one.
 * Returns undefined if the phone reports no language.
 */
export const getAppLocale = (): PhoneLocale | undefined =>
  phone.locales.find((locale) => isTranslated(getLanguageId(locale))) ?? phone.locales[0];
