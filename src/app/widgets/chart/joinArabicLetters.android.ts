const FIRST_SHAPE = 0xfe80;
const LAST_SHAPE = 0xfefc;

/**
 * The shapes of each letter, in the order of Unicode: separate, joined to the previous letter, joined to the next one,
 * and joined to both. Letters that never join to the next one have only the first two shapes. Lam with alef counts as
 * one letter.
 */
const shapesByLetter = new Map<string, string>();
for (let code = FIRST_SHAPE; code <= LAST_SHAPE; code++) {
  const shape = String.fromCharCode(code);
  const letter = shape.normalize('NFKC');
  shapesByLetter.set(letter, getShapes(letter) + shape);
}

function getShapes(letter = ''): string {
  return shapesByLetter.get(letter) ?? '';
}

/** Matches lam with alef, or any other letter, and its vowel marks. */
const LETTER_WITH_MARKS =
  /(?:\u0644\p{Nonspacing_Mark}*[\u0622\u0623\u0625\u0627]|[\u0621-\u063a\u0641-\u064a])\p{Nonspacing_Mark}*/gu;
const MARKS = /\p{Nonspacing_Mark}/gu;
const LETTERS = /\P{Nonspacing_Mark}/gu;
const JOINED_ALEF_BEFORE_LAM = /[\ufe82\ufe84\ufe88\ufe8e](?=\ufedf)/g;

/**
 * Replaces Arabic letters with their joined shapes. Charts on Android need this, because `react-native-svg` reverses
 * the text there, and then draws one letter at a time.
 */
export const joinArabicLetters = (text: string): string =>
  text
    .replace(LETTER_WITH_MARKS, (match, index: number) => {
      const shapes = getShapes(match.replace(MARKS, ''));
      const previousLetter = text.slice(0, index).replace(MARKS, '').at(-1);
      const nextLetter = text[index + match.length];
      const isJoinedToPrevious = shapes.length > 1 && getShapes(previousLetter).length > 2;
      const isJoinedToNext = shapes.length > 2 && getShapes(nextLetter).length > 1;
      const shape = shapes[(isJoinedToPrevious ? 1 : 0) + (isJoinedToNext ? 2 : 0)];
      // Put the marks in front of their letter, so that they follow it in the reversed text.
      return match.replace(LETTERS, '') + shape;
    })
    // In the reversed text, alef follows lam. This invisible character keeps Android from drawing them as one letter.
    .replace(JOINED_ALEF_BEFORE_LAM, '$&\u200c');
