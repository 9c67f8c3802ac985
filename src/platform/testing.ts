import { runInThisContext } from 'node:vm';

export const homeZone = process.env.TZ ?? 'UTC';

/** Jest hands tests a copy of the environment; only the real one turns the clock's zone. */
export function liveIn(zone: string): void {
  runInThisContext(`process.env.TZ = '${zone}'`);
}
