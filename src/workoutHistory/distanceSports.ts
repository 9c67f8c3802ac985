/*
 * Groups sport keys into two lists that have no sport in common, then joins both into the list
 * that decides whether a workout row shows a distance.
 */
import { SportTypeKey } from '../device/sportTypes';

const { outdoor_walking, outdoor_running, indoor_running, indoor_walking } = SportTypeKey;
const { hiking, trail_running, mountaineering, outdoor_cycling } = SportTypeKey;

export const PACE_SPORTS: readonly string[] = [
  outdoor_walking,
  outdoor_running,
  indoor_running,
  indoor_walking,
  hiking,
  trail_running,
];
export const SPEED_SPORTS: readonly string[] = [outdoor_cycling, mountaineering];
/** Sports with a distance. */
export const DISTANCE_SPORTS: readonly string[] = [...PACE_SPORTS, ...SPEED_SPORTS];
