import { randomUuid } from './randomUuid';

export const thisTab = randomUuid();

const nameOf = (tab: string) => `tab ${tab}`;

/** Browsers keep no locks for pages that came over http from elsewhere: there, each tab is on its own. */
const locks = globalThis.navigator.locks as LockManager | undefined;

// Held until the browser lets go of the tab, however that ends.
void locks?.request(nameOf(thisTab), () => new Promise(() => {}));

export async function isTabOpen(tab: string): Promise<boolean> {
  if (tab === thisTab || !locks) return tab === thisTab;
  const { held = [] } = await locks.query();
  return held.some(({ name }) => name === nameOf(tab));
}

export async function inOneTab<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  return locks ? await locks.request(name, work) : work();
}
