import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { en } from './en';
import { isTranslated, type TranslationKey, type TranslationTable } from './registers';
import equalTexts from './testing/equalToEnglish.json';
import { type LanguageRules, languages } from './testing/languages';

interface Subject {
  readonly id: string;
  readonly key: TranslationKey;
  readonly text: string;
  readonly english: string;
  readonly rules: LanguageRules;
}
type Rules = Readonly<Record<string, (subject: Subject) => boolean>>;

const keys = Object.keys(en) as TranslationKey[];

const placeholder = /%\{\w*\}|%\d\$s/g;
const unfilled = (text: string) => text.replace(placeholder, '').trim();
const all = (text: string, pattern: RegExp): string[] => text.match(pattern) ?? [];
const alike = (some: readonly string[], others: readonly string[]) =>
  JSON.stringify([...some].sort()) === JSON.stringify([...others].sort());
const numbers = (text: string) => [...new Set(all(unfilled(text), /\p{Nd}+/gu))];
const isSentence = (text: string) => / .*[^.]\.$/s.test(text);

function isInCapitals(text: string): boolean {
  const bare = unfilled(text);
  return bare === bare.toUpperCase() && bare !== bare.toLowerCase();
}

/** They hold for a text that is left in English, too. */
const everyText: Rules = {
  'single blanks between words, no control characters': ({ text }) =>
    text !== '' && text === text.trim() && !/ {2}|(?!\n)\p{Cc}/u.test(text),
  'composed characters': ({ text }) => text === text.normalize('NFC'),
  'the placeholders of the English text': ({ text, english }) =>
    alike(all(text, placeholder), all(english, placeholder)) && !/[{}]/.test(unfilled(text)),
  'a percent sign after a number, where English has one': ({ text, english }) =>
    !/(?<!\d\s?)%/.test(unfilled(text)) && (!unfilled(text).includes('%') || unfilled(english).includes('%')),
  'the line breaks of the English text': ({ text, english, key, rules }) =>
    alike(all(text, /\n+/g), rules.oneParagraph?.includes(key) ? [] : all(english, /\n+/g)),
  'the numbers of the English text': ({ text, english, key, rules }) =>
    alike(numbers(text), numbers(rules.digits?.[key] ?? english)),
  // The list names the languages that leave a text in English; all others translate it.
  'English only where it is listed': ({ id, key, text, english }) => {
    const listed = (equalTexts as Partial<Record<TranslationKey, string>>)[key]?.split(' ').includes(id);
    return (text === english) === Boolean(listed);
  },
  'the names of the maker and the score': ({ text, english, key, rules }) =>
    !text.includes('QIV') &&
    all(text, /Velmor/g).length === all(english, /Velmor/g).length &&
    text.includes('Ridizo Rurad') ===
      (english.includes('Ridizo Rurad') && !rules.ownScoreName?.includes(key)),
};

