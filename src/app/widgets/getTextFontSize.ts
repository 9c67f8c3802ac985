import { addSoftHyphens } from '../../i18n/softHyphens';
import { measureText } from './chart/measureText';

interface TextSizing {
  fontSize?: number;
  letterSpacing?: number;
}

/**
 * The letters of the dot-matrix fonts are about an eighth wider than the functions below expect. So multiply `maxWidth`
 * by this factor.
 */
export const DOT_MATRIX_WIDTH_FACTOR = 0.88;

/** Returns the largest font size at which a few words fit into one line, but not more than the style's own size. */
export function getTextFontSize(
  text: string,
  { fontSize = 12, letterSpacing = 0 }: TextSizing,
  maxWidth: number,
): number {
  const { width } = measureText(text, `${fontSize}px`);
  const widthRatio = (maxWidth - letterSpacing * text.length) / width;
  // Use a whole number, because some browsers render fractional sizes as wide as the next whole one.
  return widthRatio < 1 ? Math.floor(fontSize * widthRatio) : fontSize;
}

/** Matches small kana and the sign for a long vowel. In Japanese, no line may start with them. */
export const SMALL_KANA = /[ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶー]/;

/** Matches letters of scripts that don't need a space or hyphen to start a new line. */
const ASIAN_LETTER =
  /[\p{Script=Han}\p{Script=Hangul}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Thai}]/u;

/** Matches where a line can end. */
const LINE_BREAK = new RegExp(`[\\s\\u00AD]+|(?<=-)|(?!${SMALL_KANA.source})(?=${ASIAN_LETTER.source})`, 'u');

/** Returns the largest font size at which all words fit into a line, but not more than the style's own size. */
export const getWordFontSize = (text: string, style: TextSizing, maxWidth: number): number =>
  Math.min(
    ...addSoftHyphens(text)
      .split(LINE_BREAK)
      .map((word) => getTextFontSize(word, style, maxWidth)),
  );
