import type { ScreenModel } from '../../platform/ScreenModel';

/** Minimum time to show the loading overlay, because a short flash would look like an error. */
const MIN_LOADING_MS = 500;

/** Shows the screen's loading overlay while the task is running. */
export async function runWithLoading<Result>(
  screen: ScreenModel<{ loading: boolean }>,
  task: () => Promise<Result>,
): Promise<Result> {
  screen.setState({ loading: true });
  const minimumDelay = new Promise<void>((resolve) => screen.runAfter(MIN_LOADING_MS, resolve));
  try {
    const result = await task();
    await minimumDelay;
    return result;
  } finally {
    screen.setState({ loading: false });
  }
}
