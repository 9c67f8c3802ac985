import { createUuid } from './createUuid';

export const currentTabId = createUuid();

const getLockName = (tabId: string) => `tab ${tabId}`;

/** Browsers keep no locks for pages that came over http from elsewhere: there, each tab is on its own. */
const locks = globalThis.navigator.locks as LockManager | undefined;

// Held until the browser lets go of the tab, however that ends.
void locks?.request(getLockName(currentTabId), () => new Promise(() => {}));

export async function isTabOpen(tabId: string): Promise<boolean> {
  if (tabId === currentTabId || !locks) return tabId === currentTabId;
  const { held: heldLocks = [] } = await locks.query();
  return heldLocks.some(({ name }) => name === getLockName(tabId));
}

export async function runInOneTab<Result>(name: string, task: () => Promise<Result>): Promise<Result> {
  return locks ? await locks.request(name, task) : task();
}
