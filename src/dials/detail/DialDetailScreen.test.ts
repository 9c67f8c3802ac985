import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { mockRequest } from '../../cloud/testing';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { setAppState } from '../../platform/testing';
import { toStoreFace } from '../faces/faceRecords';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  SECOND_MODEL_WATCH,
  testDynamics,
  waitForUpdates,
} from '../testing';
import type { WatchFaces } from '../watch/WatchFaces';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../platform/FileStore', () => ({
  FileStore: jest.requireActual('../../platform/storage/testing').createTestFileStore(),
}));

mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .flatMap((id) => (Number(id) > 0 ? createFaceRecord(Number(id)) : [])),
);
mockRequest('_onGetDialDetail', ({ id }) => createFaceRecord(Number(id)));
const addFace = mockRequest('_onAddMyDial', () => undefined);
const deleteFace = mockRequest('_onDeleteDial', () => undefined);
const getLastToast = () => jest.mocked(toastShort).mock.calls.at(-1)?.[0];

beforeEach(() => {
  TouchFilter.timeMap.clear();
  jest.mocked(toastShort).mockClear();
  jest.spyOn(FileStore, 'download').mockImplementation((_, path) => FileStore.write(path, 'a face'));
  jest.spyOn(Iot.devicesManager, 'isFileExists').mockResolvedValue(false);
  jest.spyOn(Iot.devicesManager, 'setDialFilePath').mockResolvedValue(true);
});

async function openScreen(watchFaces: WatchFaces, id: number) {
  const dialItem = toStoreFace(createFaceRecord(id), watchFaces.watch.pid, testDynamics);
  const navigation = createTestNavigation<DialDetailParams>({ watchFaces, dialItem, relatedFaces: [] });
  const screen = new DialDetailScreen(navigation, testDynamics);
  screen.onMount();
  await waitForUpdates();
  return { screen, navigation };
}

it.each([
  [1, 'change_dia_sucessful', '35'],
  ['1', 'change_dia_sucessful', '35'],
  [0, 'dia_failed', '21'],
  [undefined, 'dia_failed', '21'],
  ['silence', 'dia_failed', '21'],
] as const)(
  'activates another watch face only if the watch responds with 1: %o',
  async (response, text, expectedActiveId) => {
    const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
      list: { ids: ['21', '35'] },
    });
    sendCommand.mockImplementation(async () => {
      if (response === 'silence') throw { code: '10' };
      return response as never;
    });
    const { screen } = await openScreen(watchFaces, 35);
    await screen.activateFace();
    expect(sendCommand).toHaveBeenCalledWith(
      SECOND_MODEL_WATCH.mac,
      '1',
      '{"totalDial":2,"selectDial":1,"supportMaxDialsNum":8,"ids":["21","35"]}',
    );
    expect(getLastToast()).toBe(Strings(text));
    expect(watchFaces.state.activeId).toBe(expectedActiveId);
  },
);

it('activates a watch face from the store on the first watch model, unless the watch is on a call', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "120"]' });
  const setDialChangeData = jest
    .spyOn(Iot.devicesManager, 'setDialChangeData')
    .mockRejectedValueOnce({ code: '1' });
  const { screen, navigation } = await openScreen(watchFaces, 120);
  await screen.activateFace();
  expect([getLastToast(), watchFaces.state.activeId]).toEqual([Strings('watch_on_call'), '1']);

  setDialChangeData.mockResolvedValue(undefined);
  await screen.activateFace();
  expect(setDialChangeData).toHaveBeenLastCalledWith(FIRST_MODEL_WATCH.mac, '6');
  expect(watchFaces.state.activeId).toBe('120');
  expect(navigation.pop).not.toHaveBeenCalled();
});

it.each([
  ['has deleted it', ['21', '35'], true, 1, 'successfully_deleted'],
  ['rejects the command', ['21', '35'], true, 0, 'delete_failed'],
  ["doesn't have it", ['21', '22'], true, undefined, 'successfully_deleted'],
  ["isn't connected", ['21', '35'], false, undefined, undefined],
] as const)(
  'closes and shows the result after deleting a watch face, but not without a connection: the watch %s',
  async (_, ids, isConnected, response, expectedText) => {
    const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
      list: { ids: [...ids] },
    });
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
    jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue(undefined as never);
    sendCommand.mockResolvedValue(response as never);
    const { screen, navigation } = await openScreen(watchFaces, 35);
    await screen.deleteFace();
    expect(sendCommand).toHaveBeenCalledTimes(response === undefined ? 0 : 1);
    expect(getLastToast()).toBe(expectedText && Strings(expectedText));
    expect(navigation.pop).toHaveBeenCalledTimes(expectedText ? 1 : 0);
  },
);

