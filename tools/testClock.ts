/**
 * Every test starts on a Thursday afternoon in the middle of a month. By then, the simulated user has slept and walked
 * that day, and run that month.
 */
const startTime = new Date(2026, 9, 15, 15).getTime();

/** How far the clock of the tests is ahead of the real one. */
export const clockOffsetMs = startTime - Date.now();

/**
 * Moves the clock of the current environment. This function must not use anything from outside, because pages receive
 * its source code as text.
 */
export function moveClock(offsetMs: number): void {
  const getTestTime = () => SystemDate.now() + offsetMs;
  const SystemDate = Date;
  globalThis.Date = new Proxy(SystemDate, {
    apply: () => new SystemDate(getTestTime()).toString(),
    construct: (_, dateParts, newTarget) =>
      Reflect.construct(SystemDate, dateParts.length > 0 ? dateParts : [getTestTime()], newTarget),
    get: (_, name) => (name === 'now' ? getTestTime : Reflect.get(SystemDate, name)),
  });
}
