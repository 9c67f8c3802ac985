let previousZone: string | undefined;
let nextUnusedYear = 1991;

/**
 * Makes `Date` use the phone's new time zone. The JavaScript engine on phones caches the time zone's offset for each
 * day that it has calculated. It only clears this cache when it calculates a day for the first time, so this function
 * requests a day in a year that hasn't been used yet.
 */
export function refreshDateCache(zone: string): string {
  if (previousZone !== undefined && zone !== previousZone) {
    new Date(nextUnusedYear, 3, 3).getHours();
    nextUnusedYear -= 1;
  }
  previousZone = zone;
  return zone;
}
