/** The types of targets that the user can set for a workout. */
export enum SetTargetType {
  noTarget = 0,
  distanceTarget = 1,
  timeTarget = 2,
  caloryTarget = 3,
}
