import { en } from './en';

export type TranslationKey = keyof typeof en;
/** One text for every key: a table that lacks one, or has one too many, does not compile. */
export type TranslationTable = Readonly<Record<TranslationKey, string>>;

/** The tables that are loaded, by language id. */
export const LanguageRegisters: { default: TranslationTable } & Record<string, TranslationTable> = {
  default: en,
  en,
};

/** Tables that only those load who read them. */
const tableLoaders: Readonly<Record<string, () => Promise<TranslationTable>>> = {
  ar: () => import('./tables/ar').then(({ ar }) => ar),
  bg: () => import('./tables/bg').then(({ bg }) => bg),
  cs: () => import('./tables/cs').then(({ cs }) => cs),
  de: () => import('./tables/de').then(({ de }) => de),
  es: () => import('./tables/es').then(({ es }) => es),
  fil: () => import('./tables/fil').then(({ fil }) => fil),
  fr: () => import('./tables/fr').then(({ fr }) => fr),
  he: () => import('./tables/he').then(({ he }) => he),
  hi: () => import('./tables/hi').then(({ hi }) => hi),
  id: () => import('./tables/id').then(({ id }) => id),
  it: () => import('./tables/it').then(({ it }) => it),
  ja: () => import('./tables/ja').then(({ ja }) => ja),
  ko: () => import('./tables/ko').then(({ ko }) => ko),
  pl: () => import('./tables/pl').then(({ pl }) => pl),
  pt: () => import('./tables/pt').then(({ pt }) => pt),
  ro: () => import('./tables/ro').then(({ ro }) => ro),
  ru: () => import('./tables/ru').then(({ ru }) => ru),
  sk: () => import('./tables/sk').then(({ sk }) => sk),
  th: () => import('./tables/th').then(({ th }) => th),
  'zh-CN': () => import('./tables/zh-CN').then(({ zhCN }) => zhCN),
  'zh-HK': () => import('./tables/zh-HK').then(({ zhHK }) => zhHK),
};

/** Whether there is a table for the language. */
export const isTranslated = (languageId: string) =>
  Object.hasOwn(LanguageRegisters, languageId) || Object.hasOwn(tableLoaders, languageId);

const loadingPromises = new Map<string, Promise<void>>();

/** Brings a language's table. Without one, or when it can't be had, the texts stay English until the next start. */
export function loadLanguage(languageId: string): Promise<void> {
  const existingPromise = loadingPromises.get(languageId);
  if (existingPromise) return existingPromise;
  const loadTable = Object.hasOwn(tableLoaders, languageId) ? tableLoaders[languageId] : undefined;
  const loadingPromise = (loadTable?.() ?? Promise.resolve(undefined)).then(
    (table) => {
      if (table) LanguageRegisters[languageId] = table;
    },
    // Whoever draws the texts would ask again and again.
    () => {},
  );
  loadingPromises.set(languageId, loadingPromise);
  return loadingPromise;
}
