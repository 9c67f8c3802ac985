import { createContext, type ReactNode, use, useContext, useMemo, useState } from 'react';
import { I18nManager } from 'react-native';
import { getTranslationTable, InitLanguage, Strings, StringsFormat } from '../../i18n/lookup';
import { isTranslated, loadLanguage, type TranslationKey, type TranslationTable } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { phone } from '../../platform/phone';
import { typography } from './typography';

export interface LanguageContextValue {
  /** The phone's language at start. Screens align to the right for "ar" and "he". */
  readonly languageId: string;
  /** Absent when the language has no table of its own; its texts are English then. */
  readonly language: TranslationTable | undefined;
  readonly strings: (key: TranslationKey) => string;
  readonly stringsFormat: (key: TranslationKey, ...args: readonly unknown[]) => string;
  readonly setLanguage: (languageId: string) => void;
}

const traditionalChineseCountries = ['HK', 'TW', 'MO'];

export function getSystemLanguageId(): string {
  const locale = phone.locales[0];
  const languageCode = locale?.languageCode ?? '';
  const log = (message: string) => ConsoleLog._onConsoleLog('LanguageProvider', message);
  log(`locales.toLocaleString:${JSON.stringify(phone.locales)}`);
  log(`languageCode:${JSON.stringify(languageCode)}`);
  log(`countryCode:${JSON.stringify(locale?.countryCode ?? '')}`);
  log(`languageTag:${locale?.languageTag ?? ''}`);
  if (!languageCode.startsWith('zh')) return languageCode;
  const isTraditional =
    traditionalChineseCountries.includes(locale?.countryCode ?? '') || locale?.languageTag.includes('Hant');
  return isTraditional ? 'zh-HK' : 'zh-CN';
}

export function getSystemLanguage(): LanguageContextValue {
  const languageId = getSystemLanguageId();
  return {
    languageId,
    language: getTranslationTable(languageId),
    strings: Strings,
    stringsFormat: StringsFormat,
    setLanguage: () => {},
  };
}

function applyLanguage(languageId: string): void {
  I18nManager.allowRTL(false);
  I18nManager.forceRTL(false);
  InitLanguage(languageId);
  typography(languageId);
  // Screen readers of browsers choose their voice by it.
  if (typeof document !== 'undefined')
    document.documentElement.lang = getTranslationTable(languageId) ? languageId : 'en';
}

export const defaultLanguage = getSystemLanguage();
applyLanguage(defaultLanguage.languageId);

export const LanguageContext = createContext<LanguageContextValue>(defaultLanguage);

export const useLanguageContext = () => useContext(LanguageContext);

export function useLanguage(): LanguageContextValue {
  const current = useLanguageContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new value counts only with a new id
  return useMemo(() => current, [current.languageId]);
}

/** Changes the texts looked up from now on; the language chosen at start stays the phone's. */
function setLanguage(languageId: string): void {
  if (getTranslationTable(languageId)) applyLanguage(languageId);
  else if (isTranslated(languageId)) void loadLanguage(languageId).then(() => applyLanguage(languageId));
}

// After a change of the texts, the bundler draws everything anew: @refresh reset
export function LanguageProvider({ children }: { children?: ReactNode }) {
  // The splash stays until the first texts can be read.
  const { languageId } = defaultLanguage;
  if (!getTranslationTable(languageId) && isTranslated(languageId)) use(loadLanguage(languageId));
  const [value] = useState(() => {
    const systemLanguage = { ...getSystemLanguage(), setLanguage };
    setLanguage(systemLanguage.languageId);
    return systemLanguage;
  });
  return <LanguageContext value={value}>{children}</LanguageContext>;
}
