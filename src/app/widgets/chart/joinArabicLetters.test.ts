/*
 * Checks the shapes that Android needs, with a space put between the characters of each result, so
 * that marks and invisible characters can be told apart.
 */
import { joinArabicLetters } from './joinArabicLetters.android';

it.each([
  ['letters that join to both sides or only to the previous letter', 'يناير', 'ﻳ ﻨ ﺎ ﻳ ﺮ'],
  ['words, a number and a Latin word', '15 دقيقة GPS', '1 5   ﺩ ﻗ ﻴ ﻘ ﺔ   G P S'],
  ['lam with alef as one shape', 'ثلا الأحد', 'ﺛ ﻼ   ﺍ ﻷ ﺣ ﺪ'],
  ['vowel marks in front of their letter', 'صباحًا أولًا', 'ﺻ ﺒ ﺎ \u064b ﺣ ﺎ   ﺃ ﻭ \u064b ﻻ'],
  ['an invisible character between alef and lam', 'بالميل', 'ﺑ ﺎ \u200c ﻟ ﻤ ﻴ ﻞ'],
  ['Hebrew letters without a change', "ב'", "ב '"],
])('writes %s', (_, text, expectedCharacters) => {
  // A space in the text itself thus becomes three.
  expect([...joinArabicLetters(text)].join(' ')).toBe(expectedCharacters);
});
