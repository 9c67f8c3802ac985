import { SMALL_KANA } from './getTextFontSize';

const allSmallKana = new RegExp(SMALL_KANA.source, 'g');

/**
 * Adds an invisible character that prevents a line break before each small kana. This is U+FEFF, because Android may
 * switch to another font for U+2060.
 */
export const joinSmallKana = (text: string): string => text.replace(allSmallKana, '\uFEFF$&');
