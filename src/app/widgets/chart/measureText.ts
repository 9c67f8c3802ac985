const ZERO_WIDTH_CHARACTERS = /[\p{Nonspacing_Mark}\u200C\u200F]/gu;
/** Hindi vowel signs are next to their letter and take half its width. */
const VOWEL_SIGNS = /\p{Spacing_Mark}/gu;
const ASIAN_CHARACTERS = /[\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu;
const DEFAULT_FONT = '12px';

/**
 * Returns the approximate width of a text, because phones have no canvas that could measure it. Charts hide labels that
 * seem too wide.
 */
export function measureText(text: string, font = DEFAULT_FONT): { width: number } {
  const fontSize = Number.parseFloat(/[\d.]+(?=px)/.exec(font)?.[0] ?? DEFAULT_FONT);
  const vowelSigns = text.match(VOWEL_SIGNS)?.length ?? 0;
  const characterCount = [...text.replace(ZERO_WIDTH_CHARACTERS, '')].length - vowelSigns / 2;
  const asianCharacterCount = text.match(ASIAN_CHARACTERS)?.length ?? 0;
  return { width: fontSize * (asianCharacterCount + 0.6 * (characterCount - asianCharacterCount)) };
}
