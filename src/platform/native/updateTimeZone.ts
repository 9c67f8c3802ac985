let previousZone: string | undefined;
let nextUnusedYear = 1991;

/**
 * Makes `Date` use the phone's new time zone. The JavaScript engine on phones caches the offsets of days it has
 * calculated. It only clears this cache when it calculates a day for the first time.
 */
export function updateTimeZone(zone: string): string {
  if (previousZone !== undefined && zone !== previousZone) {
    new Date(nextUnusedYear, 3, 3).getHours();
    nextUnusedYear -= 1;
  }
  previousZone = zone;
  return zone;
}
