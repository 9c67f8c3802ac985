/*
 * Checks each translation table against the English texts and the rules of its language. Each rule
 * is a named function that returns true if a text is fine, and the name becomes part of the error
 * message. The exceptions are in the language's entry in `languages` and, for texts left in
 * English, in equalToEnglish.json. A second check looks at whole tables, for texts that must
 * differ from each other or have a certain format. All errors are collected first, so one run
 * shows everything there is to correct.
 */
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { en } from './en';
import { isTranslated, type TranslationKey, type TranslationTable } from './registers';
import equalTexts from './testing/equalToEnglish.json';
import { type LanguageRules, languages } from './testing/languages';

interface CheckedText {
  readonly id: string;
  readonly key: TranslationKey;
  readonly text: string;
  readonly english: string;
  readonly rules: LanguageRules;
}
type Rules = Readonly<Record<string, (checkedText: CheckedText) => boolean>>;

const keys = Object.keys(en) as TranslationKey[];

/**
 * Use this only with `replace` and `match`. Because of the `g` flag, `test` would remember its
 * position from one call to the next.
 */
const placeholder = /%\{\w*\}|%\d\$s/g;
const removePlaceholders = (text: string) => text.replace(placeholder, '').trim();
const findAll = (text: string, pattern: RegExp): string[] => text.match(pattern) ?? [];
/**
 * The order doesn't matter, but the number of repetitions does. The items are copied because
 * `sort` changes its array.
 */
const haveSameItems = (items: readonly string[], otherItems: readonly string[]) =>
  JSON.stringify([...items].sort()) === JSON.stringify([...otherItems].sort());
/**
 * Lists each number once, so a translation may repeat one. Digits inside placeholders don't count.
 */
const findNumbers = (text: string) => [...new Set(findAll(removePlaceholders(text), /\p{Nd}+/gu))];
/**
 * Needs a space somewhere before a single final full stop: 'Try again.' is a sentence, 'Please
 * wait...' is not.
 */
const isSentence = (text: string) => / .*[^.]\.$/s.test(text);

function isInCapitals(text: string): boolean {
  const textOnly = removePlaceholders(text);
  // The second comparison rules out texts without upper and lower case, such as '24/7', which
  // equal both of their forms.
  return textOnly === textOnly.toUpperCase() && textOnly !== textOnly.toLowerCase();
}

/** These rules also apply to texts that are left in English. */
const generalRules: Rules = {
  'single spaces between words, and no control characters': ({ text }) =>
    text !== '' && text === text.trim() && !/ {2}|(?!\n)\p{Cc}/u.test(text),
  'composed characters': ({ text }) => text === text.normalize('NFC'),
  'the placeholders of the English text': ({ text, english }) =>
    haveSameItems(findAll(text, placeholder), findAll(english, placeholder)) &&
    !/[{}]/.test(removePlaceholders(text)),
  'a percent sign only after a number, and only where English has one': ({ text, english }) =>
    !/(?<!\d\s?)%/.test(removePlaceholders(text)) &&
    (!removePlaceholders(text).includes('%') || removePlaceholders(english).includes('%')),
  'the line breaks of the English text': ({ text, english, key, rules }) =>
    haveSameItems(
      findAll(text, /\n+/g),
      rules.singleParagraphs?.includes(key) ? [] : findAll(english, /\n+/g),
    ),
  'the numbers of the English text': ({ text, english, key, rules }) =>
    haveSameItems(findNumbers(text), findNumbers(rules.numbers?.[key] ?? english)),
  // The list contains the languages that leave a text in English. All others have to translate it.
  'English only where it is listed': ({ id, key, text, english }) => {
    const listed = (equalTexts as Partial<Record<TranslationKey, string>>)[key]?.split(' ').includes(id);
    // Fails in both directions: for an English text that isn't listed, and for a listed one that
    // has been translated since.
    return (text === english) === Boolean(listed);
  },
  'the names of the manufacturer and the vitality score': ({ text, english, key, rules }) =>
    !text.includes('QIV') &&
    findAll(text, /Velmor/g).length === findAll(english, /Velmor/g).length &&
    text.includes('Ridizo Rurad') ===
      (english.includes('Ridizo Rurad') && !rules.translatedScoreNames?.includes(key)),
};

