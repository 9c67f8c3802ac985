/** Every journey begins on a Thursday afternoon: the wearer of the watch has slept and walked by then, and run this month. */
const startTime = new Date(2026, 9, 15, 15).getTime();

/** How far the journey's clock is ahead of the machine's. */
export const clockOffsetMs = startTime - Date.now();

/** Sets `Date` ahead, in whatever runs this: it must stand by itself, since pages get it as text. */
export function moveClock(offsetMs: number): void {
  const getTime = () => SystemDate.now() + offsetMs;
  const SystemDate = Date;
  globalThis.Date = new Proxy(SystemDate, {
    apply: () => new SystemDate(getTime()).toString(),
    construct: (_, dateParts, newTarget) =>
      Reflect.construct(SystemDate, dateParts.length > 0 ? dateParts : [getTime()], newTarget),
    get: (_, name) => (name === 'now' ? getTime : Reflect.get(SystemDate, name)),
  });
}
