import { CloudFailure } from '../../cloud/http';
import 'fake-indexeddb/auto';
import { createTestNavigation } from '../../app/navigation/testing';
import * as toast from '../../app/widgets/toast';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { getAppLogFolder, getWatchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { UploadLogScreen } from './UploadLogScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
const sendLog = mockRequest('_onUploadLog', () => {});

const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));
const logName = '2026-03-07.log';
let archivedNames: string[][];
let watchLogPath: string;

/** Returns the descriptions of all uploaded archives. */
const getDescriptions = () =>
  Promise.all(
    sendLog.mock.calls.map(
      async ([{ form }]) => JSON.parse(await readBlob(form.get('body') as Blob)).description,
    ),
  );

function readBlob(blob: Blob): Promise<string> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.readAsText(blob);
  });
}

async function openScreen(os: 'ios' | 'android') {
  jest.replaceProperty(phone, 'os', os);
  jest.spyOn(Iot.appManager, 'gzipCompressFile').mockImplementation(async (path) => {
    const names = await FileStore.list(path);
    archivedNames.push(names);
    const zipPath = `/cache/${names.length}.gz`;
    await FileStore.write(zipPath, 'archive');
    return os === 'ios' ? { zipPath, zipName: 'a.gz' } : zipPath;
  });
  const screen = new UploadLogScreen(createTestNavigation({ mac: '' }));
  screen.onMount();
  await waitForUpdates();
  screen.selectFile(screen.state.logFileList[0]);
  return screen;
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  archivedNames = [];
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  watchLogPath = `${await getWatchLogFolder()}/${logName}`;
  await FileStore.write(`${await getAppLogFolder()}/${logName}`, 'app');
  await FileStore.write(watchLogPath, 'watch');
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('uploads the log files of the app and the watch in one archive, and deletes the copies', async () => {
  const screen = await openScreen('android');
  screen.setDescription('it stops again');
  await screen.uploadLog();
  expect(archivedNames).toEqual([expect.arrayContaining([logName, `watch-${logName}`])]);
  expect(await getDescriptions()).toEqual(['it\u00A0stops\u00A0again']);
  const [, folder = ''] = jest.mocked(Iot.appManager.gzipCompressFile).mock.calls.flat();
  expect(await FileStore.list(folder)).toEqual([]);
  expect(screen.state).toMatchObject({ errorDesc: '', loading: false });
});

it("uploads the watch's log file after the app's on iOS, with the same description", async () => {
  const screen = await openScreen('ios');
  screen.setDescription('gone');
  await screen.uploadLog();
  expect(await getDescriptions()).toEqual(['gone', 'gone(watch)']);
  expect(await FileStore.exists(watchLogPath)).toBe(false);
});

it("keeps the user's description if it contains forbidden characters or the upload fails", async () => {
  const screen = await openScreen('android');
  screen.setDescription('100%');
  await screen.uploadLog();
  expect(sendLog).not.toHaveBeenCalled();
  screen.setDescription('all');
  sendLog.mockRejectedValue(new CloudFailure({ message: 'away' }));
  await screen.uploadLog();
  expect(screen.state).toMatchObject({ errorDesc: 'all', currentLogFile: undefined, loading: false });
});

it.each([
  ['a user who has closed the screen', false, [['Log uploaded successfully']]],
  ['nobody if another user has signed in', true, []],
])('shows the result of the upload to %s', async (_, isNextUserSignedIn, expected) => {
  const screen = await openScreen('android');
  screen.setDescription('slow');
  sendLog.mockImplementation(() => {
    screen.onUnmount();
    if (isNextUserSignedIn) startUserSession();
  });
  await screen.uploadLog();
  expect(jest.mocked(toast.toastShort).mock.calls).toEqual(expected);
});

it('fails if the phone never finishes compressing, and keeps the description', async () => {
  const screen = await openScreen('android');
  jest.mocked(Iot.appManager.gzipCompressFile).mockReturnValue(new Promise(() => {}));
  screen.setDescription('slow');
  jest.useFakeTimers({ advanceTimers: true });
  void screen.uploadLog();
  await waitForUpdates();
  expect(screen.state.loading).toBe(true);
  await jest.advanceTimersByTimeAsync(60_000);
  await waitForUpdates();
  expect(screen.state).toMatchObject({ errorDesc: 'slow', loading: false });
});

it("uses the existing log files if the watch doesn't respond", async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'requestLogUpload').mockReturnValue(new Promise(() => {}));
  jest.useFakeTimers({ advanceTimers: true });
  const screen = await openScreen('android');
  expect(screen.state.isLogTransportFinish).toBe(false);
  await jest.advanceTimersByTimeAsync(30_000);
  await waitForUpdates();
  expect(screen.state).toMatchObject({ isLogTransportFinish: true, logFileList: [{ title: logName }] });
});

it('uses the default log folders on Android unless the native modules have others', async () => {
  jest.replaceProperty(phone, 'os', 'android');
  expect(await getAppLogFolder()).toBe(`${FileStore.sharedFolder}/watchband`);
  jest.replaceProperty(Iot, 'appManager', { ...Iot.appManager, getLogFolder: undefined });
  jest.replaceProperty(Iot, 'devicesManager', { ...Iot.devicesManager, getWatchLogFolder: undefined });
  expect([await getAppLogFolder(), await getWatchLogFolder()]).toEqual([
    '/storage/emulated/0/watchband',
    '/storage/emulated/0/WatchLog',
  ]);
});