it('deletes a watch face once if the user taps again while the cloud is slow', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const { screen, navigation } = await openScreen(watchFaces, 120);
  const deletions = [screen.deleteFace(), screen.deleteFace()];
  expect(screen.state.deletionStep).toBe('cloud');
  await Promise.all(deletions);
  expect(deleteFace).toHaveBeenCalledTimes(1);
  expect(navigation.pop).toHaveBeenCalledTimes(1);

  deleteFace.mockRejectedValue(new Error('no network'));
  await screen.deleteFace();
  expect([screen.state.deletionStep, getLastToast()]).toEqual([undefined, Strings('delete_failed')]);
});

it('replaces the selected watch face on a full watch, even if the watch is busy at first', async () => {
  const ids = ['-1', '21', '22', '23'];
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids, supportMaxDialsNum: 4 },
  });
  const { screen } = await openScreen(watchFaces, 35);
  await screen.openDownloadDialog();
  expect(screen.state).toMatchObject({ visibleDialog: 'replace', replaceDialId: '21' });
  expect(screen.replaceableFaces.map(({ id }) => id)).toEqual(['21', '22', '23']);

  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('11');
  screen.selectFaceToReplace('22');
  void screen.downloadAndReplace();
  await waitForUpdates();
  expect(sendCommand).not.toHaveBeenCalled();
  appEvents.emit('UpdateEvent', { category: 'NegotiationEnd', value: '1' });
  await waitForUpdates();
  const [, code, params] = sendCommand.mock.calls[0] ?? [];
  expect([code, JSON.parse(params ?? '')]).toEqual([
    '4',
    {
      oldDialId: '22',
      newDialId: '35',
      filePath: expect.stringMatching(/\/dial\/35\.bin$/),
      pid: SECOND_MODEL_WATCH.pid,
    },
  ]);
  appEvents.emit('DialEvent', { type: 'dialed', status: 1 });
  await waitForUpdates();
  expect(watchFaces.state).toMatchObject({ ids: ['-1', '21', '35', '23'], activeId: '35' });
});

it('shows that the watch was disconnected, but not if this has happened in the background', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const { screen } = await openScreen(watchFaces, 120);
  for (const appState of ['background', 'active'] as const) {
    expect(toastShort).not.toHaveBeenCalled();
    setAppState(appState);
    for (const connected of [true, false])
      appEvents.emit('ConnectEvent', { mac: FIRST_MODEL_WATCH.mac, connected });
  }
  expect(getLastToast()).toBe(Strings('connect_device_tip'));
  screen.onUnmount();
});

describe('when the user leaves the screen', () => {
  it.each([
    ['stops at once', () => Promise.reject(new Error('aborted'))],
    ['has just finished', (path: string) => FileStore.write(path, 'a face')],
  ])(
    "aborts the download and doesn't add the watch face to an account if the download %s",
    async (_, finishDownload) => {
      const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
      const { screen } = await openScreen(watchFaces, 35);
      let signal: AbortSignal | undefined;
      jest.mocked(FileStore.download).mockImplementation(async (_url, path, options) => {
        signal = options?.signal;
        await waitForUpdates();
        await finishDownload(path);
      });
      const installPromise = screen.downloadAndInstall();
      screen.onUnmount();
      await installPromise;
      await waitForUpdates();
      await waitForUpdates();
      expect(signal?.aborted).toBe(true);
      expect(addFace).not.toHaveBeenCalled();
      expect(toastShort).not.toHaveBeenCalled();
    },
  );

  it("doesn't close another screen after the watch face has been deleted", async () => {
    const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
    const { screen, navigation } = await openScreen(watchFaces, 120);
    const deletePromise = screen.deleteFace();
    screen.onUnmount();
    await deletePromise;
    expect(getLastToast()).toBe(Strings('successfully_deleted'));
    expect(navigation.pop).not.toHaveBeenCalled();
  });

  it("doesn't repeat a failed request to add the watch face to the account", async () => {
    const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
    const { screen } = await openScreen(watchFaces, 35);
    addFace.mockImplementation(async () => {
      screen.onUnmount();
      throw new Error('no network');
    });
    await screen.downloadAndInstall();
    await waitForUpdates();
    expect(addFace).toHaveBeenCalledTimes(1);
  });
});
