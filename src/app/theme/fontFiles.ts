import { Doto_700Bold } from '@expo-google-fonts/doto/700Bold';
import { Doto_800ExtraBold } from '@expo-google-fonts/doto/800ExtraBold';
import { Doto_900Black } from '@expo-google-fonts/doto/900Black';
import { NotoSans_400Regular } from '@expo-google-fonts/noto-sans/400Regular';
import { Roboto_200ExtraLight } from '@expo-google-fonts/roboto/200ExtraLight';
import { Roboto_300Light } from '@expo-google-fonts/roboto/300Light';
import { Roboto_400Regular } from '@expo-google-fonts/roboto/400Regular';
import { Roboto_500Medium } from '@expo-google-fonts/roboto/500Medium';
import { Roboto_700Bold } from '@expo-google-fonts/roboto/700Bold';
import { FontFamily } from './enumerations';

/** The file behind every family of the theme: one cut each, whatever weight a text asks for. */
export const themeFonts = {
  [FontFamily.Roboto_Thin]: Roboto_200ExtraLight,
  [FontFamily.Roboto_Light]: Roboto_300Light,
  [FontFamily.Roboto_Regular]: Roboto_400Regular,
  [FontFamily.Roboto_Medium]: Roboto_500Medium,
  [FontFamily.Roboto_Bold]: Roboto_700Bold,
  [FontFamily.DotMatrix_55]: Doto_700Bold,
  [FontFamily.DotMatrix_57]: Doto_800ExtraBold,
  [FontFamily.DotMatrixText_Bold]: Doto_900Black,
} satisfies Record<FontFamily, number>;

/** What texts without a family of their own are set in. */
export const plainFont = { noto_sans: NotoSans_400Regular };
