import { runInThisContext } from 'node:vm';

export const homeZone = process.env.TZ ?? 'UTC';

/** Jest hands tests a copy of the environment; only the real one turns the clock's zone. */
export function liveIn(zone: string): void {
  runInThisContext(`process.env.TZ = '${zone}'`);
}

/** The same numbers for the same seed. */
export function randomFrom(seed: number) {
  let state = seed;
  const below = (limit: number) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) >>> 0;
    return Math.floor(((state >>> 8) / 2 ** 24) * limit);
  };
  return { below, pick: <Item>(items: readonly Item[]) => items[below(items.length)] as Item };
}
