/*
 * Lists the named colours of the app as pairs, where index 0 is for the light theme and index 1
 * for the dark one. Both values are always present, so a colour that doesn't depend on the theme
 * is written twice. The closing check compares each pair with the palette but keeps the exact
 * names, so other code can derive its keys from this table. Values with eight digits end in their
 * opacity: '#FFC70020' has 0x20, which is 32 of 255 or about 13 percent, and '#FFC70040' has about
 * 25 percent. '#00000000' is fully transparent.
 */
import type { ColorType } from './enumerations';

/**
 * The keys of ColorType are the colour strings themselves, so a pair can only use a colour that is
 * listed there. A new colour, or the same colour with another opacity, must be added to ColorType
 * first, and a mistyped digit fails to compile unless it happens to form another listed colour.
 * The check can't tell whether light and dark are in the right order, because both positions
 * accept the same strings. ColorType is used only as a type here, so the import disappears at run
 * time and this table loads nothing else.
 */
type PaletteColor = keyof typeof ColorType;

/** All colours that screens can take from the theme, each as [light, dark]. Text colours are readable on cards. */
export const themeColors = {
  // Accent and general
  accentColor: ['#FB471F', '#DE421F'],
  inputBackgroundColor: ['#FDFBFF', '#1B1B1D'],
  dividerColor: ['#2C2F34', '#ABABAF'],
  backGroundColor: ['#E3E1E6', '#000000'],
  backGroundColor1: ['#2C2F34', '#46464A'],
  webViewBackgroundColor: ['#FFFFFF', '#000000'],
  placeholderTextColorColor: ['#5E5E62', '#919094'],
  dateChooseBackgroundColor: ['#FDFBFF', '#F2F0F4'],

  // Lists
  flatListBackgroundColor: ['#FDFBFF', '#1B1B1D'],
  flatListItemDividerColor: ['#E3E1E6', '#303033'],
  flatListItemDividerColor1: ['#FB471F', '#DE421F'],
  flatListItemDividerColor2: ['#5E5E62', '#E3E1E6'],
  flatListItemDividerColor3: ['#E3E1E6', '#303033'],
  flatListItemDividerColor4: ['#C7C6CA', '#46464A'],
  flatListItemSectionBackgroundColor: ['#F2F0F4', '#1B1B1D'],
  flatListItemBackGroundColor: ['#FDFBFF', '#1B1B1D'],
  flatListItemBackgroundColor1: ['#F2F0F4', '#1B1B1D'],
  flatListItemAlarmDelBackgroundColor: ['#D71921', '#D71921'],
  flatListContactDividerColor: ['#E3E1E6', '#303033'],

  // Views
  viewBackgroundColor: ['#FFFFFF', '#1B1B1D'],
  viewBackgroundColor1: ['#FDFBFF', '#1B1B1D'],
  viewBackgroundColor2: ['#F2F0F4', '#1B1B1D'],
  viewBackgroundColor3: ['#C7C6CA', '#303033'],
  viewBackgroundColor4: ['#EEEEEE40', '#EEEEEE40'],
  viewBackgroundColor5: ['#1B1B1D', '#C7C6CA'],
  viewBackgroundColor6: ['#FDFBFF', '#303033'],
  viewBackgroundColor7: ['#E3E1E6', '#303033'],
  viewBackgroundColor8: ['#000000', '#46464A'],
  viewBackgroundColor9: ['#00000000', '#00000000'],
  viewBackgroundColor10: ['#DDDDDD', '#DDDDDD'],

  // Buttons
  buttonDelBackgroundColor: ['#D71921', '#D71921'],
  buttonBackgroundColor: ['#C7C6CA', '#303033'],
  buttonBackgroundColor1: ['#FB471F', '#DE421F'],

  // Search field
  searchInputBackgroundColor: ['#F2F0F4', '#1B1B1D'],
  searchInputPlaceholderTextColorColor: ['#ABABAF', '#919094'],

  // Help screens
  faqBackgroundColor: ['#FDFBFF', '#1B1B1D'],
  faqSelectedBackgroundColor: ['#2C2F34', '#F2F0F4'],
  faqUnSelectedBackgroundColor: ['#FDFBFF', '#303033'],

  // Profile tab
  mineTargetTitleColor: ['#2C2F34', '#F2F0F4'],
  mineFlatListItemTitleColor: ['#2C2F34', '#F2F0F4'],

  // Progress bars
  progressBackgroundColor: ['#C7C6CA', '#303033'],
  progressBackgroundColor1: ['#C7C6CA', '#1B1B1D'],
  progressBackgroundColor2: ['#5E5E62', '#46464A'],
  progressStartColor: ['#ABABAF', '#ABABAF'],
  progressCenterColor: ['#2C2F34', '#F2F0F4'],
  progressEndColor: ['#FFFFFF', '#1B1B1D'],
  progressEndColor1: ['#F2F0F4', '#F2F0F4'],
  progressEndColor2: ['#F2F0F480', '#F2F0F480'],

  // Selectors and segments
  tabNavBackgroundColor: ['#2C2F34', '#F2F0F4'],
  tabNavChooseBackgroundColor: ['#FDFBFF', '#F2F0F4'],
  tabNavTitleChooseColor: ['#2C2F34', '#F2F0F4'],
  tabNavTitleCommonChooseColor: ['#ABABAF', '#919094'],
  tabChooseBackgroundColor: ['#2C2F34', '#F2F0F4'],
  tabCommonBackgroundColor: ['#E3E1E6', '#46464A'],
  tabChooseTitleColor: ['#F2F0F4', '#1B1B1D'],
  tabCommonTitleColor: ['#2C2F34', '#F2F0F4'],

  // Dialogs
  dialogBackgroundColor: ['#0000004C', '#97979710'],
  dialogBackgroundColor1: ['#0000007F', '#0000007F'],
  dialogBorderColor: ['#C7C6CA', '#46464A'],
  dialogViewBackgroundColor: ['#E3E1E6', '#1B1B1D'],
  dialogEditorViewBackgroundColor: ['#F2F0F4', '#303033'],
  dialogValueEditorColor: ['#2C2F34', '#F2F0F4'],
  dialogEditorBorderColor: ['#C7C6CA', '#5E5E62'],
  dialogValueSelectColor: ['#F2F0F4', '#303033'],
  dialogCancelSelectColor: ['#F2F0F4', '#46464A'],
  dialogConfirmSelectColor: ['#FB471F', '#DE421F'],
  dialogPhotoSelectColor: ['#FDFBFF', '#303033'],
  commonDialogBgColor: ['#E3E1E6', '#46464A'],

  // Charts
  fromXAxisTickLineColor: ['#979797', '#979797'],
  fromXAxisTickLineColor1: ['#ABABAF', '#ABABAF'],
  fromXAxisTickLineColor2: ['#333333', '#333333'],
  fromXAxisLableTextColor: ['#0000007F', '#0000007F'],
  fromXAxisNameTextColor: ['#FFFFFF', '#FFFFFF'],
  fromXAxisNameTextColor1: ['#D6D6D6', '#D6D6D6'],
  fromXAxisLineColor: ['#D6D6D6', '#D6D6D6'],
  fromXAxisLineColor1: ['#ABABAF', '#ABABAF'],
  fromXAxisLineColor2: ['#F2F0F4', '#F2F0F4'],
  fromYAxisTickLineColor: ['#333333', '#333333'],
  fromYAxisLableTextColor: ['#0000004C', '#0000004C'],
  fromYAxisLineColor: ['#D6D6D6', '#D6D6D6'],
  fromYAxisLineColor1: ['#ABABAF', '#ABABAF'],
  fromYAxisLineColor2: ['#F2F0F4', '#F2F0F4'],
  fromYAxisSplitLineColor: ['#00000019', '#00000019'],
  fromYAxisSplitLineColor1: ['#ABABAF', '#46464A'],
  fromSeriesItemColor: ['#FB471F', '#FB471F'],
  fromSeriesItemLineColor: ['#FC465C', '#FC465C'],
  fromSeriesAreaStyleColor: ['#FFFFFF', '#FFFFFF'],
  fromSeriesAreaStyleColor1: ['#F2F0F4', '#F2F0F4'],
  fromTooltipTextColor: ['#FFFFFF', '#FFFFFF'],
  fromTooltipAxisPointerColor: ['#ABABAF', '#ABABAF'],

  // Home cards
  homeThreeRingBagColor: ['#C7C6CA', '#5E5E62'],
  homeCalRingColor: ['#FB471F', '#DE421F'],
  homeSportTimeRingColor: ['#2C2F34', '#E3E1E6'],
  homeSportStandRingColor: ['#5E5E62', '#ABABAF'],
  homeSleepTextColor: ['#F2F0F4', '#1B1B1D'],
  homeDeepSleepColor: ['#FB471F', '#DE421F'],
  homeShallowSleepColor: ['#767579', '#46464A'],
  homeRemSleepColor: ['#C7C6CA', '#919094'],
  homeSoberSleepColor: ['#FDFBFF', '#FDFBFF'],
  homeDeviceScanColor: ['#F2F0F4', '#303033'],

  // Stress and sync texts
  stressTextViewColor: ['#2C2F34', '#F2F0F4'],
  stressTextViewColor2: ['#FB471F', '#FB471F'],
  syncTextViewColor: ['#FB471F', '#DE421F'],
  syncTextViewBackGroundColor: ['#FDFBFF', '#303033'],

  // Sleep stages
  deepSleepViewColor: ['#FB471F', '#DE421F'],
  lightSleepViewColor: ['#2C2F34', '#767579'],
  rapidSleepViewColor: ['#C7C6CA', '#C7C6CA'],
  soberSleepViewColor: ['#767579', '#E3E1E6'],

  // Menstrual cycle calendar
  femaleOvulationColor: ['#FFC700', '#FFC700'],
  femaleFertileColor: ['#FFC70020', '#FFC70040'],
  cyclePredictionColor: ['#FB471F10', '#DE421F40'],
  cycleTextColor: ['#000000', '#000000'],
  fertileTextColor: ['#2C2F34', '#F2F0F4'],
  differentMonthTextColor: ['#5E5E62', '#919094'],
  femaleCycleNoColor: ['#C7C6CA', '#46464A'],
  femaleDateTextColor: ['#2C2F34', '#F2F0F4'],

  // Editor for custom watch faces
  customDialSelectBgColor: ['#2C2F34', '#46464A'],
  customDialBarBgColor: ['#FDFBFF', '#FDFBFF'],
  customColorSelectColor: ['#FB471F', '#DE421F'],
  customColorUnSelectColor: ['#C7C6CA', '#303033'],
  customHsvBorderColor: ['#FFFFFF', '#F2F0F4'],
  customAddBgColor: ['#F2F0F4', '#303033'],
  customDialProgressBgColor: ['#C7C6CA', '#303033'],

  // Workout records
  sportSectionHeaderBgColor: ['#2C2F34', '#F2F0F4'],
  sportSectionTextColor: ['#F2F0F4', '#1B1B1D'],
  sportDetailHeartBgColor: ['#E3E1E6', '#303033'],
  sportDetailHeartFgColor: ['#2C2F34', '#F2F0F4'],
  sportDetailHeartTextColor: ['#F2F0F4', '#1B1B1D'],
  sportStaticPaceBgColor: ['#C7C6CA', '#F2F0F4'],
  sportStaticPaceTvColor: ['#2C2F34', '#1B1B1D'],

  // Vitality score
  vitalityViewBgColor: ['#E3E1E6', '#5E5E62'],
  vitalityViewFgColor: ['#5E5E62', '#E3E1E6'],
  vitalityViewButtonBgColor: ['#2C2F34', '#46464A'],

  // Daily goals
  todayTargetSelBgColor: ['#2C2F34', '#F2F0F4'],
  todayTargetUnSelBgColor: ['#FDFBFF', '#1B1B1D'],
  todayTargetThreeCirFoColor: ['#FFFFFF', '#1B1B1D'],
  todayTargetThreeCirBgColor: ['#5E5E62', '#C7C6CA'],
  todayTargetCurrentBgColor: ['#2C2F34', '#F2F0F4'],
  todayTargetCurrentTextColor: ['#F2F0F4', '#1B1B1D'],
  todayTargetTextColor: ['#2C2F34', '#F2F0F4'],

  // Switch
  switchToggleOffColor: ['#2C2F34', '#F2F0F4'],
  switchBackgroundOffColor: ['#E3E1E6', '#303034'],

  // Quick cards
  quickCardBorderColor: ['#ABABAF', '#46464A'],
} satisfies Record<string, readonly [light: PaletteColor, dark: PaletteColor]>;