const translationRules: Rules = {
  'capital letters where English has them': ({ text, english, key, rules: { capitals } }) => {
    if (!capitals) return true;
    const isExempt = key === 'confirm' || capitals.exceptions?.includes(key);
    if ((isInCapitals(english) && !isExempt) || capitals.additional?.includes(key)) return isInCapitals(text);
    // Where no capitals are expected, short texts such as 'OK' still pass. From four letters on,
    // they are an error.
    return !isInCapitals(text) || findAll(removePlaceholders(text), /\p{L}/gu).length < 4;
  },
  'the ellipsis of the English text': ({ text, english, key, rules }) =>
    (findAll(text, /…|\.\.\./g)[0] ?? '') ===
    (rules.ellipses?.[key] ?? (/…|\.\.\./.test(english) ? '...' : '')),
  "the language's quotation marks, in pairs": ({ text, key, rules: { quotes } }) => {
    const foundMarks = findAll(text, /["“”„«»「」『』]/g).join('');
    const quotePairs = Object.entries(quotes);
    const [expectedPair] = quotePairs.find(([, texts]) => texts?.includes(key)) ?? [];
    // Removing all complete pairs must leave nothing. If “” is expected, '“”“”' passes, while a
    // single '“' or the order '”“' fails.
    if (expectedPair) return foundMarks !== '' && foundMarks.replaceAll(expectedPair, '') === '';
    // Pairs without a list of keys are allowed in any other text, but one text can't mix two kinds
    // of pairs.
    return (
      !foundMarks || quotePairs.some(([pair, texts]) => !texts && foundMarks.replaceAll(pair, '') === '')
    );
  },
  "no invisible characters except the language's non-breaking spaces": ({
    text,
    key,
    rules: { nonBreakingSpaces },
  }) =>
    !/\p{Cf}|[\u2000-\u2008\u202f]/u.test(text) &&
    (nonBreakingSpaces === 'anywhere' ||
      /[\u00a0\u2009]/.test(text) === Boolean(nonBreakingSpaces?.includes(key))),
  'the steps of a settings path': ({ text, english, rules }) =>
    rules.hasOwnPathFormat || findAll(text, / > /g).length === findAll(english, / >/g).length,
  'the number of a step': ({ text, english, key, rules }) => {
    // For '1. Open the app' this is '1. ', including the space.
    const [number] = findAll(english, /^\d\. /);
    // Works as an exclusive or: the text must start with the same number and space, unless its key
    // is listed in `stepsWithoutSpace`. Then it must not.
    return !number || text.startsWith(number) !== Boolean(rules.stepsWithoutSpace?.includes(key));
  },
  'the full stop of a sentence': ({ text, english, key, rules: { fullStop } }) => {
    if (!fullStop || !english.includes(' ')) return true;
    // The first item is the mark that ends a sentence. The others are keys for which the
    // expectation is reversed.
    const [endMark, ...exceptions] = fullStop;
    const endsWithMark = text.endsWith(endMark) && !text.endsWith('...');
    return endsWithMark === (isSentence(english) !== exceptions.includes(key));
  },
  "the patterns that the language requires, and none that it doesn't allow": ({ text, key, rules }) =>
    (rules.restrictedPatterns ?? []).every(
      ([pattern, ...texts]) => texts.includes(key) || !pattern.test(text),
    ) &&
    (rules.requiredPatterns?.[key]?.test(text) ?? true),
};

/** Returns the texts that don't work in the code, which compares, joins or splits them. */
function findFormatErrors(table: TranslationTable): TranslationKey[] {
  // The first key of each row must differ from all the others in it, but those aren't compared
  // with each other. That is why 'firstTime_page_female' also has a row of its own.
  const distinctTexts: readonly (readonly [TranslationKey, ...TranslationKey[]])[] = [
    ['firstTime_page_male', 'firstTime_page_female', 'not_set'],
    ['firstTime_page_female', 'not_set'],
    ['am', 'pm'],
    ['firstTime_page_cm', 'ft', 'in'],
    ['firstTime_page_kg', 'unitLb'],
    // Titles of the types of quick cards.
    ['execise', 'activity', 'step', 'kcal', 'stand', 'moderate_to_high_intensity', 'heart_rate'],
    ['execise', 'blood_oxygen', 'pressure', 'sleep', 'weather', 'card_timer', 'card_breath'],
    ['execise', 'card_stopwatch', 'card_battery', 'recent_cycle_title', 'topContacts', 'card_dial'],
    ['execise', 'musicControl', 'vital_index', 'cycle_title'],
  ];
  const days = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;
  // Requires three lines, each with a label, a colon and a limit, in the order ≥ 95 %, ≥ 90 %, <
  // 90 %. The spaces around the signs are optional, but a label can't contain a colon or a
  // straight quotation mark.
  const oxygenRanges =
    /^[^:"]*[^:"\s]\s?:\s*≥\s?95\s?%\n[^:"]*[^:"\s]\s?:\s*≥\s?90\s?%\n[^:"]*[^:"\s]\s?:\s*<\s?90\s?%$/;
  // Names of days can't have a comma or two full stops: 'Mo.' passes, 'p.n.' doesn't. The text for
  // `shut_off` must not be readable as a number.
  return [
    ...distinctTexts
      .filter(([key, ...others]) =>
        others.some((other) => removePlaceholders(table[other]) === removePlaceholders(table[key])),
      )
      .map(([key]) => key),
    ...[...days, 'repeat_everyDay' as const].filter((key) => /,|\..*\./.test(table[key])),
    ...(Number.isNaN(Number(table.shut_off)) ? [] : ['shut_off' as const]),
    ...(oxygenRanges.test(table.oxygenDescription) ? [] : ['oxygenDescription' as const]),
  ];
}

function findErrors(id: string, rules: LanguageRules, table: TranslationTable): string[] {
  const textErrors = keys.flatMap((key) => {
    const checkedText = { id, key, text: table[key], english: en[key], rules };
    // A text left in English skips the language's own rules, which would otherwise demand, for
    // example, foreign quotation marks in it.
    const appliedRules =
      checkedText.text === checkedText.english ? generalRules : { ...generalRules, ...translationRules };
    return Object.keys(appliedRules)
      .filter((rule) => !appliedRules[rule]?.(checkedText))
      .map((rule) => `${id}, ${key}: ${rule}`);
  });
  return [
    ...textErrors,
    ...findFormatErrors(table).map((key) => `${id}, ${key}: a format that the code can parse`),
  ];
}

it('all translations match the English texts and follow the rules of their language', () => {
  const ids = readdirSync(join(__dirname, 'tables')).map((file) => file.replace('.ts', ''));
  const errors = ids.flatMap((id) => {
    const [table] = Object.values(jest.requireActual<Record<string, TranslationTable>>(`./tables/${id}`));
    const rules = languages[id];
    // A new table file needs rules and a loader as well. Without them it is reported as one error,
    // and its texts aren't checked.
    if (!table || !rules || !isTranslated(id)) return [`${id}: a table, rules and an entry in the register`];
    return findErrors(id, rules, table);
  });
  expect(errors).toEqual([]);
});
