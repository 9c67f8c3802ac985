/*
 * Tests that hyphenation adds nothing but soft hyphens, and that it leaves no overlong part in a
 * card's title in any language.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { TranslationTable } from './registers';
import { addSoftHyphens } from './softHyphens';

const tablesFolder = join(__dirname, 'tables');
const MAX_PART_LENGTH = 11;

it.each(readdirSync(tablesFolder))("hyphenates the long words of a card's title: %s", (file) => {
  // Each table file exports its table under its own name, so the first export is taken.
  const [table] = Object.values<TranslationTable>(require(join(tablesFolder, file)));
  const title = table?.train_load.toUpperCase() ?? '';
  const hyphenatedTitle = addSoftHyphens(title);
  expect(hyphenatedTitle.replaceAll('\u00AD', '')).toBe(title);
  // Lists the parts of 11 or more characters, so a failure shows which words need an entry in the
  // list.
  expect(hyphenatedTitle.split(/[ ’\u00AD]/).filter((part) => part.length >= MAX_PART_LENGTH)).toEqual([]);
});

it.each([
  ['Krafttraining', 'Kraft|training'],
  ['24/7 HERZFREQUENZÜBERWACHUNG', '24/7 HERZFREQUENZ|ÜBERWACHUNG'],
  ["L'Entraînement, Entraînement.", "L'Entraîne|ment, Entraîne|ment."],
  ['Notifications', 'Notifications'],
])('hyphenates listed words in any case: %s', (text, expected) => {
  expect(addSoftHyphens(text).replaceAll('\u00AD', '|')).toBe(expected);
});
