/*
 * Runs `ConfigDeviceEpoPresence` against a test file store, spied native commands and a fake
 * clock. Whether a download is due depends on two shared things that each test sets up: the time
 * stored in `DataCache` and the file at `FILE_PATH`, whose text "old" or "new" shows whether it
 * was replaced. Watch requests and progress arrive through `appEvents`, and each test advances the
 * clock to the edge of a delay. The instance is released after each test, because the event bus
 * outlives it.
 */
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { Iot } from '../platform/native/Iot';
import { ConfigDeviceEpoPresence } from './ConfigDeviceEpoPresence';

/**
 * The mocked `getInstance` reads this object only when it is called, so a test can change
 * `currentMac` midway. Jest allows the hoisted factory to use it because the name starts with
 * "mock".
 */
const mockPresence = { currentMac: 'c4de7f10a2b1' };
jest.mock('../platform/FileStore', () => ({
  FileStore: jest.requireActual('../platform/storage/testing').createTestFileStore(),
}));
jest.mock('./ConnectDevicePresence', () => ({
  ConnectDevicePresence: { getInstance: () => mockPresence },
}));

const onFileRequested = jest.fn();
const TWELVE_HOURS = 43_200_000;
const FILE_PATH = `${FileStore.sharedFolder}/downLoadEpo.bin`;

const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const getStoredTime = () => DataCache.getInstance().epoConfig.timeStamp;

let epo: ConfigDeviceEpoPresence;
let download: jest.SpyInstance;
let checkFile: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers({ now: 1_800_000_000_000 });
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  checkFile = jest.spyOn(Iot.devicesManager, 'checkEpoDataComplete').mockResolvedValue(undefined);
  // The class passes a temporary path here, so `FILE_PATH` contains "new" only after the check has
  // succeeded and the file was copied.
  download = jest.spyOn(FileStore, 'download').mockImplementation((_, path) => FileStore.write(path, 'new'));
  // With 0, the age is far above 12 hours. Each test therefore starts with a file that exists but
  // is outdated.
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: 0 });
  await FileStore.write(FILE_PATH, 'old');
  mockPresence.currentMac = 'c4de7f10a2b1';
  epo = new ConfigDeviceEpoPresence();
});

// Without this, the listener of an earlier instance would still react to the requests that later
// tests emit.
afterEach(() => epo._onRelease());

it('downloads the file again 12 hours after the start of the last successful download', async () => {
  const start = Date.now();
  // The download takes five seconds, so that its start and its end differ. The stored time must be
  // the start.
  download.mockImplementationOnce(async (_, path) => {
    await new Promise((resolve) => setTimeout(resolve, 5000));
    await FileStore.write(path, 'new');
  });
  // The second call must not start another download.
  for (const _ of [1, 2]) epo._downloadEpoFileData(onFileRequested);
  await advanceTime(5000);
  expect(getStoredTime()).toBe(start);

  // 5000 + 43,200,000 - 5001 = 43,199,999 ms after the start, one below the limit. One millisecond
  // later the age equals the limit, which already counts as too old.
  await advanceTime(TWELVE_HOURS - 5001);
  epo._downloadEpoFileData(onFileRequested);
  expect(download).toHaveBeenCalledTimes(1);
  await advanceTime(1);
  epo._downloadEpoFileData(onFileRequested);
  // No wait is needed before this check: for an outdated file, the download starts within the call
  // itself.
  expect(download).toHaveBeenCalledTimes(2);
});

it.each([
  ['from yesterday evening', 10, 0],
  ['from yesterday afternoon', 13, 1],
  ['dated tomorrow', -24, 1],
])('replaces a file only after 12 hours or with a wrong date (file %s)', async (_, hoursAgo, downloads) => {
  // It is 7:00 local time. Ten hours ago is 21:00 on the previous day, so a change of date alone
  // must not cause a download. For -24, the age is negative.
  jest.setSystemTime(new Date(2027, 0, 15, 7));
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() - hoursAgo * 3_600_000 });
  epo._initEpoPresence();
  appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
  await advanceTime(6000);
  expect(download).toHaveBeenCalledTimes(downloads);
});

it('keeps the existing file if two downloads in a row are incomplete', async () => {
  checkFile.mockRejectedValue(new Error('incomplete'));
  epo._downloadEpoFileData(onFileRequested);
  await advanceTime(0);
  // An incomplete file causes exactly one more attempt within the same call. After the second one,
  // 0 is stored, so the next call tries again.
  expect(download).toHaveBeenCalledTimes(2);
  expect([await FileStore.readText(FILE_PATH), getStoredTime()]).toEqual(['old', 0]);

  checkFile.mockReset().mockRejectedValueOnce(new Error('incomplete')).mockResolvedValue(undefined);
  epo._downloadEpoFileData(onFileRequested);
  await advanceTime(0);
  expect([await FileStore.readText(FILE_PATH), getStoredTime()]).toEqual(['new', Date.now()]);
});

