import { readdirSync } from 'node:fs';
import { join, parse } from 'node:path';
import { LanguageRegisters, type TranslationTable } from '../../src/i18n/registers';

const tableFolder = join(__dirname, '../../src/i18n/tables');

export const languageIds = ['en', ...readdirSync(tableFolder).map((file) => parse(file).name)];

/** Loads the table with `require`, because Jest doesn't support the `import()` of `loadLanguage` here. */
export function loadTexts(languageId: string): TranslationTable {
  if (languageId === 'en') return LanguageRegisters.default;
  const tableModule: Record<string, TranslationTable> = require(join(tableFolder, languageId));
  return Object.values(tableModule)[0] as TranslationTable;
}

/** The case and invisible characters of a text on the screen may differ from those in the table. */
const normalizeText = (text: string) =>
  text
    .replace(/[\u00AD\u200E\u200F\u2066-\u2069]/g, '')
    .replace(/\s+/g, ' ')
    .trim()
    .toLowerCase();

const escapeRegExp = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/** Returns the keys of a text on the screen. If it has values instead of placeholders, the longest text that fits. */
export function findTranslationKeys(texts: TranslationTable, shownText: string): string[] {
  const wantedText = normalizeText(shownText);
  const entries = Object.entries(texts).map(([key, text]) => ({ key, text: normalizeText(text) }));
  const exactKeys = entries.filter(({ text }) => text === wantedText).map(({ key }) => key);
  if (exactKeys.length > 0) return exactKeys;
  const templates = entries
    .filter(({ text }) => /[\p{L}]/u.test(text.replace(/%\{\w+\}|\{\d\}/g, '')))
    .filter(({ text }) => {
      const parts = text.split(/%\{\w+\}|\{\d\}/).map(escapeRegExp);
      return parts.length > 1 && new RegExp(`^${parts.join('.+')}$`).test(wantedText);
    })
    .sort((first, second) => second.text.length - first.text.length);
  return templates.slice(0, 1).map(({ key }) => key);
}
