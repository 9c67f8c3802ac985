import type { ScreenModel } from '../../platform/ScreenModel';

/** A waiting card that flashes by looks like a fault. */
const MIN_LOADING_MS = 500;

/** Shows the screen's waiting card as long as the work lasts. */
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
