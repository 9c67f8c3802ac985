/** What a workout with the phone is to reach. */
export enum SetTargetType {
  noTarget = 0,
  distanceTarget = 1,
  timeTarget = 2,
  caloryTarget = 3,
}
