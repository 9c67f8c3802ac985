import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import { startActivity } from './activities';
import { ConfigDeviceEpoPresence } from './ConfigDeviceEpoPresence';

const mockPresence = { currentMac: 'c4de7f10a2b1' };
jest.mock('../platform/FileStore', () => ({
  FileStore: jest.requireActual('../platform/storage/testing').testFiles(),
}));
jest.mock('./ConnectDevicePresence', () => ({
  ConnectDevicePresence: { getInstance: () => mockPresence },
}));

const onRequest = jest.fn();
const TWELVE_HOURS = 43_200_000;

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const storedTime = () => DataCache.getInstance().epoConfig.timeStamp;

let epo: ConfigDeviceEpoPresence;
let download: jest.SpyInstance;
let check: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers({ now: 1_800_000_000_000 });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  check = jest.spyOn(Iot.devicesManager, 'checkEpoDataComplete').mockResolvedValue(undefined);
  download = jest.spyOn(FileStore, 'download').mockImplementation((_, path) => FileStore.write(path, 'new'));
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: 0 });
  mockPresence.currentMac = 'c4de7f10a2b1';
  epo = new ConfigDeviceEpoPresence();
  onRequest.mockReset();
});

afterEach(() => {
  epo._onRelease();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('fetches the file once in twelve hours, counted from the start of the last good download', async () => {
  const start = Date.now();
  download.mockImplementationOnce(async (_, path) => {
    await new Promise((resolve) => setTimeout(resolve, 5000));
    await FileStore.write(path, 'new');
  });
  epo._downloadEpoFileData(onRequest);
  await wait(5000);
  expect(storedTime()).toBe(start);

  await wait(TWELVE_HOURS - 5001);
  epo._downloadEpoFileData(onRequest);
  expect(download).toHaveBeenCalledTimes(1);
  await wait(1);
  epo._downloadEpoFileData(onRequest);
  expect(download).toHaveBeenCalledTimes(2);
});

it.each([
  ['of this morning', 1, 0],
  ['of yesterday evening', 10, 1],
  ['of tomorrow', -24, 1],
])('brings the watch data %s only if they are of today', async (_, hoursAgo, downloads) => {
  jest.setSystemTime(new Date(2027, 0, 15, 7));
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() - hoursAgo * 3_600_000 });
  epo._initEpoPresence();
  if (hoursAgo > 0) epo._downloadEpoFileData(onRequest);
  expect(download).not.toHaveBeenCalled();
  appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
  await wait(6000);
  expect(download).toHaveBeenCalledTimes(downloads);
});

it('keeps the whole file that it has when what comes is cut off, also the second time', async () => {
  const file = `${FileStore.shared}/downLoadEpo.bin`;
  await FileStore.write(file, 'whole');
  check.mockRejectedValue(new Error('incomplete'));
  epo._downloadEpoFileData(onRequest);
  await wait(0);
  expect(download).toHaveBeenCalledTimes(2);
  expect([await FileStore.readText(file), storedTime()]).toEqual(['whole', 0]);

  check.mockReset().mockRejectedValueOnce(new Error('incomplete')).mockResolvedValue(undefined);
  epo._downloadEpoFileData(onRequest);
  await wait(0);
  expect([await FileStore.readText(file), storedTime()]).toEqual(['new', Date.now()]);
});

it('fetches the file anew after the phone has left open whether it is whole', async () => {
  check.mockReturnValue(new Promise(() => {}));
  epo._downloadEpoFileData(onRequest);
  await wait(60_000);
  check.mockReset().mockResolvedValue(undefined);
  epo._downloadEpoFileData(onRequest);
  await wait(0);
  expect(storedTime()).toBe(Date.now());
});

it('fetches a file anew that the phone has thrown away to get room', async () => {
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() });
  await FileStore.remove(`${FileStore.shared}/downLoadEpo.bin`);
  for (const _ of [1, 2]) {
    epo._downloadEpoFileData(onRequest);
    await wait(0);
  }
  expect(download).toHaveBeenCalledTimes(1);
});

it('answers a burst of requests once, and none without a watch or after the logout', async () => {
  const ask = () => appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
  epo._initEpoPresence();
  epo._downloadEpoFileData(onRequest);
  ask();
  await wait(4000);
  ask();
  await wait(5999);
  expect(onRequest).not.toHaveBeenCalled();
  await wait(1);
  expect(onRequest).toHaveBeenCalledTimes(1);

  mockPresence.currentMac = '';
  ask();
  await wait(6000);
  mockPresence.currentMac = 'c4de7f10a2b1';
  ask();
  epo._onRelease();
  await wait(6000);
  expect(onRequest).toHaveBeenCalledTimes(1);
});

it('lets another file arrive first, and then answers once', async () => {
  epo._initEpoPresence();
  epo._downloadEpoFileData(onRequest);
  const endTransfer = startActivity('transfer');
  for (const _ of [1, 2]) {
    appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
    await wait(60_000);
  }
  expect(onRequest).not.toHaveBeenCalled();
  endTransfer();
  await wait(0);
  expect(onRequest).toHaveBeenCalledTimes(1);
});

it('gives up on a transfer after 90 seconds without news, and replaces a file that the watch cannot use', async () => {
  const send = jest.spyOn(Iot.devicesManager, 'startEpoFileSend');
  const [onSuccess, onFail] = [jest.fn(), jest.fn()];
  send.mockReturnValueOnce(new Promise(() => {}));
  epo._onEpoStart(onSuccess, onFail);
  await wait(60_000);
  appEvents.emit('EpoEvent', { category: 'sendEpoAction', progress: 40 });
  await wait(89_999);
  expect(epo.isSending).toBe(true);
  await wait(1);
  expect([epo.isSending, onFail.mock.calls.length]).toEqual([false, 1]);

  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() });
  send.mockRejectedValueOnce({ code: '2', message: '' });
  epo._onEpoStart(onSuccess, onFail);
  await wait(0);
  expect(download).toHaveBeenCalledTimes(1);
  await wait(90_000);
  expect(onFail).toHaveBeenCalledTimes(2);
  expect(onSuccess).not.toHaveBeenCalled();
});
