import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { bind, reconnect, startBinding, startPhone, type TestPhone } from './testing';

const [model, second] = WATCH_MODELS as [WatchModel, WatchModel];

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
afterEach(() => {
  jest.useRealTimers();
});

const named = ({ events }: TestPhone, name: string) =>
  events.filter((event) => event.name === name).map(({ payload }) => payload);

const watchOf = (phone: TestPhone) => {
  const watch = phone.simulation.watchNamed(model.mac);
  if (!watch) throw new Error('There is no watch.');
  return watch;
};

it('waits at 65 percent for the wearer, sets the clock, and then is done', async () => {
  const phone = startPhone('android');
  const bound = startBinding(phone, model);
  await jest.advanceTimersByTimeAsync(3000);
  const progress = () => named(phone, 'BindDeviceProgressEvent').map((event) => Number(event.progress));
  expect(progress().at(-1)).toBe(65);
  expect(phone.cloud.bindWatch).not.toHaveBeenCalled();

  phone.happenings.answerOnWatch(watchOf(phone), true);
  await jest.advanceTimersByTimeAsync(1000);
  await bound;
  expect(progress()).toEqual([...progress()].sort((left, right) => left - right));
  expect(named(phone, 'ExtendEvent')).toEqual([{ category: 'syncTime' }]);
  expect(named(phone, 'ConnectEvent')).toEqual([{ mac: model.mac, connected: true }]);
});

const troubles: [string, string, (phone: TestPhone) => void][] = [
  ['the wearer refuses', '0', (phone) => phone.happenings.answerOnWatch(watchOf(phone), false)],
  ['Bluetooth goes off', '3', (phone) => phone.happenings.switchBluetooth(false)],
  ['the screen is left', '0', (phone) => phone.modules.RNIotDevicesManager.cancelAddTask(model.mac)],
  [
    'the cloud refuses',
    '0',
    (phone) => {
      phone.cloud.bindWatch.mockRejectedValueOnce(new Error('another account has it'));
      phone.happenings.answerOnWatch(watchOf(phone), true);
    },
  ],
];

it.each(troubles)('fails when %s, and can be tried again', async (_trouble, code, happen) => {
  const phone = startPhone('android');
  const failure = startBinding(phone, model).catch((error) => error);
  await jest.advanceTimersByTimeAsync(3000);
  happen(phone);
  await jest.advanceTimersByTimeAsync(1000);
  expect(await failure).toMatchObject({ code, message: expect.any(String) });
  expect(await phone.modules.RNIotDevicesManager.getAllConnectedDevice()).toBe('[]');

  phone.happenings.switchBluetooth(true);
  await bind(phone, model);
  expect(await phone.modules.RNIotDevicesManager.isDeviceConnect(model.mac)).toBe(true);
});

it('needs the phone to forget a watch that has forgotten the phone', async () => {
  const phone = startPhone('ios');
  await bind(phone, model);
  phone.happenings.removePairing(watchOf(phone));
  await expect(reconnect(phone, model)).rejects.toMatchObject({
    code: '5',
    message: 'Peer_removed_pairing_information',
  });
  phone.modules.Router.pushOpenBluetoothSetting();
  await jest.advanceTimersByTimeAsync(2000);
  await reconnect(phone, model);
  expect(phone.simulation.links.macs).toEqual([model.mac]);
});

it('is asked by a watch that was reset to add it anew', async () => {
  const phone = startPhone('android');
  await bind(phone, model);
  await phone.modules.RNIotDevicesManager.resetDevice(model.mac);
  await reconnect(phone, model);
  expect(named(phone, 'ExtendEvent').at(-1)).toEqual({
    category: 'pushAddScreen',
    pid: model.pid,
    color: model.color,
  });
  expect(phone.simulation.links.macs).toEqual([]);
});

it('gives up on a watch out of reach, and tells of a link that breaks', async () => {
  const phone = startPhone('android');
  await bind(phone, model);
  phone.happenings.putInReach(watchOf(phone), false);
  expect(named(phone, 'ConnectEvent').at(-1)).toEqual({ mac: model.mac, connected: false });
  expect(named(phone, 'BlueToothEvent')).toEqual([{ stateCode: 3, address: model.mac }]);
  await expect(reconnect(phone, model)).rejects.toMatchObject({ code: '1' });
});

it('tells each hit of a scan, then the list', async () => {
  const phone = startPhone('android');
  const { RNIotDevicesManager } = phone.modules;
  const all = RNIotDevicesManager.scanBLEDevice('');
  await jest.advanceTimersByTimeAsync(6000);
  expect(JSON.parse(await all)).toEqual(named(phone, 'ScanEvent'));
  expect(named(phone, 'ScanEvent').map(({ mac }) => mac)).toEqual([model.mac, second.mac]);

  const cancelled = RNIotDevicesManager.scanBLEDevice('');
  await jest.advanceTimersByTimeAsync(100);
  RNIotDevicesManager.cancelScan();
  await jest.advanceTimersByTimeAsync(0);
  expect(await cancelled).toBe('[]');
});

it("keeps one account's records from the next", async () => {
  const phone = startPhone('ios');
  const stored = async () => (await phone.modules.RNIotAppManager.getExeciseDatas(false)) as object[];
  await bind(phone, model, '7');
  await phone.modules.RNIotDevicesManager.queryDataNotUpload('');
  await jest.advanceTimersByTimeAsync(3000);
  const own = await stored();
  expect(own.length).toBeGreaterThan(0);

  await phone.modules.RNIotDevicesManager.onDestory();
  expect(await stored()).toEqual([]);
  await bind(phone, second, '8');
  expect(await stored()).toEqual([]);
  await reconnect(phone, model, '7');
  expect(await stored()).toEqual(own);
});
