/** The goals of a day, and in the same fields what has been reached of them. */
export interface TodayTargetData {
  stepValue: number;
  /** Kilometres. */
  distanceValue: number;
  kcalValue: number;
  /** Minutes of moderate to high intensity. */
  exerDuration: number;
  standTime: number;
}

/** The reached share of each goal; 1 is the whole of it. A goal of 0 is reached at once. */
export interface GoalShares {
  heat: number;
  exercise: number;
  stand: number;
}
