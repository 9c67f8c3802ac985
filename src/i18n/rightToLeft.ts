const rightToLeftLanguages = ['ar', 'he'];

export const isRightToLeftLanguage = (languageId: string) => rightToLeftLanguages.includes(languageId);

let isActive = false;

/** Whether the texts are read from right to left from now on. */
export function setTextDirection(languageId: string): void {
  isActive = isRightToLeftLanguage(languageId);
}

/** Keeps the order of signs and digits: a line from right to left would make "54'11" of "11'54". */
export const isolateLeftToRight = (value: string) => (isActive ? `\u2066${value}\u2069` : value);

const ONE_LETTER_PREFIX = /(^|\s)[\u0590-\u06ff]$/;

/** A text that another one follows: a word of one letter is written together with the next, others have a blank. */
export const addTrailingSpace = (text: string) => (ONE_LETTER_PREFIX.test(text) ? text : `${text} `);
