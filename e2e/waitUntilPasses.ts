import { setTimeout as wait } from 'node:timers/promises';

/** Timeout in milliseconds. Playwright waits for elements equally long. */
const TIMEOUT_MS = 30_000;

/** Repeats the check until it no longer fails. The watch, the cloud and the page need a moment to respond to a tap. */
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
