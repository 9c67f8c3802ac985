import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import { ConfigDeviceEpoPresence } from './ConfigDeviceEpoPresence';

const mockPresence = { currentMac: 'c4de7f10a2b1' };
jest.mock('./ConnectDevicePresence', () => ({
  ConnectDevicePresence: { getInstance: () => mockPresence },
}));

const auth = { clientId: 'phone', jwtToken: 'jwt', vmtoken: 'vm', refreshToken: 'refresh' };
const TWELVE_HOURS = 43_200_000;

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const storedTime = () => DataCache.getInstance().epoConfig.timeStamp;

let epo: ConfigDeviceEpoPresence;
let download: jest.SpyInstance;
let check: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().loaded;
  jest.useFakeTimers({ now: 1_800_000_000_000 });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  check = jest.spyOn(Iot.devicesManager, 'checkEpoDataComplete').mockResolvedValue(undefined);
  download = jest.spyOn(FileStore, 'download').mockResolvedValue(undefined);
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: 0 });
  mockPresence.currentMac = 'c4de7f10a2b1';
  epo = new ConfigDeviceEpoPresence();
});

afterEach(() => {
  epo._onRelease();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('fetches the file once in twelve hours, counted from the start of the last good download', async () => {
  const start = Date.now();
  download.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, 5000)));
  epo._downloadEpoFileData(auth, true);
  await wait(5000);
  expect(storedTime()).toBe(start);

  await wait(TWELVE_HOURS - 5001);
  epo._downloadEpoFileData(auth, true);
  expect(download).toHaveBeenCalledTimes(1);
  await wait(1);
  epo._downloadEpoFileData(auth, true);
  expect(download).toHaveBeenCalledTimes(2);
});

it('fetches an incomplete file again, now and the next time', async () => {
  check.mockRejectedValueOnce(new Error('incomplete'));
  epo._downloadEpoFileData(auth, true);
  await wait(0);
  expect(download).toHaveBeenCalledTimes(2);
  expect(storedTime()).toBe(0);
});

it('answers a burst of requests once, and none without a watch or after the logout', async () => {
  const onRequest = jest.fn();
  const ask = () => appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
  epo._initEpoPresence();
  epo._downloadEpoFileData(auth, true, onRequest);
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

it('gives up on a transfer after 90 seconds, and replaces a file that the watch cannot use', async () => {
  const send = jest.spyOn(Iot.devicesManager, 'startEpoFileSend');
  const [onSuccess, onFail] = [jest.fn(), jest.fn()];
  send.mockReturnValueOnce(new Promise(() => {}));
  epo._onEpoStart(onSuccess, onFail);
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
