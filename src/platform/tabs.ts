import { createUuid } from './createUuid';

/** A phone runs the app once. In a browser several tabs may do so, which share all that is stored. */
export const currentTabId = createUuid();

export const isTabOpen = async (tabId: string): Promise<boolean> => tabId === currentTabId;

/** Does the work while no other tab does any by that name. */
export const runInOneTab = <Result>(_name: string, task: () => Promise<Result>): Promise<Result> => task();
