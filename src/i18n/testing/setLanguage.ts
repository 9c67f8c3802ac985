import { InitLanguage } from '../lookup';
import { LanguageRegisters, type TranslationTable } from '../registers';

/** Uses this language from now on. Loads its table with `require`, because dynamic imports fail in tests. */
export function setLanguage(languageId: string): void {
  if (!Object.hasOwn(LanguageRegisters, languageId)) {
    const tables = jest.requireActual<Record<string, TranslationTable>>(`../tables/${languageId}`);
    Object.assign(LanguageRegisters, { [languageId]: Object.values(tables)[0] });
  }
  InitLanguage(languageId);
}
