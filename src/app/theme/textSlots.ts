/*
 * Defines the text styles of both themes in one table, so that a style's size, family and spacing
 * are written once and only its colour differs. Each entry goes through a helper that turns
 * positional arguments into a colourless shape with a light and a dark colour beside it. The
 * helper also derives the weight from the font family, unless the entry overrides it. The table is
 * built once, when the module loads, and the window width is read at that moment, so a later
 * change of the window doesn't alter the stored header width.
 */
import { width } from '../../platform/windowSize';
import type { ColorType } from './enumerations';
import { FontFamily, FontWeight } from './enumerations';

/**
 * The weight table and the slots use these constants while the module loads, so they must be
 * declared above both. A new family has to be added here before a slot can use its short name, and
 * it also needs an entry in the weight table if its slots should get a weight without asking for
 * one.
 */
const { DotMatrix_55, DotMatrix_57, Roboto_Bold, Roboto_Light, Roboto_Medium, Roboto_Regular, Roboto_Thin } =
  FontFamily;

/** A text style of the theme. It holds only the fields that it sets. */
export interface ThemeText {
  /**
   * The slots range from 9 for dateWeekTitle to 220 for sportTimerTitle, so a layout can't assume
   * one common line height.
   */
  fontSize: number;
  /**
   * Required in a finished style but absent from a slot's shape, because a slot doesn't know which
   * theme will be shown. It has to be filled with the slot's light or dark colour.
   */
  color: string;
  /**
   * Missing in otaOldVersionTitle and appDescTitle, which pass undefined. They get no weight
   * either, since the weight is looked up by family.
   */
  fontFamily?: FontFamily;
  /**
   * Normally follows from the family. An override can also be undefined, as in
   * monthSelectTextStyleZh: the key then exists without a value, and spreading that shape over
   * another style would erase the other style's weight rather than keep it.
   */
  fontWeight?: FontWeight;
  /**
   * Omitted when a slot passes undefined. Passing 0 has the same effect, because the helper tests
   * for truthiness. The values in use run from 0.15 to 1.
   */
  letterSpacing?: number;
  /**
   * Set by navHeaderTitle alone, like the alignment and the width below.
   */
  textTransform?: 'uppercase';
  textAlign?: 'center';
  /**
   * Share of the window's width that the centred header title may take: 0.6 of a window 390 wide
   * is 234.
   */
  width?: number;
}

/**
 * What a style has in common in both themes. Leaving out the colour lets the compiler reject a
 * colour among a slot's extra fields, where it would apply to light and dark alike.
 */
type Shape = Omit<ThemeText, 'color'>;

/** The cut of a dot-matrix family fixes its weight. */
const weights: Partial<Record<FontFamily, FontWeight>> = {
  [Roboto_Thin]: FontWeight.FontWeight_200,
  [Roboto_Light]: FontWeight.FontWeight_300,
  [Roboto_Regular]: FontWeight.FontWeight_400,
  [Roboto_Medium]: FontWeight.FontWeight_500,
  [Roboto_Bold]: FontWeight.FontWeight_600,
};

/**
 * Builds one slot. The light colour comes before the dark one, and as both have the same type, the
 * compiler can't notice when they are swapped. Fields in the last argument win over the derived
 * ones. For example, size 12 with Roboto_Medium and spacing 0.5 gives a shape with these three
 * values and FontWeight_500. Size 28 with Roboto_Thin would give FontWeight_200, but textTitle4
 * overrides it with FontWeight_400.
 */
function text(
  fontSize: number,
  fontFamily: FontFamily | undefined,
  letterSpacing: number | undefined,
  light: ColorType,
  dark: ColorType,
  more: Partial<Shape> = {},
) {
  // Undefined in two cases: the slot has no family, or its family has no entry in the weight
  // table, as with DotMatrix_55 and DotMatrix_57. Both lead to a shape without a weight.
  const fontWeight = fontFamily && weights[fontFamily];
  // Spreading undefined adds nothing, so a missing value leaves no key behind, and merging the
  // shape into another style can't blank out fields there. The extra fields must be spread last:
  // buttonStartSportTargetTitle uses Roboto_Regular, which yields FontWeight_400, and its override
  // replaces that with FontWeight_500. Spread earlier, the override would be lost.
  const shape: Shape = {
    fontSize,
    ...(fontFamily && { fontFamily }),
    ...(fontWeight && { fontWeight }),
    ...(letterSpacing && { letterSpacing }),
    ...more,
  };
  // The colours stay outside the shape, so one shape can serve both themes. Code that builds a
  // style has to pick one of them and add it as the color field.
  return { shape, light, dark };
}

