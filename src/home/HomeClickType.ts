/** What can be tapped on the home tab. */
export const HomeClickType = {
  SportClickType: 0,
  OxygenClickType: 1,
  StressClickType: 2,
  HeartRateClickType: 3,
  SleepClickType: 4,
  CycleClickType: 5,
  VitalityScoreClickType: 6,
  TrainLoadClickType: 7,
  TodayTargetClickType: 8,
  OtaPuchClickType: 9,
  OtaCloseClickType: 10,
} as const;

export type HomeClickType = (typeof HomeClickType)[keyof typeof HomeClickType];
