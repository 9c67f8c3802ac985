import { createUuid } from './createUuid';

export const currentBrowserTabId = createUuid();

const getLockName = (tabId: string) => `tab ${tabId}`;

/** Undefined on pages loaded over HTTP from another computer. The tabs can't detect each other then. */
const locks = globalThis.navigator.locks as LockManager | undefined;

// Hold a lock as long as this tab exists. Other tabs can tell from it that the tab is open.
void locks?.request(getLockName(currentBrowserTabId), () => new Promise(() => {}));

export async function isBrowserTabOpen(tabId: string): Promise<boolean> {
  if (tabId === currentBrowserTabId || !locks) return tabId === currentBrowserTabId;
  const { held: heldLocks = [] } = await locks.query();
  return heldLocks.some(({ name }) => name === getLockName(tabId));
}

export async function runInOneBrowserTab<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  return locks ? await locks.request(name, task) : task();
}
