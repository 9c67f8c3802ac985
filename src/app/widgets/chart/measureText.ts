const MARKS = /\p{Nonspacing_Mark}/gu;
/** Vowels of Hindi stand beside their letter, half as wide. */
const VOWEL_SIGNS = /\p{Spacing_Mark}/gu;
const ASIAN = /[\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu;
const USUAL_FONT = '12px';

/** About as wide as a phone draws it, which has no canvas to ask. For the charts: a label that seems too wide is left out. */
export function measureText(text: string, font = USUAL_FONT): { width: number } {
  const height = Number.parseFloat(/[\d.]+(?=px)/.exec(font)?.[0] ?? USUAL_FONT);
  const vowelSigns = text.match(VOWEL_SIGNS)?.length ?? 0;
  const letters = [...text.replace(MARKS, '')].length - vowelSigns / 2;
  const asian = text.match(ASIAN)?.length ?? 0;
  return { width: height * (asian + 0.6 * (letters - asian)) };
}
