/*
 * Tests the timers of the background clock, and the timeouts that use them, without the native
 * module. A fake `wait` adds each native timer to `mockPendingWaits`, and a timer ends only when a
 * test resolves its entry. `finishPendingWaits` resolves all entries and leaves the time as it is,
 * while `finishNextWait` resolves one and moves `mockTime` on. Both let the timers' callbacks run
 * before they return.
 */
import { backgroundClock as clock } from './clock';
import { withIdleTimeout } from './withIdleTimeout';
import { withTimeout } from './withTimeout';

/**
 * Jest moves `jest.mock` above the imports, and its factory may only use outer variables whose
 * names start with "mock". The factory itself must not read them, because it runs before they are
 * initialized. Only `wait` does, later.
 */
const mockPendingWaits: { ms: number; endTime: number; resolve: () => void }[] = [];
let mockTime = 0;
jest.mock('./clock', () => {
  const { createBackgroundClock } = jest.requireActual<typeof import('./clock')>('./clock');
  const wait = (ms: number) =>
    new Promise<void>((resolve) => mockPendingWaits.push({ ms, endTime: mockTime + ms, resolve }));
  return { backgroundClock: createBackgroundClock({ wait }) };
});

async function finishPendingWaits(): Promise<void> {
  // `splice(0)` empties the list first, so afterwards it contains only waits that the callbacks
  // have started, such as the next tick of an interval.
  for (const { resolve } of mockPendingWaits.splice(0)) resolve();
  await Promise.resolve();
}

/**
 * Finishes the native timer that ends first. The app notices this only after the delay. Returns whether another native
 * timer keeps the phone awake until then.
 */
async function finishNextWait(delayMs = 0): Promise<boolean> {
  mockPendingWaits.sort((first, second) => first.endTime - second.endTime);
  const nextWait = mockPendingWaits.shift();
  // The time never goes back. If a timer that ended at 1000 is noticed at 1900, one that ended at
  // 1500 is noticed at 1900 too.
  mockTime = Math.max(mockTime, (nextWait?.endTime ?? 0) + delayMs);
  // Checked before `resolve`, so that a timer started by the callback doesn't count.
  const isPhoneAwake = mockPendingWaits.some(({ endTime }) => endTime >= mockTime);
  nextWait?.resolve();
  await Promise.resolve();
  return isPhoneAwake;
}

beforeEach(() => {
  // Stops `setTimeout`, as Android does while the phone's screen is off. Only the native timers continue.
  jest.useFakeTimers();
  jest.spyOn(performance, 'now').mockImplementation(() => mockTime);
  // Tests can leave waits unfinished, and the next test must not finish them.
  mockPendingWaits.length = 0;
  mockTime = 0;
});

it('runs timeouts and intervals on the native timer until they are cleared', async () => {
  const [onTimeout, onClearedTimeout, onTick] = [jest.fn(), jest.fn(), jest.fn()];
  clock.setTimeout(onTimeout, 8000);
  clock.clearTimeout(clock.setTimeout(onClearedTimeout, 400));
  const interval = clock.setInterval(onTick, 1000);
  // The cleared timer is still in the list, because clearing only drops its action and doesn't end
  // the native wait.
  expect(mockPendingWaits.map(({ ms }) => ms)).toEqual([8000, 400, 1000]);
  await finishPendingWaits();
  await finishPendingWaits();
  clock.clearInterval(interval);
  await finishPendingWaits();
  expect([onTimeout, onClearedTimeout, onTick].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 2]);
});

// The clock starts the next wait before it calls the action. So clearing inside the action also
// stops that wait's tick, and the second call finds nothing to repeat.
it('an interval can clear itself', async () => {
  const interval = clock.setInterval(() => clock.clearInterval(interval), 1000);
  await finishPendingWaits();
  await finishPendingWaits();
  expect(mockPendingWaits).toEqual([]);
});

it.each([
  ['at once', [0]],
  ['late', [900]],
  ['sometimes late', [900, 0, 500]],
])(
  'keeps the phone awake until the timeout has expired if the app notices the timers %s',
  async (_, delaysMs) => {
    const onTimeout = jest.fn();
    withTimeout(15_000, new Promise(() => {})).catch(onTimeout);
    // The delays repeat in turn. Another native timer must still be running at every step,
    // including the one at which the timeout expires.
    for (let i = 0; onTimeout.mock.calls.length === 0; i++)
      expect(await finishNextWait(delaysMs[i % delaysMs.length])).toBe(true);
    expect(mockTime).toBeGreaterThanOrEqual(15_000);
    expect(mockTime).toBeLessThan(17_000);
  },
);

it('ends a timeout of 1 second after 1 second, even if the timer ends a fraction of a millisecond too early', async () => {
  const onTimeout = jest.fn();
  withTimeout(1000, new Promise(() => {})).catch(onTimeout);
  // The negative delay makes the clock read 999.3 when a timer for 1000 ms ends. The timeout must
  // not wait for a further timer.
  await finishNextWait(-0.7);
  expect(onTimeout).toHaveBeenCalled();
});

it('lets the phone sleep soon after a response', async () => {
  let respond = (_response: string) => {};
  const resultPromise = withTimeout(120_000, new Promise<string>((resolve) => (respond = resolve)));
  while (mockTime < 5000) await finishNextWait();
  respond('done');
  expect(await resultPromise).toBe('done');
  // Lets the remaining waits run out. If the timeout still started new ones, the time would pass
  // 7000.
  while (mockPendingWaits.length > 0) await finishNextWait();
  expect(mockTime).toBeLessThanOrEqual(7000);
});

it('aborts a transfer only after the idle time, and starts one native timer at a time', async () => {
  const getTime = jest.spyOn(performance, 'now').mockReturnValue(0);
  const setSeconds = (seconds: number) => getTime.mockReturnValue(seconds * 1000);
  const events: string[] = [];
  void withIdleTimeout(15_000, (signal, onActivity) => {
    signal.addEventListener('abort', () => events.push('aborted'));
    for (const seconds of [2, 4, 6]) {
      setSeconds(seconds);
      onActivity();
    }
    return new Promise(() => {});
  });
  // The last activity is at 6 s. At 15 s only 9 s have been idle, so 6 s remain, and the transfer
  // is aborted at 21 s.
  for (const seconds of [15, 21]) {
    events.push(...mockPendingWaits.map(({ ms }) => `waits ${ms} ms`));
    setSeconds(seconds);
    await finishPendingWaits();
  }
  expect(events).toEqual(['waits 15000 ms', 'waits 6000 ms', 'aborted']);
});
