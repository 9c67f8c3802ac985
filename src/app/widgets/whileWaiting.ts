import type { ScreenModel } from '../../platform/ScreenModel';

/** A waiting card that flashes by looks like a fault. */
const SHORTEST_WAIT = 500;

/** Shows the screen's waiting card as long as the work lasts. */
export async function whileWaiting<Result>(
  screen: ScreenModel<{ loading: boolean }>,
  work: () => Promise<Result>,
): Promise<Result> {
  screen.setState({ loading: true });
  const rested = new Promise<void>((done) => screen.runAfter(SHORTEST_WAIT, done));
  try {
    const result = await work();
    await rested;
    return result;
  } finally {
    screen.setState({ loading: false });
  }
}
