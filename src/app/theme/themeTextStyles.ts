/*
 * Builds the table of named text styles once, when the module is first loaded. Each entry is the
 * result of one `defineStyle` call, which puts size, font, weight and spacing into a `style`
 * without a colour and keeps the light and the dark colour beside it. No entry is therefore a
 * complete `ThemeTextStyle` yet: whoever reads the table has to join `style` with one of the two
 * colours. The weight normally follows from the font family through `fontWeights`, and an entry
 * passes overrides where it needs another weight or extra layout fields. Nothing here changes the
 * table after it's built.
 */
import { WINDOW_WIDTH } from '../../platform/windowSize';
import type { ColorType } from './enumerations';
import { FontFamily, FontWeight } from './enumerations';

/**
 * These short names serve twice: as the keys of `fontWeights` and as arguments in the table below.
 * Destructuring needs `FontFamily` to exist as an object at run time, so it can't be imported with
 * `import type` like `ColorType`, nor be a `const enum`.
 */
const { DotMatrix_55, DotMatrix_57, Roboto_Bold, Roboto_Light, Roboto_Medium, Roboto_Regular, Roboto_Thin } =
  FontFamily;

/** A text style of the theme. It contains only the fields that the style sets. */
export interface ThemeTextStyle {
  /**
   * Required, unlike the optional fields below, and the first argument of `defineStyle`. The table
   * uses sizes from 9 (`dateWeekTitle`) to 220 (`sportTimerTitle`).
   */
  fontSize: number;
  /**
   * The one colour that's left after a theme has been chosen. The table's colours are hex strings,
   * and two of them have eight digits, of which the last two are the opacity: `#000000E5` is black
   * at 229/255, about 90%, and `#00000060` is black at 96/255, about 38%. Code that takes a colour
   * apart or appends an opacity to it has to expect both lengths.
   */
  color: string;
  /**
   * Missing in `otaOldVersionTitle` and `appDescTitle`, which pass `undefined` for the family.
   * They get no weight either, because the weight is looked up by family.
   */
  fontFamily?: FontFamily;
  /**
   * Comes from `fontWeights` unless an override replaces it. It's missing for dot-matrix fonts and
   * for styles without a family, so readers mustn't rely on it.
   */
  fontWeight?: FontWeight;
  /**
   * An absolute distance, not a share of the font size. The same 0.5 is about 4% of a 12 point
   * text but less than 1% of a 68 point text, so a style with a new size may need a new spacing
   * too.
   */
  letterSpacing?: number;
  /**
   * This field and the two below have no parameter in `defineStyle`. They can get into a style
   * only through `overrides`, as in `navHeaderTitle`.
   */
  textTransform?: 'uppercase';
  textAlign?: 'center';
  /**
   * A number that's fixed when the module is loaded. `navHeaderTitle` takes 60% of the window, for
   * example 216 for a `WINDOW_WIDTH` of 360, and keeps that value if the window's size changes
   * later.
   */
  width?: number;
}

/**
 * Used for the finished `style` and, with all fields optional, for the overrides. Because `color`
 * is left out, an entry that tries to set a colour among its overrides doesn't compile, and both
 * themes' colours have to go through the `lightColor` and `darkColor` parameters.
 */
type ColorlessTextStyle = Omit<ThemeTextStyle, 'color'>;

/** Dot-matrix fonts have a fixed weight, so they aren't listed. */
const fontWeights: Partial<Record<FontFamily, FontWeight>> = {
  [Roboto_Thin]: FontWeight.FontWeight_200,
  [Roboto_Light]: FontWeight.FontWeight_300,
  [Roboto_Regular]: FontWeight.FontWeight_400,
  [Roboto_Medium]: FontWeight.FontWeight_500,
  [Roboto_Bold]: FontWeight.FontWeight_600,
};

/**
 * Makes one table entry. Family and spacing are positional and may be `undefined`, but can't be
 * skipped, because the two required colours come after them. The function reads `fontWeights`, so
 * that constant has to stay above `themeTextStyles`: the table calls this function while the
 * module is still loading, and reading a `const` before its declaration has run throws an error.
 * The return type is inferred, so the table's type follows from what's returned here.
 */
