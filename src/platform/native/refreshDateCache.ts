import { ONE_DAY_MILLISECONDS } from '../dates/calendar';

let previousZone: string | undefined;

/**
 * Makes `Date` use the phone's new time zone. The JavaScript engine on phones caches the time zone's offsets for the
 * latest days that it has calculated, and doesn't always clear this cache when the time zone changes. So this function
 * calculates 100 other days, which replace the cached ones. Today is the last of them, so that the engine also notices
 * if the current offset has changed.
 */
export function refreshDateCache(zone: string): string {
  if (zone !== previousZone) {
    const now = Date.now();
    // The engine caches nearby days as one period, so the days are 100 days apart.
    for (let daysAgo = 9900; daysAgo >= 0; daysAgo -= 100) {
      new Date(now - daysAgo * ONE_DAY_MILLISECONDS).getHours();
    }
  }
  previousZone = zone;
  return zone;
}
