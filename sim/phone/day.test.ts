/*
 * Plays through a day of recording with a simulated watch, on both systems and with each watch
 * model. Records travel from the watch to the phone's store and to the app as events, and the
 * tests compare these views as strings of the form "id data". One test breaks the connection
 * during the transfer, the other restarts the phone on the same storage.
 */
import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { bind, reconnect, startPhone, type TestPhone, TestStorage } from './testing';

const HOUR = 60 * 60 * 1000;
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
afterEach(() => {
  jest.useRealTimers();
});

/**
 * Record events have a purely numeric category and carry a JSON list, so each list entry becomes
 * one string. Other events, such as "endUpload", are filtered out.
 */
const deliveredTo = ({ events }: TestPhone) =>
  events
    .filter(({ name, payload }) => name === 'DeviceBaseEvent' && /^\d+$/.test(String(payload.category)))
    .flatMap(({ payload }) =>
      (JSON.parse(String(payload.value)) as string[]).map((data) => `${payload.category} ${data}`),
    );

const endings = ({ events }: TestPhone) =>
  events.filter(({ payload }) => payload.category === 'endUpload').length;

async function storedIn({ modules, simulation }: TestPhone): Promise<string[]> {
  const answer = await modules.RNIotAppManager.getExeciseDatas(false);
  const records = typeof answer === 'string' ? JSON.parse(answer) : answer;
  // Android writes the ability id in hexadecimal and iOS in decimal: "da" and "218" both become
  // 218, which makes the strings comparable with the events.
  const radix = simulation.kind === 'android' ? 16 : 10;
  return records.map(
    (record: { abilityId: string; startTime: string; datas: string }) =>
      `${Number.parseInt(record.abilityId, radix)} ${record.startTime}${record.datas}`,
  );
}

describe.each(['android', 'ios'] as const)('a day with a watch on %s', (kind) => {
  it.each(WATCH_MODELS)('brings every record of $name once, though the link breaks', async (model) => {
    const phone = startPhone(kind);
    const { RNIotDevicesManager } = phone.modules;
    await bind(phone, model);
    expect(phone.cloud.bindWatch).toHaveBeenCalledTimes(1);

    // `setSystemTime` moves the clock without running timers, so 23 hours pass at once.
    jest.setSystemTime(Date.now() + 8 * HOUR);
    jest.setSystemTime(Date.now() + 15 * HOUR);
    // Must be read before the upload, while the watch still holds all records as unsent.
    const recorded = phone.services.simulation
      .watchNamed(model.mac)
      ?.unsentRecords()
      .flat()
      .map(({ functionId, data }) => `${functionId} ${data}`);

    await RNIotDevicesManager.queryDataNotUpload('');
    // Long enough for some records to arrive, but too short for the transfer to end, as the next
    // expectations confirm.
    await jest.advanceTimersByTimeAsync(150);
    phone.simulation.links.lose(model.mac);
    const afterTheBreak = deliveredTo(phone).length;
    expect(afterTheBreak).toBeGreaterThan(0);
    expect(endings(phone)).toBe(0);
    await expect(RNIotDevicesManager.queryDataNotUpload('')).rejects.toMatchObject({ code: '10' });

    await reconnect(phone, model);
    await RNIotDevicesManager.queryDataNotUpload('');
    await jest.advanceTimersByTimeAsync(3000);
    expect(endings(phone)).toBe(1);

    const stored = await storedIn(phone);
    // Resuming after the break must not store a record twice.
    expect(new Set(stored).size).toBe(stored.length);
    expect(stored).toEqual(expect.arrayContaining(recorded ?? []));
    // Compares the events of both transfers with the store, so a repeated event would fail too.
    // Records with id 218 are stored but not delivered as events.
    expect(deliveredTo(phone).sort()).toEqual(stored.filter((text) => !text.startsWith('218 ')).sort());
  });
});

it('finds watch, phone and records as they were after a restart', async () => {
  const [model] = WATCH_MODELS as [WatchModel];
  const storage = new TestStorage();
  const before = startPhone('android', storage);
  await bind(before, model);
  await before.modules.RNIotDevicesManager.queryDataNotUpload('');
  // The transfer runs on timers, so they have to advance before the store is read.
  await jest.advanceTimersByTimeAsync(3000);
  const stored = await storedIn(before);

  const after = startPhone('android', storage);
  expect(await storedIn(after)).toEqual(stored);
  await reconnect(after, model);
  expect(await after.modules.RNIotDevicesManager.getAllConnectedDevice()).toBe(`["${model.mac}"]`);
});
