/*
 * Checks that records get from the watch into the phone's storage without gaps or duplicates,
 * through a lost connection and through a restart. The helpers bring events, stored records and
 * the watch's own records into the same text form, "function ID, space, data", so that the tests
 * can compare them directly. Time is faked, so a transfer goes on only while a test advances the
 * timers.
 */
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { bindWatch, createTestPhone, reconnectWatch, type TestPhone, TestStorage } from './testing';

const HOUR_MS = 60 * 60 * 1000;
beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});

/**
 * Categories made of digits carry records, others such as `endUpload` are signals. Category "7"
 * with the value '["a","b"]' becomes "7 a" and "7 b".
 */
const getReceivedRecords = ({ events }: TestPhone) =>
  events
    .filter(({ name, payload }) => name === 'DeviceBaseEvent' && /^\d+$/.test(String(payload.category)))
    .flatMap(({ payload }) =>
      (JSON.parse(String(payload.value)) as string[]).map((data) => `${payload.category} ${data}`),
    );

const countSyncEnds = ({ events }: TestPhone) =>
  events.filter(({ payload }) => payload.category === 'endUpload').length;

async function loadStoredRecords({ modules, simulation }: TestPhone): Promise<string[]> {
  const result = await modules.RNIotAppManager.getExeciseDatas(false);
  const records = typeof result === 'string' ? JSON.parse(result) : result;
  // Android gives the ID in hexadecimal, iOS in decimal: "da" and "218" both become 218.
  const radix = simulation.os === 'android' ? 16 : 10;
  return records.map(
    (record: { abilityId: string; startTime: string; datas: string }) =>
      `${Number.parseInt(record.abilityId, radix)} ${record.startTime}${record.datas}`,
  );
}

describe.each(['android', 'ios'] as const)('a day with a watch on %s', (os) => {
  it.each(NEW_WATCHES)(
    'fetches each record of $name once, even if the connection is lost',
    async (watchInfo) => {
      const phone = createTestPhone(os);
      const { RNIotDevicesManager } = phone.modules;
      await bindWatch(phone, watchInfo);
      expect(phone.cloud.bindWatch).toHaveBeenCalledTimes(1);

      jest.setSystemTime(Date.now() + 8 * HOUR_MS);
      // Adds to the time that the line before has set, so the clock moves on by 23 hours in total.
      jest.setSystemTime(Date.now() + 15 * HOUR_MS);
      const watchRecords = phone.services.simulation
        .findWatch(watchInfo.mac)
        ?.getPendingRecordGroups()
        .flat()
        .map(({ functionId, data }) => `${functionId} ${data}`);

      await RNIotDevicesManager.queryDataNotUpload('');
      // Long enough for some records to arrive, but too short for the end of the sync. The checks
      // after the loss depend on this.
      await jest.advanceTimersByTimeAsync(150);
      phone.simulation.connections.loseConnection(watchInfo.mac);
      const receivedCount = getReceivedRecords(phone).length;
      expect(receivedCount).toBeGreaterThan(0);
      expect(countSyncEnds(phone)).toBe(0);
      await expect(RNIotDevicesManager.queryDataNotUpload('')).rejects.toMatchObject({ code: '10' });

      await reconnectWatch(phone, watchInfo);
      await RNIotDevicesManager.queryDataNotUpload('');
      await jest.advanceTimersByTimeAsync(3000);
      expect(countSyncEnds(phone)).toBe(1);

      const storedRecords = await loadStoredRecords(phone);
      // A set drops duplicates, so the sizes differ if a record that arrived before the loss was
      // stored again after it.
      expect(new Set(storedRecords).size).toBe(storedRecords.length);
      expect(storedRecords).toEqual(expect.arrayContaining(watchRecords ?? []));
      // Records with the ID 218 are stored, but no event reports them. Both sides are sorted
      // because only the content matters here.
      expect(getReceivedRecords(phone).sort()).toEqual(
        storedRecords.filter((text) => !text.startsWith('218 ')).sort(),
      );
    },
  );
});

it('restores the watch, the phone and the records after a restart', async () => {
  const [watchInfo] = NEW_WATCHES as [WatchInfo];
  const storage = new TestStorage();
  const phoneBefore = createTestPhone('android', storage);
  await bindWatch(phoneBefore, watchInfo);
  await phoneBefore.modules.RNIotDevicesManager.queryDataNotUpload('');
  await jest.advanceTimersByTimeAsync(3000);
  const storedRecords = await loadStoredRecords(phoneBefore);

  // A second phone on the same storage stands for the restart. It loads the records before it
  // reconnects, so they can only come from the storage.
  const phoneAfter = createTestPhone('android', storage);
  expect(await loadStoredRecords(phoneAfter)).toEqual(storedRecords);
  await reconnectWatch(phoneAfter, watchInfo);
  expect(await phoneAfter.modules.RNIotDevicesManager.getAllConnectedDevice()).toBe(`["${watchInfo.mac}"]`);
});
