// Jest needs a long time to find a global object such as `Math`. The tests calculate millions of random numbers.
const { imul } = Math;

/**
 * Returns a number from 0 up to 1 that looks random, but is always the same for the same keys. So a day can be
 * calculated in any order and in any number of parts, with the same result.
 */
export function getSeededRandom(...keys: readonly (string | number)[]): number {
  let hash = 0x811c9dc5;
  for (const char of keys.join('|')) {
    hash = imul(hash ^ char.charCodeAt(0), 0x01000193);
  }
  hash = imul(hash ^ (hash >>> 16), 0x85ebca6b);
  hash = imul(hash ^ (hash >>> 13), 0xc2b2ae35);
  return ((hash ^ (hash >>> 16)) >>> 0) / 2 ** 32;
}

export function getSeededRandomBetween(
  min: number,
  max: number,
  ...keys: readonly (string | number)[]
): number {
  return min + (max - min) * getSeededRandom(...keys);
}

/**
 * Converts a timestamp into a key that depends only on the local date and time. With it, the random values are the same
 * in all time zones.
 */
export const getLocalTimeKey = (timestamp: number): number =>
  timestamp - new Date(timestamp).getTimezoneOffset() * 60_000;
