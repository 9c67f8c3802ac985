import { setTimeout as wait } from 'node:timers/promises';

/** As long as the browser itself waits for what is to show. */
const TIMEOUT_MS = 30_000;

/** Checks anew until nothing is wrong any more: watch, cloud and page follow a tap in their own time. */
export async function waitUntilPasses(check: () => void | Promise<void>): Promise<void> {
  const deadline = performance.now() + TIMEOUT_MS;
  for (;;) {
    try {
      return await check();
    } catch (error) {
      if (performance.now() > deadline) throw error;
    }
    await wait(100);
  }
}
