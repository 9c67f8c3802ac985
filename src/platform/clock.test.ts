import { createBackgroundClock } from './clock';

/** Only native timers run, as on an Android phone with its screen off. */
const pendingWaits: { ms: number; resolve: () => void }[] = [];
const clock = createBackgroundClock({
  wait: (ms) => new Promise((resolve) => pendingWaits.push({ ms, resolve })),
});

async function finishPendingWaits(): Promise<void> {
  for (const { resolve } of pendingWaits.splice(0)) resolve();
  await Promise.resolve();
}

it('runs timeouts and intervals on the native timer until they are cleared', async () => {
  const [onTimeout, onClearedTimeout, onTick] = [jest.fn(), jest.fn(), jest.fn()];
  clock.setTimeout(onTimeout, 8000);
  clock.clearTimeout(clock.setTimeout(onClearedTimeout, 400));
  const interval = clock.setInterval(onTick, 1000);
  expect(pendingWaits.map(({ ms }) => ms)).toEqual([8000, 400, 1000]);
  await finishPendingWaits();
  await finishPendingWaits();
  clock.clearInterval(interval);
  await finishPendingWaits();
  expect([onTimeout, onClearedTimeout, onTick].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 2]);
});

it('an interval can clear itself', async () => {
  const interval = clock.setInterval(() => clock.clearInterval(interval), 1000);
  await finishPendingWaits();
  await finishPendingWaits();
  expect(pendingWaits).toEqual([]);
});
