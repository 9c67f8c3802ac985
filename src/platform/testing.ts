import { runInThisContext } from 'node:vm';
import { AppState } from 'react-native';

export const defaultTimeZone = process.env.TZ ?? 'UTC';

/** Changes the time zone of `Date`. This needs the real `process.env`, because Jest gives tests only a copy. */
export function setTimeZone(zone: string): void {
  runInThisContext(`process.env.TZ = '${zone}'`);
}

/** Moves the app to the background or back. An iPhone reports "inactive" while it shows a permission prompt. */
export function setAppState(state: 'active' | 'inactive' | 'background'): void {
  jest.spyOn(AppState, 'currentState', 'get').mockReturnValue(state);
  document.dispatchEvent(new Event('visibilitychange'));
}

/** Creates a random number generator that always returns the same numbers for the same seed. */
export function createRandomGenerator(seed: number) {
  let currentState = seed;
  const nextInt = (limit: number) => {
    currentState = (Math.imul(currentState, 1_103_515_245) + 12_345) >>> 0;
    return Math.floor(((currentState >>> 8) / 2 ** 24) * limit);
  };
  return { nextInt, pick: <Item>(items: readonly Item[]) => items[nextInt(items.length)] as Item };
}
