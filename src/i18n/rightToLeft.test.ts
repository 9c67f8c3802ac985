/*
 * Tests the helpers for mixed text directions, selecting the language through InitLanguage where
 * the result depends on it.
 */
import { InitLanguage } from './lookup';
import { addTrailingSpace, isolateLeftToRight } from './rightToLeft';

afterEach(() => InitLanguage('en'));

it('keeps the order of a number within right-to-left text, and leaves it unchanged in other languages', () => {
  const isolatedTexts = ['en', 'ar', 'de', 'he'].map((id) => {
    InitLanguage(id);
    return isolateLeftToRight("11'54");
  });
  expect(isolatedTexts).toEqual(["11'54", "\u206611'54\u2069", "11'54", "\u206611'54\u2069"]);
});

// Only a single Hebrew or Arabic letter at the end goes without the space. One-letter words in
// other scripts get it.
it.each([
  ['ו', 'ו'],
  ['אני מסכים/ה ל', 'אני מסכים/ה ל'],
  ['أوافق على', 'أوافق على '],
  ['a', 'a '],
  ['и', 'и '],
])('adds a space after "%s" unless it\'s a one-letter prefix', (text, expectedText) =>
  expect(addTrailingSpace(text)).toBe(expectedText),
);
