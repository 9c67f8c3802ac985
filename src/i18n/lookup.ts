import { LanguageRegisters, type TranslationKey, type TranslationTable } from './registers';
import { setTextDirection } from './rightToLeft';

let activeTable: TranslationTable = LanguageRegisters.default;
const textCache = new Map<string, string>();

/** Texts are taken from this language from now on. One without a table of its own speaks English. */
export function InitLanguage(languageId: string): void {
  textCache.clear();
  setTextDirection(languageId);
  activeTable = translationGetters(languageId)();
}

export function translationGetters(languageId: string): () => TranslationTable {
  return () => getTranslationTable(languageId) ?? LanguageRegisters.default;
}

export function getTranslationTable(languageId: string): TranslationTable | undefined {
  return Object.hasOwn(LanguageRegisters, languageId) ? LanguageRegisters[languageId] : undefined;
}

/** The text of a key; a key without a text shows itself. */
export function Strings(key: TranslationKey): string {
  let text = textCache.get(key);
  if (text === undefined) {
    text = findText(key);
    textCache.set(key, text);
  }
  return text;
}

/** What is told may be the key of a text, or a text for the user already. */
export function translateIfKey(keyOrText: string): string {
  return Strings(keyOrText as TranslationKey);
}

/** Fills "{0}", "{1}" … in order, each placeholder once. */
export function StringsFormat(key: TranslationKey, ...args: readonly unknown[]): string {
  return args.reduce<string>(
    (text, arg, index) => text.replace(`{${index}}`, () => String(arg)),
    Strings(key),
  );
}

/** Fills the named placeholders "%{s}", "%{s1}", "%{s2}"; one that `params` lacks becomes empty. */
export function StringsWithParams(key: TranslationKey, params?: Readonly<Record<string, unknown>>): string {
  if (!params) return Strings(key);
  return findText(key).replace(/%\{(\w+)\}/g, (_, name: string) =>
    Object.hasOwn(params, name) ? String(params[name] ?? '') : '',
  );
}

function findText(key: TranslationKey): string {
  return Object.hasOwn(activeTable, key) ? (activeTable[key as keyof TranslationTable] ?? key) : key;
}
