/**
 * Holds the fixed values that the theme's texts and colours are built from. The sets of strings
 * are constant objects with a type of the same name, so one import serves as both value and type,
 * and a plain 'dark' fits ThemeType, too. Sizes and spacings are numeric enums. The colour theme
 * looks up its colours in ColorType, and the table of font files uses FontFamily for its keys and
 * to check that no family lacks a file.
 */
export const ThemeType = { light: 'light', dark: 'dark', custom: 'custom' } as const;
export type ThemeType = (typeof ThemeType)[keyof typeof ThemeType];

/** Style of the icons and texts in the status bar. Light ones are for dark backgrounds. */
export const StatusBarTheme = { light: 'light-content', dark: 'dark-content' } as const;
export type StatusBarTheme = (typeof StatusBarTheme)[keyof typeof StatusBarTheme];

/**
 * With ls_0_5, getNumberWidth makes a number of four characters 0.5 * 4 = 2 wider.
 */
export enum LetterSpacing {
  ls_0_15 = 0.15,
  ls_0_25 = 0.25,
  ls_0_4 = 0.4,
  ls_0_5 = 0.5,
  ls_1 = 1,
}

export const FontWeight = {
  FontWeight_100: '100',
  FontWeight_200: '200',
  FontWeight_300: '300',
  FontWeight_400: '400',
  FontWeight_500: '500',
  FontWeight_600: '600',
  FontWeight_700: '700',
  FontWeight_800: '800',
  FontWeight_900: '900',
} as const;
/**
 * The weights are strings, so the number 500 doesn't fit this type.
 */
export type FontWeight = (typeof FontWeight)[keyof typeof FontWeight];

/**
 * There is no gap from 9 to 32. Above that, only single sizes exist, so 34, for example, would
 * have to be added first.
 */
export enum FontSize {
  size_9 = 9,
  size_10 = 10,
  size_11 = 11,
  size_12 = 12,
  size_13 = 13,
  size_14 = 14,
  size_15 = 15,
  size_16 = 16,
  size_17 = 17,
  size_18 = 18,
  size_19 = 19,
  size_20 = 20,
  size_21 = 21,
  size_22 = 22,
  size_23 = 23,
  size_24 = 24,
  size_25 = 25,
  size_26 = 26,
  size_27 = 27,
  size_28 = 28,
  size_29 = 29,
  size_30 = 30,
  size_31 = 31,
  size_32 = 32,
  size_36 = 36,
  size_42 = 42,
  size_48 = 48,
  size_50 = 50,
  size_68 = 68,
  size_70 = 70,
  size_110 = 110,
  size_220 = 220,
}

/** Font families that are included in the app. */
export const FontFamily = {
  DotMatrixText_Bold: 'DotMatrixText-Bold',
  DotMatrix_55: 'DotMatrix-55',
  DotMatrix_57: 'DotMatrix-57',
  Roboto_Bold: 'Roboto-Bold',
  Roboto_Light: 'Roboto-Light',
  Roboto_Medium: 'Roboto-Medium',
  Roboto_Regular: 'Roboto-Regular',
  Roboto_Thin: 'Roboto-Thin',
  PingFang: 'Roboto-Thin',
} as const;
/**
 * PingFang and Roboto_Thin have the same value, so nine keys give eight families.
 */
export type FontFamily = (typeof FontFamily)[keyof typeof FontFamily];

/** All colours that the two themes use. */
export const ColorType = {
  '#2C2F34': '#2C2F34',
  '#FFFFFF': '#FFFFFF',
  '#FDFBFF': '#FDFBFF',
  '#E3E1E6': '#E3E1E6',
  '#FB471F': '#FB471F',
  '#FB471F40': '#FB471F40',
  '#FFC700': '#FFC700',
  '#FFC70020': '#FFC70020',
  '#FFC70040': '#FFC70040',
  '#DE421F40': '#DE421F40',
  '#FB471F10': '#FB471F10',
  '#D3D2D7': '#D3D2D7',
  '#5E5E62': '#5E5E62',
  '#F2F0F4': '#F2F0F4',
  '#F2F0F450': '#F2F0F450',
  '#F2F0F480': '#F2F0F480',
  '#ABABAF': '#ABABAF',
  '#919094': '#919094',
  '#333333': '#333333',
  '#D71921': '#D71921',
  '#303033': '#303033',
  '#1B1B1D': '#1B1B1D',
  '#C7C6CA': '#C7C6CA',
  '#000000': '#000000',
  '#00000000': '#00000000',
  '#000000E5': '#000000E5',
  '#0000004C': '#0000004C',
  '#00000060': '#00000060',
  '#00000019': '#00000019',
  '#0000007F': '#0000007F',
  '#767579': '#767579',
  '#EEEEEE40': '#eeeeee40',
  '#DFE0FF': '#DFE0FF',
  '#FC465C': '#FC465C',
  '#D6D6D6': '#D6D6D6',
  '#DDDDDD': '#DDDDDD',
  '#979797': '#979797',
  '#97979710': '#97979710',
  '#AFAEB5': '#AFAEB5',
  '#46464F': '#46464F',
  '#46464A': '#46464A',
  '#DE421F': '#DE421F',
  '#5E5E6260': '#5E5E6260',
  '#C7C6CA60': '#C7C6CA60',
  '#FF1B1B1D': '#FF1B1B1D',
  '#1B1B1D4C': '#1B1B1D4C',
  '#FFF2F0F4': '#FFF2F0F4',
  '#303030': '#303030',
  '#303034': '#303034',
} as const;
/**
 * The type consists of the values. Only #EEEEEE40 differs from its key, as its value is in lower
 * case.
 */
export type ColorType = (typeof ColorType)[keyof typeof ColorType];
