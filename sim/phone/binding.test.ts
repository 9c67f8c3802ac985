/*
 * Tests adding, reconnecting, scanning and reading records through the modules and actions of a
 * simulated phone. Time is faked, so a test typically starts an operation, advances the clock to
 * the moment of interest, acts or checks there, and only then awaits the result. The events that
 * the phone has emitted serve as the record of what the app would have seen.
 */
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { bindWatch, createTestPhone, reconnectWatch, startBinding, type TestPhone } from './testing';

const [watchInfo, secondWatchInfo] = NEW_WATCHES as [WatchInfo, WatchInfo];

beforeEach(() => {
  // A fixed start keeps data that depends on the time of day the same in every run. Months count
  // from 0, so 2 is March.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});

/**
 * Keeps the order of emission, so `.at(-1)` is the latest payload.
 */
const getPayloads = ({ events }: TestPhone, name: string) =>
  events.filter((event) => event.name === name).map(({ payload }) => payload);

const getWatch = (phone: TestPhone) => {
  const watch = phone.simulation.findWatch(watchInfo.mac);
  if (!watch) throw new Error('There is no watch.');
  return watch;
};

it('waits for the wearer at 65 percent, then sets the time and connects', async () => {
  const phone = createTestPhone('android');
  const bindingPromise = startBinding(phone, watchInfo);
  // The question to the wearer comes after 1750 ms and the automatic answer 8000 ms later, at 9750
  // ms. At 3000 ms the attempt is therefore still waiting.
  await jest.advanceTimersByTimeAsync(3000);
  const getProgress = () =>
    getPayloads(phone, 'BindDeviceProgressEvent').map((event) => Number(event.progress));
  expect(getProgress().at(-1)).toBe(65);
  expect(phone.cloud.bindWatch).not.toHaveBeenCalled();

  phone.actions.answerPairingRequest(getWatch(phone), true);
  await jest.advanceTimersByTimeAsync(1000);
  await bindingPromise;
  // Equal to its own sorted copy means that progress never goes back.
  expect(getProgress()).toEqual([...getProgress()].sort((left, right) => left - right));
  expect(getPayloads(phone, 'ExtendEvent')).toEqual([{ category: 'syncTime' }]);
  expect(getPayloads(phone, 'ConnectEvent')).toEqual([{ mac: watchInfo.mac, connected: true }]);
});

/**
 * Each row has the test's name, the expected failure code and the cause, which strikes while the
 * wearer is being asked.
 */
const failures: [string, string, (phone: TestPhone) => void][] = [
  ['the wearer refuses', '0', (phone) => phone.actions.answerPairingRequest(getWatch(phone), false)],
  ['Bluetooth goes off', '3', (phone) => phone.actions.setBluetooth(false)],
  ['the screen is left', '0', (phone) => phone.modules.RNIotDevicesManager.cancelAddTask(watchInfo.mac)],
  [
    'the cloud refuses',
    '0',
    (phone) => {
      // Rejects a single time, so the second attempt in the same test gets through.
      phone.cloud.bindWatch.mockRejectedValueOnce(new Error('another account has it'));
      phone.actions.answerPairingRequest(getWatch(phone), true);
    },
  ],
];

it.each(failures)('fails when %s, and works at the next attempt', async (_name, code, causeFailure) => {
  const phone = createTestPhone('android');
  // The handler is attached at once, because the rejection happens while the clock advances and
  // would otherwise count as unhandled. If binding succeeded by mistake, the value would be
  // undefined and the match below would fail.
  const failurePromise = startBinding(phone, watchInfo).catch((error) => error);
  await jest.advanceTimersByTimeAsync(3000);
  causeFailure(phone);
  await jest.advanceTimersByTimeAsync(1000);
  expect(await failurePromise).toMatchObject({ code, message: expect.any(String) });
  expect(await phone.modules.RNIotDevicesManager.getAllConnectedDevice()).toBe('[]');

  // Matters for the row that switched Bluetooth off; in the others it is still on.
  phone.actions.setBluetooth(true);
  await bindWatch(phone, watchInfo);
  expect(await phone.modules.RNIotDevicesManager.isDeviceConnect(watchInfo.mac)).toBe(true);
});

it('cannot reconnect to a watch that has removed the pairing until the phone removes it, too', async () => {
  const phone = createTestPhone('ios');
  await bindWatch(phone, watchInfo);
  // Now only the phone remembers the pairing, which is the mismatch that `findReachableWatch`
  // rejects.
  phone.actions.removePairing(getWatch(phone));
  await expect(reconnectWatch(phone, watchInfo)).rejects.toMatchObject({
    code: '5',
    message: 'Peer_removed_pairing_information',
  });
  // After the visit to the Bluetooth settings the phone has forgotten the watch, too, so both
  // sides agree again and reconnecting pairs them anew.
  phone.modules.Router.pushOpenBluetoothSetting();
  await jest.advanceTimersByTimeAsync(2000);
  await reconnectWatch(phone, watchInfo);
  expect(phone.simulation.connections.connectedMacs).toEqual([watchInfo.mac]);
});

it('asks the user to add a watch again after it was reset', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  await phone.modules.RNIotDevicesManager.resetDevice(watchInfo.mac);
  // This resolves although no connection opens. The event checked below is what tells the app.
  await reconnectWatch(phone, watchInfo);
  expect(getPayloads(phone, 'ExtendEvent').at(-1)).toEqual({
    category: 'pushAddScreen',
    pid: watchInfo.pid,
    color: watchInfo.color,
  });
  expect(phone.simulation.connections.connectedMacs).toEqual([]);
});

it('reports a lost connection when a watch is out of range, and fails to reconnect', async () => {
  const phone = createTestPhone('android');
  await bindWatch(phone, watchInfo);
  // Leaving the range yields two events: the ordinary disconnection and a Bluetooth event with
  // code 3 for a lost connection.
  phone.actions.setInReach(getWatch(phone), false);
  expect(getPayloads(phone, 'ConnectEvent').at(-1)).toEqual({ mac: watchInfo.mac, connected: false });
  expect(getPayloads(phone, 'BlueToothEvent')).toEqual([{ stateCode: 3, address: watchInfo.mac }]);
  await expect(reconnectWatch(phone, watchInfo)).rejects.toMatchObject({ code: '1' });
});

it('emits an event for each watch found, then returns the whole list', async () => {
  const phone = createTestPhone('android');
  const { RNIotDevicesManager } = phone.modules;
  const allWatches = RNIotDevicesManager.scanBLEDevice('');
  await jest.advanceTimersByTimeAsync(6000);
  // The list must hold the same entries as the events, in the same order.
  expect(JSON.parse(await allWatches)).toEqual(getPayloads(phone, 'ScanEvent'));
  expect(getPayloads(phone, 'ScanEvent').map(({ mac }) => mac)).toEqual([watchInfo.mac, secondWatchInfo.mac]);

  const cancelledScan = RNIotDevicesManager.scanBLEDevice('');
  await jest.advanceTimersByTimeAsync(100);
  RNIotDevicesManager.cancelScan();
  await jest.advanceTimersByTimeAsync(0);
  // A cancelled scan resolves with what it has found, here nothing after 100 ms, and doesn't
  // reject.
  expect(await cancelledScan).toBe('[]');
});

it('returns only the records of the current user', async () => {
  const phone = createTestPhone('ios');
  const loadRecords = async () => (await phone.modules.RNIotAppManager.getExeciseDatas(false)) as object[];
  await bindWatch(phone, watchInfo, '7');
  await phone.modules.RNIotDevicesManager.queryDataNotUpload('');
  await jest.advanceTimersByTimeAsync(3000);
  const userRecords = await loadRecords();
  // Without this check, the last comparison would also pass with two empty lists.
  expect(userRecords.length).toBeGreaterThan(0);

  await phone.modules.RNIotDevicesManager.onDestory();
  expect(await loadRecords()).toEqual([]);
  // User 8 connects a different watch and must not see the records of user 7.
  await bindWatch(phone, secondWatchInfo, '8');
  expect(await loadRecords()).toEqual([]);
  // The same records come back for user 7, which shows that they were hidden in between, not
  // deleted.
  await reconnectWatch(phone, watchInfo, '7');
  expect(await loadRecords()).toEqual(userRecords);
});
