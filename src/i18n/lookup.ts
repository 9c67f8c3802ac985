import { LanguageRegisters, type TranslationKey, type TranslationTable } from './registers';
import { setTextDirection } from './rightToLeft';

let activeTable: TranslationTable = LanguageRegisters.default;
const textCache = new Map<string, string>();

/** Uses this language from now on. If there is no translation, the texts are English. */
export function InitLanguage(languageId: string): void {
  textCache.clear();
  setTextDirection(languageId);
  activeTable = translationGetters(languageId)();
}

/** Returns a function that returns the texts of a language, or the English ones if there is no translation. */
export function translationGetters(languageId: string): () => TranslationTable {
  return () => getTranslationTable(languageId) ?? LanguageRegisters.default;
}

export function getTranslationTable(languageId: string): TranslationTable | undefined {
  return Object.hasOwn(LanguageRegisters, languageId) ? LanguageRegisters[languageId] : undefined;
}

/** Returns the text for a key, or the key itself if there is no text. */
export function Strings(key: TranslationKey): string {
  let text = textCache.get(key);
  if (text === undefined) {
    text = findText(key);
    textCache.set(key, text);
  }
  return text;
}

/** Translates a message that may be either the key of a text or a text for the user. */
export function translateIfKey(keyOrText: string): string {
  return Strings(keyOrText as TranslationKey);
}

/** Returns a text with "{0}", "{1}" … replaced in this order. Each placeholder is replaced once. */
export function StringsFormat(key: TranslationKey, ...args: readonly unknown[]): string {
  return args.reduce<string>(
    (text, arg, index) => text.replace(`{${index}}`, () => String(arg)),
    Strings(key),
  );
}

/**
 * Returns a text with the placeholders "%{s}", "%{s1}" and "%{s2}" replaced by name. If `params` lacks one, it becomes
 * empty.
 */
export function StringsWithParams(key: TranslationKey, params?: Readonly<Record<string, unknown>>): string {
  if (!params) return Strings(key);
  return findText(key).replace(/%\{(\w+)\}/g, (_, name: string) =>
    Object.hasOwn(params, name) ? String(params[name] ?? '') : '',
  );
}

function findText(key: TranslationKey): string {
  return Object.hasOwn(activeTable, key) ? (activeTable[key as keyof TranslationTable] ?? key) : key;
}
