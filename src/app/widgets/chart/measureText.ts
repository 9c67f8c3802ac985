const MARKS = /\p{Nonspacing_Mark}/gu;
/** Vowels of Hindi stand beside their letter, half as wide. */
const VOWEL_SIGNS = /\p{Spacing_Mark}/gu;
const ASIAN_CHARACTERS = /[\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu;
const DEFAULT_FONT = '12px';

/** About as wide as a phone draws it, which has no canvas to ask. For the charts: a label that seems too wide is left out. */
export function measureText(text: string, font = DEFAULT_FONT): { width: number } {
  const fontSize = Number.parseFloat(/[\d.]+(?=px)/.exec(font)?.[0] ?? DEFAULT_FONT);
  const vowelSigns = text.match(VOWEL_SIGNS)?.length ?? 0;
  const characterCount = [...text.replace(MARKS, '')].length - vowelSigns / 2;
  const asianCount = text.match(ASIAN_CHARACTERS)?.length ?? 0;
  return { width: fontSize * (asianCount + 0.6 * (characterCount - asianCount)) };
}
