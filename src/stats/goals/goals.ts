/** The daily goals. The same fields are used for the values reached so far. */
export interface TodayTargetData {
  stepValue: number;
  /** Distance in kilometres. */
  distanceValue: number;
  /** Calories in kcal. */
  kcalValue: number;
  /** Minutes of exercise with moderate or high intensity. */
  exerDuration: number;
  /** How often the user stands up. */
  standTime: number;
}

/**
 * The reached share of each goal, where 1 means that the goal is reached. If the goal is 0, any activity reaches it.
 */
export interface GoalProgress {
  /** Share of the calorie goal. */
  heat: number;
  /** Share of the goal for exercise time. */
  exercise: number;
  /** Share of the goal for standing up. */
  stand: number;
}
