import { TestStorage } from './testing';
import { TimeTravel } from './timeTravel';

const HOUR = 60 * 60 * 1000;
const MachineDate = Date;

afterEach(() => {
  globalThis.Date = MachineDate;
});

it('puts the date forward for everybody, and the cloud with it', async () => {
  const tellCloud = jest.fn(async (_now: number) => undefined);
  const start = Date.now();
  const earlier = new Date(start);
  await new TimeTravel(new TestStorage(), tellCloud).pass(8 * HOUR);

  for (const now of [
    Date.now(),
    Date.parse(new Date().toISOString()),
    Date.parse(Date()),
    tellCloud.mock.lastCall?.[0] ?? 0,
  ]) {
    expect(Math.abs(now - start - 8 * HOUR)).toBeLessThan(2000);
  }
  expect(new Date(2026, 0, 31).getDate()).toBe(31);
  expect(earlier).toBeInstanceOf(Date);
  expect(new Date()).toBeInstanceOf(MachineDate);
});

it('goes on from there when the app starts again', async () => {
  const storage = new TestStorage();
  await new TimeTravel(storage, async () => undefined).pass(HOUR);
  const reached = Date.now();
  globalThis.Date = MachineDate;
  await new TimeTravel(storage, () => Promise.reject(new Error('There is no cloud.'))).resume();
  expect(Math.abs(Date.now() - reached)).toBeLessThan(2000);
});
