import { defaultFont, themeFonts } from './fontFiles';

/** Chinese characters and their punctuation. */
const hanCharacters =
  'U+2E80-303F, U+3100-312F, U+31C0-31EF, U+3200-9FFF, U+F900-FAFF, U+FE10-FE4F, U+FF00-FFEF';

/**
 * Fonts for scripts that the app's own fonts don't support. Phones have such fonts, but browsers may not. If several of
 * these fonts contain a character, the last one is used.
 */
export const fallbackFonts: readonly { file: number; characters: string }[] = [
  { file: require('../../../res/fonts/noto_sans_hebrew.woff2'), characters: 'U+0590-05FF, U+FB1D-FB4F' },
  {
    file: require('../../../res/fonts/noto_sans_arabic.woff2'),
    characters: 'U+0600-06FF, U+0750-077F, U+FB50-FDFF, U+FE70-FEFF',
  },
  { file: require('../../../res/fonts/noto_sans_thai.woff2'), characters: 'U+0E00-0E7F' },
  {
    file: require('../../../res/fonts/noto_sans_kr.woff2'),
    characters: 'U+1100-11FF, U+3130-318F, U+AC00-D7AF',
  },
  { file: require('../../../res/fonts/noto_sans_hk.woff2'), characters: hanCharacters },
  {
    file: require('../../../res/fonts/noto_sans_jp.woff2'),
    characters: `${hanCharacters}, U+3040-30FF, U+31F0-31FF`,
  },
  { file: require('../../../res/fonts/noto_sans_sc.woff2'), characters: hanCharacters },
  { file: defaultFont.noto_sans, characters: 'U+0370-058F, U+0900-097F, U+1E00-1FFF' },
  { file: themeFonts['Roboto-Regular'], characters: 'U+2200-22FF' },
];
