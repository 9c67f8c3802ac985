const MARKS = /\p{Mark}/gu;
const ASIAN = /[\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}ー]/gu;
const USUAL_FONT = '12px';

/** About as wide as a phone draws it, which has no canvas to ask. For the charts: a label that seems too wide is left out. */
export function measureText(text: string, font = USUAL_FONT): { width: number } {
  const height = Number.parseFloat(/[\d.]+(?=px)/.exec(font)?.[0] ?? USUAL_FONT);
  const letters = [...text.replace(MARKS, '')].length;
  const asian = text.match(ASIAN)?.length ?? 0;
  return { width: height * (asian + 0.6 * (letters - asian)) };
}
