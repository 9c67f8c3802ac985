import { createContext, type ReactNode, use, useContext, useMemo, useState } from 'react';
import { I18nManager } from 'react-native';
import { getTranslationTable, InitLanguage, Strings, StringsFormat } from '../../i18n/lookup';
import { isTranslated, loadLanguage, type TranslationKey, type TranslationTable } from '../../i18n/registers';
import { getAppLocale, getLanguageId } from '../../platform/appLocale';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { phone } from '../../platform/phone';
import { typography } from './typography';

export interface LanguageContextValue {
  /** The phone's language when the app's window was opened. Screens align texts to the right for "ar" and "he". */
  readonly languageId: string;
  /** Undefined if there is no translation for the language. Its texts are English then. */
  readonly language: TranslationTable | undefined;
  readonly strings: (key: TranslationKey) => string;
  readonly stringsFormat: (key: TranslationKey, ...args: readonly unknown[]) => string;
  readonly setLanguage: (languageId: string) => void;
}

/** Returns the ID of the phone's language, or of its next one that the app has. */
export function getSystemLanguageId(): string {
  const locale = getAppLocale();
  const log = (message: string) => ConsoleLog._onConsoleLog('LanguageProvider', message);
  log(`locales.toLocaleString:${JSON.stringify(phone.locales)}`);
  log(`languageCode:${JSON.stringify(locale?.languageCode ?? '')}`);
  log(`countryCode:${JSON.stringify(locale?.countryCode ?? '')}`);
  log(`languageTag:${locale?.languageTag ?? ''}`);
  return locale ? getLanguageId(locale) : '';
}

export function getSystemLanguage(languageId = getSystemLanguageId()): LanguageContextValue {
  return {
    languageId,
    language: getTranslationTable(languageId),
    strings: Strings,
    stringsFormat: StringsFormat,
    setLanguage: () => {},
  };
}

/**
 * Uses the language for texts and fonts. The layout is never mirrored. At the first start after the installation, these
 * calls come too late for iPhones, so `ExpoLocalization_supportsRTL` in app.json forbids it, too.
 */
function applyLanguage(languageId: string): void {
  I18nManager.allowRTL(false);
  I18nManager.forceRTL(false);
  InitLanguage(languageId);
  typography(languageId);
  // Screen readers in browsers select their voice by this attribute.
  if (typeof document !== 'undefined')
    document.documentElement.lang = getTranslationTable(languageId) ? languageId : 'en';
}

export const defaultLanguage = getSystemLanguage();
applyLanguage(defaultLanguage.languageId);

export const LanguageContext = createContext<LanguageContextValue>(defaultLanguage);

export const useLanguageContext = () => useContext(LanguageContext);

export function useLanguage(): LanguageContextValue {
  const contextValue = useLanguageContext();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the value counts as new only if its ID has changed
  return useMemo(() => contextValue, [contextValue.languageId]);
}

/** Switches the language of texts looked up from now on. The next launch uses the phone's language again. */
function setLanguage(languageId: string): void {
  if (getTranslationTable(languageId)) applyLanguage(languageId);
  else if (isTranslated(languageId)) void loadLanguage(languageId).then(() => applyLanguage(languageId));
}

// Remounts the app when the texts have been edited during development: @refresh reset
export function LanguageProvider({ children }: { children?: ReactNode }) {
  // When the user selects another language, Android opens the app's window again, but doesn't load the code again.
  const [languageId] = useState(getSystemLanguageId);
  // The splash screen stays visible until the translation has been loaded.
  if (!getTranslationTable(languageId) && isTranslated(languageId)) use(loadLanguage(languageId));
  const [value] = useState(() => {
    applyLanguage(languageId);
    return { ...getSystemLanguage(languageId), setLanguage };
  });
  return <LanguageContext value={value}>{children}</LanguageContext>;
}
