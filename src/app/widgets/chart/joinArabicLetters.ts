/** Browsers and iPhones join the letters themselves. */
export const joinArabicLetters = (text: string): string => text;
