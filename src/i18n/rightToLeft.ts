const rightToLeftLanguages = ['ar', 'he'];

export const isRightToLeftLanguage = (languageId: string) => rightToLeftLanguages.includes(languageId);

let isRightToLeft = false;

/** Sets the direction in which texts are read from now on. */
export function setTextDirection(languageId: string): void {
  isRightToLeft = isRightToLeftLanguage(languageId);
}

/** Keeps the order of digits and punctuation marks. In right-to-left text, "11'54" would become "54'11". */
export const isolateLeftToRight = (value: string) => (isRightToLeft ? `\u2066${value}\u2069` : value);

const ONE_LETTER_PREFIX_PATTERN = /(^|\s)[\u0590-\u06ff]$/;

/**
 * Adds a space to a text that is followed by another one. In Arabic and Hebrew, one-letter words are written together
 * with the next word.
 */
export const addTrailingSpace = (text: string) => (ONE_LETTER_PREFIX_PATTERN.test(text) ? text : `${text} `);