it('downloads the file again if the phone has not confirmed that it is complete', async () => {
  checkFile.mockReturnValue(new Promise(() => {}));
  epo._downloadEpoFileData(onFileRequested);
  // This must be long enough for the checks of both attempts to time out. Otherwise the next call
  // would only join the pending download.
  await advanceTime(60_000);
  checkFile.mockReset().mockResolvedValue(undefined);
  epo._downloadEpoFileData(onFileRequested);
  await advanceTime(0);
  expect(getStoredTime()).toBe(Date.now());
});

it('downloads the file again if the phone has deleted it', async () => {
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() });
  await FileStore.remove(FILE_PATH);
  // The first call downloads despite the recent time, because the file is missing. The second
  // finds both the file and a recent time.
  for (const _ of [1, 2]) {
    epo._downloadEpoFileData(onFileRequested);
    await advanceTime(0);
  }
  expect(download).toHaveBeenCalledTimes(1);
});

it('responds once to several requests, and not at all without a watch or after the logout', async () => {
  const requestFile = () => appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
  epo._initEpoPresence();
  epo._downloadEpoFileData(onFileRequested);
  requestFile();
  await advanceTime(4000);
  // This restarts the six seconds, so the response is due 10,000 ms after the first request, not
  // 6000 ms after it.
  requestFile();
  await advanceTime(5999);
  expect(onFileRequested).not.toHaveBeenCalled();
  await advanceTime(1);
  expect(onFileRequested).toHaveBeenCalledTimes(1);

  mockPresence.currentMac = '';
  requestFile();
  await advanceTime(6000);
  mockPresence.currentMac = 'c4de7f10a2b1';
  // The user logs out while the app is still checking the connection.
  const respondSlowly = () => new Promise<boolean>((resolve) => setTimeout(resolve, 1000, true));
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockImplementation(respondSlowly);
  requestFile();
  // The delay ends after 6000 ms and the connection check after 7000 ms, so the logout falls
  // between them. The listener removed by `_onRelease` is what stops the callback.
  await advanceTime(6500);
  epo._onRelease();
  await advanceTime(6000);
  expect(onFileRequested).toHaveBeenCalledTimes(1);
});

it('does not respond to a request until the file could be downloaded', async () => {
  await FileStore.remove(FILE_PATH);
  // The first error ends the direct call, since an error, unlike an incomplete file, causes no
  // second attempt. The second is used up by the first request, and the second request succeeds.
  download.mockRejectedValueOnce(new Error('no network')).mockRejectedValueOnce(new Error('no network'));
  epo._initEpoPresence();
  epo._downloadEpoFileData(onFileRequested);
  for (const expectedResponses of [0, 1]) {
    appEvents.emit('DeviceBaseEvent', { category: 'request_epoFile' });
    await advanceTime(6000);
    expect(onFileRequested).toHaveBeenCalledTimes(expectedResponses);
  }
});

it('sends the downloaded file to the watch', async () => {
  const send = jest.spyOn(Iot.devicesManager, 'startEpoFileSend').mockResolvedValue(undefined);
  const [onSuccess, onFail] = [jest.fn(), jest.fn()];
  epo._downloadEpoFileData(onFileRequested);
  await advanceTime(0);
  epo._onEpoStart(onSuccess, onFail);
  await advanceTime(0);
  const [, path = ''] = send.mock.lastCall ?? [];
  expect(await FileStore.readText(path)).toBe('new');
  expect([onSuccess.mock.calls.length, onFail.mock.calls.length, epo.isSending]).toEqual([1, 0, false]);
});

it('reports a failure after 90 s without progress, and downloads a file again if the watch rejects it', async () => {
  const send = jest.spyOn(Iot.devicesManager, 'startEpoFileSend');
  const [onSuccess, onFail] = [jest.fn(), jest.fn()];
  send.mockReturnValueOnce(new Promise(() => {}));
  epo._onEpoStart(onSuccess, onFail);
  await advanceTime(60_000);
  // Another transfer must not start in the meantime.
  epo._onEpoStart(onSuccess, () => {});
  expect(send).toHaveBeenCalledTimes(1);
  // Progress after 60 s restarts the 90 s, so the transfer fails after 150 s in total.
  appEvents.emit('EpoEvent', { category: 'sendEpoAction', progress: 40 });
  await advanceTime(89_999);
  expect(epo.isSending).toBe(true);
  await advanceTime(1);
  expect([epo.isSending, onFail.mock.calls.length]).toEqual([false, 1]);

  // The file now counts as recent, so only the watch's code "2", which resets the time to 0, can
  // lead to the download below.
  DataCache.getInstance().saveEpoFileTimeStamp({ timeStamp: Date.now() });
  send.mockRejectedValueOnce({ code: '2', message: '' });
  epo._onEpoStart(onSuccess, onFail);
  await advanceTime(0);
  expect(download).toHaveBeenCalledTimes(1);
  // The rejection must also have stopped the timer. Otherwise `onFail` would be called a third
  // time here.
  await advanceTime(90_000);
  expect(onFail).toHaveBeenCalledTimes(2);
  expect(onSuccess).not.toHaveBeenCalled();
});
