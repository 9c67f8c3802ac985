let previousZone: string | undefined;
let nextUnusedYear = 1991;

/**
 * Has `Date` follow the phone to another time zone. The phones' engine keeps the offsets that it has once worked out,
 * and drops them all when it is asked for a day that is new to it.
 */
export function updateTimeZone(zone: string): string {
  if (previousZone !== undefined && zone !== previousZone) {
    new Date(nextUnusedYear, 3, 3).getHours();
    nextUnusedYear -= 1;
  }
  previousZone = zone;
  return zone;
}