/**
 * Every style that a text can take from the theme: size, family, letter spacing, light and dark colour. Where both
 * colours are dark, or both light, the text stands on a ground that keeps its colour.
 */
export const textSlots = {
  // Navigation header
  navHeaderTitle: text(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4', {
    textTransform: 'uppercase',
    textAlign: 'center',
    width: 0.6 * width,
  }),
  navHeaderRightTitle: text(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),

  // Lists
  flatListItemTitle: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  flatListDeviceSettingItemTitle: text(12, Roboto_Medium, 0.25, '#000000', '#F2F0F4'),
  flatListAlarmItemTitle: text(28, Roboto_Light, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSectionTitle: text(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSectionTitle1: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  flatListItemSubTitle: text(12, Roboto_Regular, 0.5, '#ABABAF', '#919094'),
  flatListItemSubSportDataTitle: text(32, Roboto_Thin, undefined, '#F2F0F4', '#F2F0F4'),
  flatListItemSubTargetTitle: text(32, Roboto_Thin, undefined, '#2C2F34', '#F2F0F4'),
  flatListItemSubUnitTitle: text(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemSubUnitTitle1: text(12, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  flatListItemSubContactTitle: text(12, Roboto_Regular, 0.5, '#5E5E62', '#5E5E62'),
  flatListItemRightTitle: text(12, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4'),
  flatListItemRightTitle1: text(12, Roboto_Regular, 0.5, '#767579', '#767579'),
  flatListEmptyTitle: text(22, DotMatrix_55, 0.5, '#5E5E62', '#919094'),

  // Buttons
  buttonTitle: text(14, Roboto_Medium, 0.25, '#FFFFFF', '#F2F0F4'),
  buttonTitle1: text(14, Roboto_Light, 0.25, '#F2F0F4', '#F2F0F4'),
  buttonExitTitle: text(14, Roboto_Light, 0.25, '#2C2F34', '#F2F0F4'),
  buttonLightDarkGrayTitle: text(14, Roboto_Regular, 0.25, '#ABABAF', '#F2F0F4'),
  buttonAddTitle: text(14, Roboto_Light, 0.25, '#FDFBFF', '#F2F0F4'),
  buttonStartSportTitle: text(28, DotMatrix_55, 1, '#F2F0F4', '#F2F0F4'),
  buttonStartSportTargetTitle: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_500,
  }),

  // Dialogs
  dialogCancelTextStyle: text(14, Roboto_Light, 0.25, '#5E5E62', '#ABABAF'),
  dialogConfirmTextStyle: text(14, Roboto_Light, 0.25, '#F2F0F4', '#F2F0F4'),
  dialogTargetTextTitle: text(20, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle: text(36, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle1: text(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle2: text(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle3: text(32, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle4: text(12, Roboto_Regular, 0.25, '#ABABAF', '#ABABAF'),
  dialogTextTitle5: text(14, Roboto_Medium, 0.25, '#5E5E62', '#ABABAF'),
  dialogTextTitle6: text(24, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  dialogTextTitle7: text(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  dialogTextTitle8: text(14, Roboto_Medium, 0.25, '#2C2F34', '#2C2F34'),
  dialogTextTitle9: text(14, Roboto_Regular, 0.25, '#5E5E62', '#5E5E62'),
  dialogTextTitle10: text(12, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  dialogTextTitle11: text(12, Roboto_Regular, 0.25, '#5E5E62', '#5E5E62'),
  dialogTextTitle12: text(16, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  dialogTextTitle13: text(18, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_600,
  }),
  dialogTextTitle14: text(12, Roboto_Regular, 0.25, '#AFAEB5', '#AFAEB5'),

  // Numbered texts
  textTitle: text(11, Roboto_Medium, 1, '#2C2F34', '#F2F0F4'),
  textTitle1: text(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle2: text(12, Roboto_Medium, 0.5, '#2C2F34', '#2C2F34'),
  textTitle3: text(12, Roboto_Regular, 0.5, '#5E5E62', '#ABABAF'),
  textTitle4: text(28, Roboto_Thin, 0.5, '#2C2F34', '#F2F0F4', { fontWeight: FontWeight.FontWeight_400 }),
  textTitle5: text(68, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle6: text(68, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle7: text(24, Roboto_Light, 0.5, '#FDFBFF', '#FDFBFF', { fontWeight: FontWeight.FontWeight_200 }),
  textTitle8: text(24, Roboto_Light, 0.5, '#2C2F34', '#F2F0F4', { fontWeight: FontWeight.FontWeight_200 }),
  textTitle9: text(14, Roboto_Light, 0.25, '#2C2F34', '#F2F0F4', { fontWeight: FontWeight.FontWeight_500 }),
  textTitle10: text(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle11: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  textTitle12: text(32, Roboto_Light, 0.5, '#F2F0F4', '#F2F0F4', { fontWeight: FontWeight.FontWeight_200 }),
  textTitle13: text(12, Roboto_Regular, 0.5, '#ABABAF', '#919094'),
  textTitle14: text(10, Roboto_Regular, 0.5, '#ABABAF', '#ABABAF'),
  textTitle15: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle16: text(12, Roboto_Regular, 0.5, '#5E5E62', '#5E5E62'),
  textTitle17: text(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),
  textTitle18: text(11, Roboto_Regular, 0.5, '#ABABAF', '#ABABAF'),
  textTitle19: text(10, Roboto_Medium, 1, '#FFFFFF', '#1B1B1D'),
  textTitle20: text(70, DotMatrix_57, 0.5, '#2C2F34', '#2C2F34'),
  textTitle21: text(14, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  textTitle22: text(12, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  textTitle23: text(18, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  textTitle24: text(12, DotMatrix_57, 0.5, '#2C2F34', '#F2F0F4'),
  textTitle25: text(9, Roboto_Regular, undefined, '#2C2F34', '#F2F0F4'),

  // Progress values
  progressTitle: text(14, Roboto_Medium, 0.25, '#FFFFFF', '#1B1B1D'),
  progressTitle1: text(50, DotMatrix_57, 1, '#2C2F34', '#2C2F34'),
  progressTitle2: text(48, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressSportTitle: text(110, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressSportTitle2: text(68, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  progressPercentageTitle: text(14, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),

  // Workout values
  sportValueTitle: text(24, DotMatrix_55, 0.5, '#2C2F34', '#2C2F34'),
  sportValueTitle1: text(20, DotMatrix_55, 0.5, '#F2F0F4', '#F2F0F4'),
  sportUnitTitle: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  sportTimerTitle: text(220, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  sportTypeTitle: text(14, Roboto_Medium, 0.5, '#F2F0F4', '#F2F0F4'),
  sportDistanceTitle: text(42, DotMatrix_57, 1, '#F2F0F4', '#F2F0F4'),
  sportSectionTitle: text(14, Roboto_Medium, 0.25, '#F2F0F4', '#1B1B1D'),
  sportDigitalTitle: text(32, Roboto_Thin, undefined, '#F2F0F4', '#1B1B1D'),
  sportSectionUnitTitle: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#1B1B1D'),

  // Tab navigation
  tabNavChooseTitle: text(12, Roboto_Medium, 0.25, '#1B1B1D', '#1B1B1D'),
  tabNavChooseTitle1: text(12, Roboto_Bold, 0.25, '#2C2F34', '#1B1B1D', {
    fontWeight: FontWeight.FontWeight_400,
  }),
  tabNavChooseTitle2: text(12, Roboto_Bold, 0.25, '#2C2F34', '#2C2F34', {
    fontWeight: FontWeight.FontWeight_500,
  }),
  tabNavCommonTitle: text(12, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  tabNavCommonTitle1: text(12, Roboto_Bold, 0.25, '#FFFFFF', '#FFFFFF', {
    fontWeight: FontWeight.FontWeight_400,
  }),

  // Pickers
  pickerTitle: text(36, DotMatrix_55, 0.25, '#FB471F', '#FB471F'),
  pickerCommonTitle: text(30, DotMatrix_55, 0.25, '#ABABAF', '#919094'),
  pickerUnitTitle: text(12, Roboto_Medium, 0.25, '#FB471F', '#FB471F'),

  // Devices
  deviceNameText: text(22, DotMatrix_57, 0.5, '#2C2F34', '#FFFFFF'),
  addDeviceStateTitle: text(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  addDeviceTitle: text(32, DotMatrix_55, 0.5, '#303033', '#F2F0F4'),
  changeDeviceTitle: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  connectDeviceNameTitle: text(16, Roboto_Medium, 0.25, '#F2F0F4', '#F2F0F4'),
  deviceConnectStateTitle: text(12, Roboto_Regular, 0.5, '#F2F0F4', '#F2F0F4'),
  deviceDisConnectTitle: text(24, DotMatrix_57, 0.5, '#FB471F', '#FB471F'),

  // Account and profile
  userNameTitle: text(16, Roboto_Medium, 0.15, '#2C2F34', '#F2F0F4', {
    fontWeight: FontWeight.FontWeight_600,
  }),
  appTitle: text(28, DotMatrix_55, 0.4, '#2C2F34', '#F2F0F4'),
  forgotPadTitle: text(12, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  forgotPsdTipTitle: text(12, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  registerTitle: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  loginAgreeTitle: text(10, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),

  // Help, feedback and logs
  faqTitle: text(32, DotMatrix_57, 0.5, '#2C2F34', '#FFFFFF'),
  faqSelectedTitle: text(14, Roboto_Medium, 0.25, '#F2F0F4', '#1B1B1D'),
  faqUnSelectedTitle: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  logInputTitle: text(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  logSectionTitle: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  logFileTitle: text(12, Roboto_Regular, 0.25, '#919094', '#919094'),
  feedBackPageTitle1: text(14, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  feedBackPageTitle2: text(12, Roboto_Regular, 0.25, '#ABABAF', '#F2F0F4'),
  feedBackPageTitle3: text(22, DotMatrix_55, 0.5, '#2C2F34', '#F2F0F4'),

  // Versions
  aboutVersionTitle: text(14, Roboto_Regular, 0.25, '#000000E5', '#ABABAF'),
  otaVersionTitle: text(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  otaNewVersionTitle: text(16, Roboto_Light, 0.25, '#FB471F', '#DE421F', {
    fontWeight: FontWeight.FontWeight_400,
  }),
  otaOldVersionTitle: text(16, undefined, undefined, '#333333', '#ABABAF'),

  // Dates
  dateYearAndMonthTitle: text(16, Roboto_Medium, 0.25, '#303033', '#F2F0F4'),
  dateWeekTitle: text(9, Roboto_Regular, undefined, '#2C2F34', '#F2F0F4'),
  monthSelectTextStyleZh: text(36, Roboto_Regular, 0.5, '#2C2F34', '#F2F0F4', { fontWeight: undefined }),

  // Others
  loadingTitle: text(14, Roboto_Regular, 0.5, '#2C2F34', '#D3D2D7'),
  describeTitle: text(16, Roboto_Medium, 0.25, '#2C2F34', '#F2F0F4'),
  describeSubTitle: text(14, Roboto_Regular, 0.25, '#5E5E62', '#ABABAF'),
  guideAccessTitle: text(32, DotMatrix_57, 0.25, '#303033', '#F2F0F4'),
  inputTitle: text(14, Roboto_Regular, 0.25, '#2C2F34', '#F2F0F4'),
  appDescTitle: text(10, undefined, undefined, '#00000060', '#ABABAF'),
  guideAccessTipTitle: text(14, Roboto_Regular, 0.25, '#303033', '#F2F0F4'),
  basicDataTextTitle: text(12, DotMatrix_55, 0.5, '#2C2F34', '#F2F0F4'),
  todayTargetTextSelStyle: text(12, Roboto_Medium, 0.5, '#F2F0F4', '#1B1B1D'),
  todayTargetTextUnStyle: text(12, Roboto_Medium, 0.5, '#2C2F34', '#F2F0F4'),
};
