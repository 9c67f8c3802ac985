/*
 * Tests the upload form by rendering the real view with its model and reading the text on the
 * screen. The native calls and the cloud request are mocked, while log files are really written,
 * listed and deleted through `FileStore`. Before each test, the setup stores one log file of the
 * app and one of the watch. A test then opens the screen for one platform, fills in the form with
 * the upload helpers, and checks the archives, requests, messages and remaining text.
 */
import { CloudFailure } from '../../cloud/http';
import 'fake-indexeddb/auto';
import { cleanup } from '@testing-library/react';
import { advanceTime, enterText, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import * as toast from '../../app/widgets/toast';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { getAppLogFolder, getWatchLogFolder } from '../../platform/logFolders';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { UploadLogScreenView } from './UploadLogScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * Stands for the cloud request. It succeeds unless a test gives it another implementation.
 */
const sendLog = mockRequest('_onUploadLog', () => {});

const DESCRIPTION_HINT = 'Please describe the problem in words';
/**
 * Both the app's and the watch's file get this name. On Android, the copy of the watch's file must
 * therefore be renamed to `watch-2026-03-07.log`. On iOS, the equal name is how the model finds
 * the watch's file for the same day.
 */
const logName = '2026-03-07.log';
/**
 * Has one list of names for each call of the compressor. They are recorded during the call because
 * the model removes its folder of copies afterwards.
 */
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

/**
 * The platform must be set before the upload, since the model reads it to choose between one joint
 * archive and two separate ones. The mocked compressor returns an object on iOS and a plain path
 * on Android, so both result types of `createArchive` are covered.
 */
async function openScreen(os: 'ios' | 'android') {
  jest.replaceProperty(phone, 'os', os);
  jest.spyOn(Iot.appManager, 'gzipCompressFile').mockImplementation(async (path) => {
    const names = await FileStore.list(path);
    archivedNames.push(names);
    // The number of files makes the path predictable: the app's and the watch's file together give
    // `/cache/2.gz`.
    const zipPath = `/cache/${names.length}.gz`;
    await FileStore.write(zipPath, 'archive');
    return os === 'ios' ? { zipPath, zipName: 'a.gz' } : zipPath;
  });
  renderScreen(UploadLogScreenView, { mac: '' });
  await advanceTime();
}

/** Waits for the files. Reading them takes real time, even while the timers are fake. */
async function waitUntil(isDone: () => boolean): Promise<void> {
  // Steps of zero let pending work go on but leave the fake clock where it is, so waiting for
  // files doesn't use up the 30 and 60 second timeouts.
  while (!isDone()) await advanceTime(0);
}

/**
 * Needed where the loading state says too little: on iOS it ends before the watch's file is
 * uploaded, and a closed screen doesn't show it.
 */
async function waitForDeletion(path: string): Promise<void> {
  while (await FileStore.exists(path)) await advanceTime(0);
}

/**
 * The text must match completely. A closed screen doesn't count as uploading, so `uploadLog` also
 * returns after the screen has been removed.
 */
const isUploading = () => getScreenText() === '(loading)';

/**
 * Returns without waiting for the result. The file list is read independently of the row, so the
 * dialog can open before the name is there. With an empty description the button stays disabled
 * and nothing starts.
 */
async function startUpload(description: string): Promise<void> {
  await tap('Choose a log file');
  await waitUntil(() => getScreenText().includes(logName));
  await tap(logName, 'CONFIRM');
  await enterText(description, DESCRIPTION_HINT);
  await tap('Upload Log');
}

async function uploadLog(description: string): Promise<void> {
  await startUpload(description);
  await waitUntil(() => !isUploading());
}

/**
 * The same text is expected before an upload and after a successful one, because success clears
 * both the description and the file. The prompt in the row also shows that the screen isn't
 * waiting for the watch.
 */
const EMPTY_FORM = `Upload Log | Problem description | ${DESCRIPTION_HINT} | Log files | Choose a log file | Upload Log`;

beforeEach(async () => {
  // The phone deletes the log files of earlier months.
  jest.useFakeTimers({ now: new Date(2026, 2, 7, 12) });
  await DataCache.getInstance().whenLoaded;
  archivedNames = [];
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(toast, 'toastShort').mockReturnValue(undefined as never);
  // Without a connected watch, the file row is ready at once. The test of a silent watch overrides
  // this.
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(false);
  watchLogPath = `${await getWatchLogFolder()}/${logName}`;
  await FileStore.write(`${await getAppLogFolder()}/${logName}`, 'app');
  await FileStore.write(watchLogPath, 'watch');
});

it('uploads the log files of the app and the watch in one archive, and deletes the copies', async () => {
  await openScreen('android');
  expect(getScreenText()).toBe(EMPTY_FORM);
  await uploadLog('it stops again');
  expect(archivedNames).toEqual([expect.arrayContaining([logName, `watch-${logName}`])]);
  expect(await getDescriptions()).toEqual(['it\u00A0stops\u00A0again']);
  const [, folder = ''] = jest.mocked(Iot.appManager.gzipCompressFile).mock.calls.flat();
  expect(await FileStore.list(folder)).toEqual([]);
  expect(getScreenText()).toBe(EMPTY_FORM);
});

it("uploads the watch's log file after the app's on iOS, with the same description", async () => {
  await openScreen('ios');
  await uploadLog('gone');
  // Deleting the watch's file is the last step on iOS, after its own request has succeeded, so
  // both requests have been made by then.
  await waitForDeletion(watchLogPath);
  expect(await getDescriptions()).toEqual(['gone', 'gone(watch)']);
});

// The two failures differ in what they leave behind. `100%` is refused before anything starts, so
// the chosen file stays. A failed request comes after the model has cleared the file, so only the
// description `all` is left.
it("keeps the user's description if it contains forbidden characters or the upload fails", async () => {
  await openScreen('android');
  await uploadLog('100%');
  expect(sendLog).not.toHaveBeenCalled();
  expect(getScreenText()).toContain(`100% | Log files | ${logName}`);
  await enterText('all');
  sendLog.mockRejectedValue(new CloudFailure({ message: 'away' }));
  await tap('Upload Log');
  await waitUntil(() => !isUploading());
  expect(sendLog).toHaveBeenCalledTimes(1);
  expect(getScreenText()).toContain('all | Log files | Choose a log file');
  expect(jest.mocked(toast.toastShort).mock.calls).toEqual([
    [DESCRIPTION_HINT],
    ['Failed to upload the log'],
  ]);
});

it('uploads nothing if the user has reset the selection', async () => {
  await openScreen('android');
  // The empty description keeps the button disabled, so this only selects the file. After the
  // reset it's the other way round: there is a description but no file.
  await uploadLog('');
  await tap(logName);
  expect(document.querySelector('[aria-checked=true]')?.textContent).toBe(logName);
  await tap('RESET');
  await enterText('it stops');
  await tap('Upload Log');
  expect([archivedNames, sendLog.mock.calls]).toEqual([[], []]);
});

it.each([
  ['a user who has closed the screen', false, [['Log uploaded successfully']]],
  ['nobody if another user has signed in', true, []],
])('shows the result of the upload to %s', async (_, isNextUserSignedIn, expected) => {
  await openScreen('android');
  // Closes the screen while the request is running. The message depends on the session and not on
  // the screen, so it's still shown unless a new session has started.
  sendLog.mockImplementation(() => {
    cleanup();
    if (isNextUserSignedIn) startUserSession();
  });
  await uploadLog('slow');
  await waitForDeletion(`/cache/${archivedNames[0]?.length}.gz`);
  expect(jest.mocked(toast.toastShort).mock.calls).toEqual(expected);
});

it('fails if the phone never finishes compressing, and keeps the description', async () => {
  await openScreen('android');
  const archiveLogs = jest.mocked(Iot.appManager.gzipCompressFile);
  archiveLogs.mockReturnValue(new Promise(() => {}));
  await startUpload('slow');
  // The 60 second timeout starts with the call of the compressor. Moving the clock before that
  // would have no effect on it.
  await waitUntil(() => archiveLogs.mock.calls.length > 0);
  expect(isUploading()).toBe(true);
  await advanceTime(60_000);
  await waitUntil(() => !isUploading());
  expect(getScreenText()).toContain('slow | Log files | Choose a log file');
});

it("uses the existing log files if the watch doesn't respond", async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(true);
  // The promise never settles, so only the timeout can end the wait. The files listed when the
  // screen opened are then offered.
  jest.spyOn(Iot.devicesManager, 'requestLogUpload').mockReturnValue(new Promise(() => {}));
  await openScreen('android');
  expect(getScreenText()).toContain('Log files | Loading...');
  await advanceTime(30_000);
  await tap('Choose a log file');
  await waitUntil(() => getScreenText().startsWith(`Log files | ${logName}`));
});

it('uses the default log folders on Android unless the native modules have others', async () => {
  jest.replaceProperty(phone, 'os', 'android');
  expect(await getAppLogFolder()).toBe(`${FileStore.sharedFolder}/watchband`);
  // Without these native methods, the folder functions must fall back to fixed paths.
  jest.replaceProperty(Iot, 'appManager', { ...Iot.appManager, getLogFolder: undefined });
  jest.replaceProperty(Iot, 'devicesManager', { ...Iot.devicesManager, getWatchLogFolder: undefined });
  expect([await getAppLogFolder(), await getWatchLogFolder()]).toEqual([
    '/storage/emulated/0/watchband',
    '/storage/emulated/0/WatchLog',
  ]);
});
