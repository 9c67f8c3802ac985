import type { Page } from 'playwright-core';

/** React's internal data of a mounted component. */
interface Fiber {
  tag: number;
  flags: number;
  child: Fiber | null;
  sibling: Fiber | null;
  alternate: Fiber | null;
}

/**
 * Runs in the page before the app. It imitates React's developer tools, because React reports all renders to them. All
 * functions are methods, because `tsx` would add a helper to other functions, and the page doesn't have it.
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
      // If a component kept its children, nothing below it was rendered.
      if (fiber.alternate && fiber.alternate.child === fiber.child) return;
      for (let child = fiber.child; child; child = child.sibling) devTools.countRenders(child);
    },
  };
  Object.assign(globalThis, { __REACT_DEVTOOLS_GLOBAL_HOOK__: devTools });
}

type WindowWithDevTools = { __REACT_DEVTOOLS_GLOBAL_HOOK__: { renderCount: number } };

/** Reloads the app. Returns a function that returns the number of component renders since then. */
export async function startCountingRenders(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(installRenderCounter);
  await page.reload();
  return () =>
    page.evaluate(
      () => (globalThis as unknown as WindowWithDevTools).__REACT_DEVTOOLS_GLOBAL_HOOK__.renderCount,
    );
}
