/** Browsers don't need an invisible character, because `public/index.html` has a style for this. */
export const joinSmallKana = (text: string): string => text;
