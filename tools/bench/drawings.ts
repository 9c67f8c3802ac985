import type { Page } from 'playwright-core';

/** What React keeps of a component that is on show. */
interface Fiber {
  tag: number;
  flags: number;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
}

/**
 * Runs in the page before the app: React tells its developer tools of everything that it has drawn. All methods, since
 * `tsx` gives other functions their names by a helper that the page lacks.
 */
function watchDrawings(): void {
  const COMPONENTS = [0, 1, 11, 14, 15];
  const HAS_RUN = 1;
  const tools = {
    supportsFiber: true,
    renderers: new Map(),
    drawings: 0,
    inject(): number {
      return 1;
    },
    checkDCE(): void {},
    onCommitFiberUnmount(): void {},
    onCommitFiberRoot(_: number, { current }: { current: Fiber }): void {
      tools.count(current);
    },
    count(fiber: Fiber): void {
      if (COMPONENTS.includes(fiber.tag) && fiber.flags & HAS_RUN) tools.drawings++;
      // Below a component that has kept its children nothing was drawn.
      if (fiber.alternate && fiber.alternate.child === fiber.child) return;
      for (let child = fiber.child; child; child = child.sibling) tools.count(child);
    },
  };
  Object.assign(globalThis, { __REACT_DEVTOOLS_GLOBAL_HOOK__: tools });
}

type Watched = { __REACT_DEVTOOLS_GLOBAL_HOOK__: { drawings: number } };

/** Starts the app anew, and gives what tells how often a component has been drawn since. */
export async function countDrawings(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(watchDrawings);
  await page.reload();
  return () =>
    page.evaluate(() => (globalThis as unknown as Watched).__REACT_DEVTOOLS_GLOBAL_HOOK__.drawings);
}
