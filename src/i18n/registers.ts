import { en } from './en';

export type TranslationKey = keyof typeof en;
/** One text for each key. If a table has missing or additional keys, the code doesn't compile. */
export type TranslationTable = Readonly<Record<TranslationKey, string>>;

/** The translations that have been loaded, by language ID. */
export const LanguageRegisters: { default: TranslationTable } & Record<string, TranslationTable> = {
  default: en,
  en,
};

/** The other translations. They are loaded only when they are needed. */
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

export const isTranslated = (languageId: string) =>
  Object.hasOwn(LanguageRegisters, languageId) || Object.hasOwn(tableLoaders, languageId);

const loadingPromises = new Map<string, Promise<void>>();

/**
 * Loads the translation of a language. If there is none or it can't be loaded, the texts stay English until the next
 * launch.
 */
export function loadLanguage(languageId: string): Promise<void> {
  const existingPromise = loadingPromises.get(languageId);
  if (existingPromise) return existingPromise;
  const loadTable = Object.hasOwn(tableLoaders, languageId) ? tableLoaders[languageId] : undefined;
  const loadingPromise = (loadTable?.() ?? Promise.resolve(undefined)).then(
    (table) => {
      if (table) LanguageRegisters[languageId] = table;
    },
    // Ignore the failure. Otherwise every render would try to load the translation again.
    () => {},
  );
  loadingPromises.set(languageId, loadingPromise);
  return loadingPromise;
}
