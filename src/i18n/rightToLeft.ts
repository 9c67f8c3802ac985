const rightToLeftLanguages = ['ar', 'he'];

export const isRightToLeftLanguage = (languageId: string) => rightToLeftLanguages.includes(languageId);

let isRightToLeft = false;

/** Sets the direction in which texts are read from now on. */
export function setTextDirection(languageId: string): void {
  isRightToLeft = isRightToLeftLanguage(languageId);
}

/** Keeps the order of digits and punctuation marks. In right-to-left text, "11'54" would become "54'11". */
export const isolateLeftToRight = (value: string) => (isRightToLeft ? `\u2066${value}\u2069` : value);

/** Returns whether the app's language is Arabic or Hebrew, and the text has letters of these languages. */
export const isRightToLeftText = (text: string) => isRightToLeft && /[\u0590-\u06ff]/.test(text);

/** Invisible. If a text starts with it, the text is read from right to left, even if its first word is a Latin one. */
export const RIGHT_TO_LEFT_MARK = '\u200f';

export const startsWithLatinWord = (text: string) => /^[^\u0590-\u06ff]*[a-z]/i.test(text);

const ONE_LETTER_PREFIX_PATTERN = /(^|\s)[\u0590-\u06ff]$/;

/**
 * Adds a space to a text that is followed by another one. In Arabic and Hebrew, one-letter words are written together
 * with the next word.
 */
export const addTrailingSpace = (text: string) => (ONE_LETTER_PREFIX_PATTERN.test(text) ? text : `${text} `);
