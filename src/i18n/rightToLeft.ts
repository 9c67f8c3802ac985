const languages = ['ar', 'he'];

export const isRightToLeft = (languageId: string) => languages.includes(languageId);

let isActive = false;

/** Whether the texts are read from right to left from now on. */
export function readFrom(languageId: string): void {
  isActive = isRightToLeft(languageId);
}

/** Keeps the order of signs and digits: a line from right to left would make "54'11" of "11'54". */
export const isolateLeftToRight = (figure: string) => (isActive ? `\u2066${figure}\u2069` : figure);

const PREFIX = /(^|\s)[\u0590-\u06ff]$/;

/** A text that another one follows: a word of one letter is written together with the next, others have a blank. */
export const addTrailingSpace = (text: string) => (PREFIX.test(text) ? text : `${text} `);
