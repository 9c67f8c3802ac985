import { clockOf } from './clock';

/** As on an Android phone with its screen off: only the native side counts. */
const waiting: { ms: number; end: () => void }[] = [];
const clock = clockOf({ wait: (ms) => new Promise((end) => waiting.push({ ms, end })) });

async function pass(): Promise<void> {
  for (const { end } of waiting.splice(0)) end();
  await Promise.resolve();
}

it('runs on the native timer what is due, again and again, until it is cleared', async () => {
  const [once, cleared, ticks] = [jest.fn(), jest.fn(), jest.fn()];
  clock.setTimeout(once, 8000);
  clock.clearTimeout(clock.setTimeout(cleared, 400));
  const interval = clock.setInterval(ticks, 1000);
  expect(waiting.map(({ ms }) => ms)).toEqual([8000, 400, 1000]);
  await pass();
  await pass();
  clock.clearInterval(interval);
  await pass();
  expect([once, cleared, ticks].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 2]);
});

it('lets an interval end itself', async () => {
  const interval = clock.setInterval(() => clock.clearInterval(interval), 1000);
  await pass();
  await pass();
  expect(waiting).toEqual([]);
});
