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
function installRenderCounter(): void {
  const COMPONENT_TAGS = [0, 1, 11, 14, 15];
  const RENDERED_FLAG = 1;
  const devTools = {
    supportsFiber: true,
    renderers: new Map(),
    renderCount: 0,
    inject(): number {
      return 1;
    },
    checkDCE(): void {},
    onCommitFiberUnmount(): void {},
    onCommitFiberRoot(_: number, { current }: { current: Fiber }): void {
      devTools.countRenders(current);
    },
    countRenders(fiber: Fiber): void {
      if (COMPONENT_TAGS.includes(fiber.tag) && fiber.flags & RENDERED_FLAG) devTools.renderCount++;
      // Below a component that has kept its children nothing was drawn.
      if (fiber.alternate && fiber.alternate.child === fiber.child) return;
      for (let child = fiber.child; child; child = child.sibling) devTools.countRenders(child);
    },
  };
  Object.assign(globalThis, { __REACT_DEVTOOLS_GLOBAL_HOOK__: devTools });
}

type WindowWithDevTools = { __REACT_DEVTOOLS_GLOBAL_HOOK__: { renderCount: number } };

/** Starts the app anew, and gives what tells how often a component has been drawn since. */
export async function startCountingRenders(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(installRenderCounter);
  await page.reload();
  return () =>
    page.evaluate(
      () => (globalThis as unknown as WindowWithDevTools).__REACT_DEVTOOLS_GLOBAL_HOOK__.renderCount,
    );
}
