/** The elements of the home tab that the user can tap. */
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
  /** The firmware notice. */
  OtaPuchClickType: 9,
  /** The button that closes the firmware notice. */
  OtaCloseClickType: 10,
} as const;

export type HomeClickType = (typeof HomeClickType)[keyof typeof HomeClickType];
