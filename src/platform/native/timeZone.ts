let last: string | undefined;
let unaskedYear = 1991;

/**
 * Has `Date` follow the phone to another time zone. The phones' engine keeps the offsets that it has once worked out,
 * and drops them all when it is asked for a day that is new to it.
 */
export function followTimeZone(zone: string): string {
  if (last !== undefined && zone !== last) {
    new Date(unaskedYear, 3, 3).getHours();
    unaskedYear -= 1;
  }
  last = zone;
  return zone;
}