function defineStyle(
  fontSize: number,
  fontFamily: FontFamily | undefined,
  letterSpacing: number | undefined,
  lightColor: ColorType,
  darkColor: ColorType,
  overrides: Partial<ColorlessTextStyle> = {},
) {
  // Without a family there's nothing to look up, and the result is `undefined`. It's also
  // `undefined` for a family that `fontWeights` doesn't list. For example, `Roboto_Medium` gives
  // `FontWeight_500`, but `DotMatrix_57` gives no weight. A new font family that needs a weight
  // must be added to `fontWeights`, or its texts silently go without one.
  const fontWeight = fontFamily && fontWeights[fontFamily];
  // Spreading `undefined` adds nothing, so a missing value leaves no key behind that could hide a
  // field when styles are merged. A `letterSpacing` of 0 is left out in the same way. The
  // overrides must come last to win over the derived weight: `textTitle4` first gets
  // `FontWeight_200` from `Roboto_Thin` and ends with `FontWeight_400`. An override that is
  // explicitly `undefined` wins too, which is how `monthSelectTextStyleZh` drops the
  // `FontWeight_400` of `Roboto_Regular`. Its `fontWeight` key remains, with the value
  // `undefined`.
  const style: ColorlessTextStyle = {
    fontSize,
    ...(fontFamily && { fontFamily }),
    ...(fontWeight && { fontWeight }),
    ...(letterSpacing && { letterSpacing }),
    ...overrides,
  };
  // Both colours are always present, even if they're equal, so a reader can take either one
  // without a fallback. The colours stay outside `style` so that one `style` serves both themes.
  return { style, light: lightColor, dark: darkColor };
}

/**
 * All text styles that screens can take from the theme: size, font family, letter spacing, light and dark colour. If
 * both colours are dark or both are light, the text's background is the same in both themes.
 */