const translatedText: Rules = {
  'capitals where English has them': ({ text, english, key, rules: { capitals } }) => {
    if (!capitals) return true;
    const exempt = key === 'confirm' || capitals.not?.includes(key);
    if ((isInCapitals(english) && !exempt) || capitals.also?.includes(key)) return isInCapitals(text);
    return !isInCapitals(text) || all(unfilled(text), /\p{L}/gu).length < 4;
  },
  'the dots of a text under way': ({ text, english, key, rules }) =>
    (all(text, /…|\.\.\./g)[0] ?? '') === (rules.dots?.[key] ?? (/…|\.\.\./.test(english) ? '...' : '')),
  "the language's quotation marks, in pairs": ({ text, key, rules: { quotes } }) => {
    const marks = all(text, /["“”„«»「」『』]/g).join('');
    const kinds = Object.entries(quotes);
    const [expected] = kinds.find(([, texts]) => texts?.includes(key)) ?? [];
    if (expected) return marks !== '' && marks.replaceAll(expected, '') === '';
    return !marks || kinds.some(([pair, texts]) => !texts && marks.replaceAll(pair, '') === '');
  },
  'no invisible characters but its hard spaces': ({ text, key, rules: { hardSpaces } }) =>
    !/\p{Cf}|[\u2000-\u2008\u202f]/u.test(text) &&
    (hardSpaces === 'anywhere' || /[\u00a0\u2009]/.test(text) === Boolean(hardSpaces?.includes(key))),
  'the steps of a settings path': ({ text, english, rules }) =>
    rules.ownPaths || all(text, / > /g).length === all(english, / >/g).length,
  'the number of a step': ({ text, english, key, rules }) => {
    const [number] = all(english, /^\d\. /);
    return !number || text.startsWith(number) !== Boolean(rules.closeSteps?.includes(key));
  },
  'the full stop of a sentence': ({ text, english, key, rules: { fullStop } }) => {
    if (!fullStop || !english.includes(' ')) return true;
    const [mark, ...otherwise] = fullStop;
    const ends = text.endsWith(mark) && !text.endsWith('...');
    return ends === (isSentence(english) !== otherwise.includes(key));
  },
  'nothing that the language writes otherwise': ({ text, key, rules }) =>
    (rules.only ?? []).every(([pattern, ...texts]) => texts.includes(key) || !pattern.test(text)) &&
    (rules.texts?.[key]?.test(text) ?? true),
};

/** The code compares, joins or splits these texts. */
function faultsInUse(table: TranslationTable): TranslationKey[] {
  const distinct: readonly (readonly [TranslationKey, ...TranslationKey[]])[] = [
    ['firstTime_page_male', 'firstTime_page_female', 'not_set'],
    ['firstTime_page_female', 'not_set'],
    ['am', 'pm'],
    ['firstTime_page_cm', 'ft', 'in'],
    ['firstTime_page_kg', 'unitLb'],
    // The titles of the quick cards' families.
    ['execise', 'activity', 'step', 'kcal', 'stand', 'moderate_to_high_intensity', 'heart_rate'],
    ['execise', 'blood_oxygen', 'pressure', 'sleep', 'weather', 'card_timer', 'card_breath'],
    ['execise', 'card_stopwatch', 'card_battery', 'recent_cycle_title', 'topContacts', 'card_dial'],
    ['execise', 'musicControl', 'vital_index', 'cycle_title'],
  ];
  const days = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;
  const bands =
    /^[^:"]*[^:"\s]\s?:\s*≥\s?95\s?%\n[^:"]*[^:"\s]\s?:\s*≥\s?90\s?%\n[^:"]*[^:"\s]\s?:\s*<\s?90\s?%$/;
  return [
    ...distinct
      .filter(([key, ...others]) => others.some((other) => unfilled(table[other]) === unfilled(table[key])))
      .map(([key]) => key),
    ...[...days, 'repeat_everyDay' as const].filter((key) => /,|\..*\./.test(table[key])),
    ...(Number.isNaN(Number(table.shut_off)) ? [] : ['shut_off' as const]),
    ...(bands.test(table.oxygenDescription) ? [] : ['oxygenDescription' as const]),
  ];
}

function faults(id: string, rules: LanguageRules, table: TranslationTable): string[] {
  const ofTexts = keys.flatMap((key) => {
    const subject = { id, key, text: table[key], english: en[key], rules };
    const applied = subject.text === subject.english ? everyText : { ...everyText, ...translatedText };
    return Object.keys(applied)
      .filter((rule) => !applied[rule]?.(subject))
      .map((rule) => `${id}, ${key}: ${rule}`);
  });
  return [...ofTexts, ...faultsInUse(table).map((key) => `${id}, ${key}: the form that the code reads`)];
}

it("says in each language what the English texts say, by the language's own rules of writing", () => {
  const ids = readdirSync(join(__dirname, 'tables')).map((file) => file.replace('.ts', ''));
  const found = ids.flatMap((id) => {
    const [table] = Object.values(jest.requireActual<Record<string, TranslationTable>>(`./tables/${id}`));
    const rules = languages[id];
    if (!table || !rules || !isTranslated(id))
      return [`${id}: a table, its rules and its line in the register`];
    return faults(id, rules, table);
  });
  expect(found).toEqual([]);
});
