import { BitcountPropSingle_400Regular } from '@expo-google-fonts/bitcount-prop-single/400Regular';
import { BitcountPropSingle_500Medium } from '@expo-google-fonts/bitcount-prop-single/500Medium';
import { BitcountPropSingle_600SemiBold } from '@expo-google-fonts/bitcount-prop-single/600SemiBold';
import { NotoSans_400Regular } from '@expo-google-fonts/noto-sans/400Regular';
import { Roboto_200ExtraLight } from '@expo-google-fonts/roboto/200ExtraLight';
import { Roboto_300Light } from '@expo-google-fonts/roboto/300Light';
import { Roboto_400Regular } from '@expo-google-fonts/roboto/400Regular';
import { Roboto_500Medium } from '@expo-google-fonts/roboto/500Medium';
import { Roboto_700Bold } from '@expo-google-fonts/roboto/700Bold';
import { FontFamily } from './enumerations';

/** The font file of each family. There is one file per family, whatever font weight a text asks for. */
const robotoFonts = {
  [FontFamily.Roboto_Thin]: Roboto_200ExtraLight,
  [FontFamily.Roboto_Light]: Roboto_300Light,
  [FontFamily.Roboto_Regular]: Roboto_400Regular,
  [FontFamily.Roboto_Medium]: Roboto_500Medium,
  [FontFamily.Roboto_Bold]: Roboto_700Bold,
};

/** These fonts contain only Latin letters. */
const dotMatrixFonts = {
  [FontFamily.DotMatrix_55]: BitcountPropSingle_500Medium,
  [FontFamily.DotMatrix_57]: BitcountPropSingle_400Regular,
  [FontFamily.DotMatrixText_Bold]: BitcountPropSingle_600SemiBold,
};

export const themeFonts = { ...robotoFonts, ...dotMatrixFonts } satisfies Record<FontFamily, number>;

/** The font of texts that set no font family. */
export const defaultFont = { noto_sans: NotoSans_400Regular };