export const themeTextStyles = {
  // Navigation header
  navHeaderTitle: defineStyle(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4', {
    textTransform: 'uppercase',
    textAlign: 'center',
    width: 0.6 * WINDOW_WIDTH,
  }),
  navHeaderRightTitle: defineStyle(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),

  // Lists
  flatListItemTitle: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  flatListDeviceSettingItemTitle: defineStyle(12, Roboto_Medium, 0.25, '#000000', '#F2F0F4'),
  flatListAlarmItemTitle: defineStyle(28, Roboto_Light, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSectionTitle: defineStyle(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSectionTitle1: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  flatListItemSubTitle: defineStyle(12, Roboto_Regular, 0.5, '#ABABAF', '#919094'),
  flatListItemSubSportDataTitle: defineStyle(32, Roboto_Thin, undefined, '#F2F0F4', '#F2F0F4'),
  flatListItemSubTargetTitle: defineStyle(32, Roboto_Thin, undefined, '#2C2F34', '#F2F0F4'),
  flatListItemSubUnitTitle: defineStyle(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSubUnitTitle1: defineStyle(12, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  flatListItemSubContactTitle: defineStyle(12, Roboto_Regular, 0.5, '#5E5E62', '#5E5E62'),
  flatListItemRightTitle: defineStyle(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemRightTitle1: defineStyle(12, Roboto_Regular, 0.5, '#767579', '#767579'),
  flatListEmptyTitle: defineStyle(22, DotMatrix_55, 0.5, '#5E5E62', '#919094'),

  // Buttons
  buttonTitle: defineStyle(14, Roboto_Medium, 0.25, '#FFFFFF', '#F2F0F4'),
  buttonTitle1: defineStyle(14, Roboto_Light, 0.25, '#F2F0F4', '#F2F0F4'),
  buttonExitTitle: defineStyle(14, Roboto_Light, 0.25, '#2C2F34', '#F2F0F4'),
  buttonLightDarkGrayTitle: defineStyle(14, Roboto_Regular, 0.25, '#ABABAF', '#F2F0F4'),
  buttonAddTitle: defineStyle(14, Roboto_Light, 0.25, '#FDFBFF', '#F2F0F4'),
  buttonStartSportTitle: defineStyle(28, DotMatrix_55, 1, '#F2F0F4', '#F2F0F4'),
  buttonStartSportTargetTitle: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_500,
  }),

  // Dialogs
  dialogCancelTextStyle: defineStyle(14, Roboto_Light, 0.25, '#5E5E62', '#ABABAF'),
  dialogConfirmTextStyle: defineStyle(14, Roboto_Light, 0.25, '#F2F0F4', '#F2F0F4'),
  dialogTargetTextTitle: defineStyle(20, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle: defineStyle(36, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle1: defineStyle(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle2: defineStyle(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle3: defineStyle(32, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle4: defineStyle(12, Roboto_Regular, 0.25, '#ABABAF', '#ABABAF'),
  dialogTextTitle5: defineStyle(14, Roboto_Medium, 0.25, '#5E5E62', '#ABABAF'),
  dialogTextTitle6: defineStyle(24, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle7: defineStyle(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  dialogTextTitle8: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#2C2F34'),
  dialogTextTitle9: defineStyle(14, Roboto_Regular, 0.25, '#5E5E62', '#5E5E62'),
  dialogTextTitle10: defineStyle(12, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  dialogTextTitle11: defineStyle(12, Roboto_Regular, 0.25, '#5E5E62', '#5E5E62'),
  dialogTextTitle12: defineStyle(16, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle13: defineStyle(18, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_600,
  }),
  dialogTextTitle14: defineStyle(12, Roboto_Regular, 0.25, '#AFAEB5', '#AFAEB5'),

  // Numbered texts
  textTitle: defineStyle(11, Roboto_Medium, 1, '#2C2F34', '#F2F0F4'),
  textTitle1: defineStyle(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle2: defineStyle(12, Roboto_Medium, 0.5, '#2C2F34', '#2C2F34'),
  textTitle3: defineStyle(12, Roboto_Regular, 0.5, '#5E5E62', '#ABABAF'),
  textTitle4: defineStyle(28, Roboto_Thin, 0.5, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_400,
  }),
  textTitle5: defineStyle(68, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle6: defineStyle(68, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle7: defineStyle(24, Roboto_Light, 0.5, '#FDFBFF', '#FDFBFF', {
    fontWeight: FontWeight.FontWeight_200,
  }),
  textTitle8: defineStyle(24, Roboto_Light, 0.5, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_200,
  }),
  textTitle9: defineStyle(14, Roboto_Light, 0.25, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_500,
  }),
  textTitle10: defineStyle(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle11: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  textTitle12: defineStyle(32, Roboto_Light, 0.5, '#F2F0F4', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_200,
  }),
  textTitle13: defineStyle(12, Roboto_Regular, 0.5, '#ABABAF', '#919094'),
  textTitle14: defineStyle(10, Roboto_Regular, 0.5, '#ABABAF', '#ABABAF'),
  textTitle15: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle16: defineStyle(12, Roboto_Regular, 0.5, '#5E5E62', '#5E5E62'),
  textTitle17: defineStyle(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  textTitle18: defineStyle(11, Roboto_Regular, 0.5, '#ABABAF', '#ABABAF'),
  textTitle19: defineStyle(10, Roboto_Medium, 1, '#FFFFFF', '#1B1B1D'),
  textTitle20: defineStyle(70, DotMatrix_57, 0.5, '#2C2F34', '#2C2F34'),
  textTitle21: defineStyle(14, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  textTitle22: defineStyle(12, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  textTitle23: defineStyle(18, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle24: defineStyle(12, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle25: defineStyle(9, Roboto_Regular, undefined, '#2C2F34', '#F2F0F4'),

  // Progress values
  progressTitle: defineStyle(14, Roboto_Medium, 0.25, '#FFFFFF', '#1B1B1D'),
  progressTitle1: defineStyle(50, DotMatrix_57, 1, '#2C2F34', '#2C2F34'),
  progressTitle2: defineStyle(48, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressSportTitle: defineStyle(110, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressSportTitle2: defineStyle(68, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressPercentageTitle: defineStyle(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),

  // Workout values
  sportValueTitle: defineStyle(24, DotMatrix_55, 0.5, '#2C2F34', '#2C2F34'),
  sportValueTitle1: defineStyle(20, DotMatrix_55, 0.5, '#F2F0F4', '#F2F0F4'),
  sportUnitTitle: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  sportTimerTitle: defineStyle(220, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  sportTypeTitle: defineStyle(14, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  sportDistanceTitle: defineStyle(42, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  sportSectionTitle: defineStyle(14, Roboto_Medium, 0.25, '#F2F0F4', '#1B1B1D'),
  sportDigitalTitle: defineStyle(32, Roboto_Thin, undefined, '#F2F0F4', '#1B1B1D'),
  sportSectionUnitTitle: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#1B1B1D'),

  // Tab navigation
  tabNavChooseTitle: defineStyle(12, Roboto_Medium, 0.25, '#1B1B1D', '#1B1B1D'),
  tabNavChooseTitle1: defineStyle(12, Roboto_Bold, 0.25, '#2C2F34', '#1B1B1D', {
    fontWeight: FontWeight.FontWeight_400,
  }),
  tabNavChooseTitle2: defineStyle(12, Roboto_Bold, 0.25, '#2C2F34', '#2C2F34', {
    fontWeight: FontWeight.FontWeight_500,
  }),
  tabNavCommonTitle: defineStyle(12, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  tabNavCommonTitle1: defineStyle(12, Roboto_Bold, 0.25, '#FFFFFF', '#FFFFFF', {
    fontWeight: FontWeight.FontWeight_400,
  }),

  // Pickers
  pickerTitle: defineStyle(36, DotMatrix_55, 0.25, '#FB471F', '#FB471F'),
  pickerCommonTitle: defineStyle(30, DotMatrix_55, 0.25, '#ABABAF', '#919094'),
  pickerUnitTitle: defineStyle(12, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),

  // Devices
  deviceNameText: defineStyle(22, DotMatrix_57, 0.5, '#2C2F34', '#FFFFFF'),
  addDeviceStateTitle: defineStyle(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  addDeviceTitle: defineStyle(32, DotMatrix_55, 0.5, '#303033', '#F2F0F4'),
  changeDeviceTitle: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  connectDeviceNameTitle: defineStyle(16, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  deviceConnectStateTitle: defineStyle(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  deviceDisConnectTitle: defineStyle(24, DotMatrix_57, 0.5, '#FB471F', '#FB471F'),

  // Account and profile
  userNameTitle: defineStyle(16, Roboto_Medium, 0.15, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_600,
  }),
  appTitle: defineStyle(28, DotMatrix_55, 0.4, '#2C2F34', '#F2F0F4'),
  forgotPadTitle: defineStyle(12, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  forgotPsdTipTitle: defineStyle(12, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  registerTitle: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  loginAgreeTitle: defineStyle(10, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),

  // Help, feedback and logs
  faqTitle: defineStyle(32, DotMatrix_57, 0.5, '#2C2F34', '#FFFFFF'),
  faqSelectedTitle: defineStyle(14, Roboto_Medium, 0.25, '#F2F0F4', '#1B1B1D'),
  faqUnSelectedTitle: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  logInputTitle: defineStyle(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  logSectionTitle: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  logFileTitle: defineStyle(12, Roboto_Regular, 0.25, '#919094', '#919094'),
  feedBackPageTitle1: defineStyle(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  feedBackPageTitle2: defineStyle(12, Roboto_Regular, 0.25, '#ABABAF', '#F2F0F4'),
  feedBackPageTitle3: defineStyle(22, DotMatrix_55, 0.5, '#2C2F34', '#F2F0F4'),

  // Versions
  aboutVersionTitle: defineStyle(14, Roboto_Regular, 0.25, '#000000E5', '#ABABAF'),
  otaVersionTitle: defineStyle(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  otaNewVersionTitle: defineStyle(16, Roboto_Light, 0.25, '#FB471F', '#DE421F', {
    fontWeight: FontWeight.FontWeight_400,
  }),
  otaOldVersionTitle: defineStyle(16, undefined, undefined, '#333333', '#ABABAF'),

  // Dates
  dateYearAndMonthTitle: defineStyle(16, Roboto_Medium, 0.25, '#303033', '#F2F0F4'),
  dateWeekTitle: defineStyle(9, Roboto_Regular, undefined, '#2C2F34', '#F2F0F4'),
  monthSelectTextStyleZh: defineStyle(36, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4', {
    fontWeight: undefined,
  }),

  // Others
  loadingTitle: defineStyle(14, Roboto_Regular, 0.5, '#2C2F34', '#D3D2D7'),
  describeTitle: defineStyle(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  describeSubTitle: defineStyle(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  guideAccessTitle: defineStyle(32, DotMatrix_57, 0.25, '#303033', '#F2F0F4'),
  inputTitle: defineStyle(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  appDescTitle: defineStyle(10, undefined, undefined, '#00000060', '#ABABAF'),
  guideAccessTipTitle: defineStyle(14, Roboto_Regular, 0.25, '#303033', '#F2F0F4'),
  basicDataTextTitle: defineStyle(12, DotMatrix_55, 0.5, '#2C2F34', '#F2F0F4'),
  todayTargetTextSelStyle: defineStyle(12, Roboto_Medium, 0.5, '#F2F0F4', '#1B1B1D'),
  todayTargetTextUnStyle: defineStyle(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
};
