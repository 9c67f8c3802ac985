/*
 * Runs one case per translation table, checking that the uppercase training load title can break
 * into short parts without changing its letters.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { TranslationTable } from '../../i18n/registers';
import { withBreaks } from './longWords';

const tables = join(__dirname, '../../i18n/tables');
/**
 * Parts must stay below this length, so ten characters still pass.
 */
const WIDEST = 11;

it.each(readdirSync(tables))('finds a place to break for each long word on a card: %s', (file) => {
  const [table] = Object.values<TranslationTable>(require(join(tables, file)));
  const title = table?.train_load.toUpperCase() ?? '';
  const drawn = withBreaks(title);
  expect(drawn.replaceAll('\u00AD', '')).toBe(title);
  expect(drawn.split(/[ ’\u00AD]/).filter((part) => part.length >= WIDEST)).toEqual([]);
});
