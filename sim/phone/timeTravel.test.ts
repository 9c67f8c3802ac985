/*
 * Checks that `TimeTravel` shifts the global `Date`, and that a new instance restores the shift
 * from storage. The shift lives in module state that the tests share, so it has to be undone after
 * each test.
 */
import { TestStorage } from './testing';
import { TimeTravel } from './timeTravel';

const HOUR_MS = 60 * 60 * 1000;
const RealDate = Date;

/** Moves the time back. Otherwise, the next test would start with this time. */
afterEach(async () => {
  // While `Date` is replaced, this difference is the current shift. Advancing by its negative
  // brings the shift back to about zero.
  const timeAhead = Date.now() - RealDate.now();
  await new TimeTravel(new TestStorage(), async () => undefined).advance(-timeAhead);
  globalThis.Date = RealDate;
});

it('moves the date forward for the app and the cloud', async () => {
  const sendTimeToCloud = jest.fn(async (_now: number) => undefined);
  const startTime = Date.now();
  const earlierDate = new Date(startTime);
  await new TimeTravel(new TestStorage(), sendTimeToCloud).advance(8 * HOUR_MS);

  for (const now of [
    Date.now(),
    Date.parse(new Date().toISOString()),
    Date.parse(Date()),
    sendTimeToCloud.mock.lastCall?.[0] ?? 0,
  ]) {
    expect(Math.abs(now - startTime - 8 * HOUR_MS)).toBeLessThan(2000);
  }
  // Explicit arguments must not be shifted.
  expect(new Date(2026, 0, 31).getDate()).toBe(31);
  expect(earlierDate).toBeInstanceOf(Date);
  expect(new Date()).toBeInstanceOf(RealDate);
});

it('restores the date when the app starts again', async () => {
  const storage = new TestStorage();
  await new TimeTravel(storage, async () => undefined).advance(HOUR_MS);
  const reachedTime = Date.now();
  // Takes the replaced `Date` away, so that `restore` has to install it again, even though its
  // call to the cloud fails.
  globalThis.Date = RealDate;
  await new TimeTravel(storage, () => Promise.reject(new Error('There is no cloud.'))).restore();
  expect(Math.abs(Date.now() - reachedTime)).toBeLessThan(2000);
});
