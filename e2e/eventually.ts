import { setTimeout as wait } from 'node:timers/promises';

/** As long as the browser itself waits for what is to show. */
const PATIENCE_MS = 30_000;

/** Checks anew until nothing is wrong any more: watch, cloud and page follow a tap in their own time. */
export async function eventually(check: () => void | Promise<void>): Promise<void> {
  const end = performance.now() + PATIENCE_MS;
  for (;;) {
    try {
      return await check();
    } catch (error) {
      if (performance.now() > end) throw error;
    }
    await wait(100);
  }
}
