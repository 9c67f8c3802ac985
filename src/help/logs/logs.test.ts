import { CloudFailure } from '../../cloud/http';
import 'fake-indexeddb/auto';
import { createTestNavigation } from '../../app/navigation/testing';
import * as toast from '../../app/widgets/toast';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { appLogFolder, watchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { UploadLogScreen } from './UploadLogScreen';

const mockUpload = jest.fn();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onUploadLog = mockUpload;
  },
}));

const settle = () => new Promise((resolve) => setTimeout(resolve, 50));
const day = '2026-03-07.log';
let archived: string[][];
let watchLog: string;

/** What the cloud was told of each archive. */
const told = () =>
  Promise.all(
    mockUpload.mock.calls.map(async ([{ form }]) => JSON.parse(await readBlob(form.get('body'))).description),
  );

function readBlob(blob: Blob): Promise<string> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.readAsText(blob);
  });
}

async function openUpload(kind: 'ios' | 'android') {
  jest.replaceProperty(phone, 'kind', kind);
  jest.spyOn(Iot.appManager, 'gzipCompressFile').mockImplementation(async (path) => {
    const names = await FileStore.list(path);
    archived.push(names);
    const zipPath = `/cache/${names.length}.gz`;
    await FileStore.write(zipPath, 'archive');
    return kind === 'ios' ? { zipPath, zipName: 'a.gz' } : zipPath;
  });
  const screen = new UploadLogScreen(createTestNavigation({ mac: '' }));
  screen.onMount();
  await settle();
  screen.chooseFile(screen.state.logFileList[0]);
  return screen;
}

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  archived = [];
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  mockUpload.mockReset().mockImplementation((_, ok) => ok({ code: 2000 }));
  watchLog = `${await watchLogFolder()}/${day}`;
  await FileStore.write(`${await appLogFolder()}/${day}`, 'app');
  await FileStore.write(watchLog, 'watch');
});

afterEach(() => jest.restoreAllMocks());

it('puts the app’s log and the watch’s of the same name into one archive, and leaves no copy', async () => {
  const screen = await openUpload('android');
  screen.describe('it stops again');
  await screen.upload();
  expect(archived).toEqual([expect.arrayContaining([day, `watch-${day}`])]);
  expect(await told()).toEqual(['it\u00A0stops\u00A0again']);
  const [, folder = ''] = jest.mocked(Iot.appManager.gzipCompressFile).mock.calls.flat();
  expect(await FileStore.list(folder)).toEqual([]);
  expect(screen.state).toMatchObject({ errorDesc: '', loading: false });
});

it('sends on iOS the watch’s log after the app’s, with the same words', async () => {
  const screen = await openUpload('ios');
  screen.describe('gone');
  await screen.upload();
  expect(await told()).toEqual(['gone', 'gone(watch)']);
  expect(await FileStore.exists(watchLog)).toBe(false);
});

it('keeps what the user wrote when the cloud does not take it, or when it may not be sent', async () => {
  const screen = await openUpload('android');
  screen.describe('100%');
  await screen.upload();
  expect(mockUpload).not.toHaveBeenCalled();
  screen.describe('all');
  mockUpload.mockImplementation((_, _ok, err) => err(new CloudFailure({ message: 'away' })));
  await screen.upload();
  expect(screen.state).toMatchObject({ errorDesc: 'all', currentLogFile: undefined, loading: false });
});

it.each([
  ['who has left the page', false, [['Log uploaded successfully']]],
  ['but not the next user', true, []],
])('tells how an upload ends, %s', async (_, hasLeft, expected) => {
  const screen = await openUpload('android');
  screen.describe('slow');
  mockUpload.mockImplementation((_, ok) => {
    screen.onUnmount();
    if (hasLeft) startUserSession();
    ok({ code: 2000 });
  });
  await screen.upload();
  expect(jest.mocked(toast.toastShort).mock.calls).toEqual(expected);
});

it('gives up on a phone that never packs the logs, and keeps what the user wrote', async () => {
  const screen = await openUpload('android');
  jest.mocked(Iot.appManager.gzipCompressFile).mockReturnValue(new Promise(() => {}));
  screen.describe('slow');
  const wait = jest.spyOn(globalThis, 'setTimeout');
  void screen.upload();
  await settle();
  const [giveUp] = wait.mock.calls.find(([, ms]) => ms === 60_000) ?? [];
  giveUp?.();
  await settle();
  expect(screen.state).toMatchObject({ errorDesc: 'slow', loading: false });
});

it('goes on with the logs that are there when the watch falls silent', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'requestLogUpload').mockReturnValue(new Promise(() => {}));
  const wait = jest.spyOn(globalThis, 'setTimeout');
  const screen = await openUpload('android');
  expect(screen.state.isLogTransportFinish).toBe(false);
  const [giveUp] = wait.mock.calls.find(([, ms]) => ms === 30_000) ?? [];
  giveUp?.();
  await settle();
  expect(screen.state).toMatchObject({ isLogTransportFinish: true, logFileList: [{ title: day }] });
});

it('looks for logs where an Android phone has them, unless the native layer names another place', async () => {
  jest.replaceProperty(phone, 'kind', 'android');
  expect(await appLogFolder()).toBe(`${FileStore.shared}/watchband`);
  jest.replaceProperty(Iot, 'appManager', { ...Iot.appManager, getLogFolder: undefined });
  jest.replaceProperty(Iot, 'devicesManager', { ...Iot.devicesManager, getWatchLogFolder: undefined });
  expect([await appLogFolder(), await watchLogFolder()]).toEqual([
    '/storage/emulated/0/watchband',
    '/storage/emulated/0/WatchLog',
  ]);
});
