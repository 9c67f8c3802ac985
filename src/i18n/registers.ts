import { en } from './en';

export type TranslationKey = keyof typeof en;
/** One text for every key: a table that lacks one, or has one too many, does not compile. */
export type TranslationTable = Readonly<Record<TranslationKey, string>>;

/** Which table a language id speaks from. */
export const LanguageRegisters = {
  default: en,
  en,
} satisfies Record<string, TranslationTable>;
