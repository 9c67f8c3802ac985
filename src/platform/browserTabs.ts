import { createUuid } from './createUuid';

/**
 * Identifies the browser tab that the app runs in. All tabs share the stored data. On phones, there is only one
 * instance of the app.
 */
export const currentBrowserTabId = createUuid();

export const isBrowserTabOpen = async (tabId: string): Promise<boolean> => tabId === currentBrowserTabId;

/** Runs the task, but never in two browser tabs at once. Tasks with the same name wait for each other. */
export const runInOneBrowserTab = <Result>(_name: string, task: () => Promise<Result>): Promise<Result> =>
  task();
