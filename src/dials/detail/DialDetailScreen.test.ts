/*
 * Renders the watch face detail screen against a simulated watch and cloud and checks what the
 * user sees, what the watch is sent and which toast appears. A test creates `watchFaces` for the
 * first or second watch model, opens the screen through `openScreen`, taps buttons by their text,
 * and plays the watch's part by emitting app events. `watchFaces` outlives a rendered screen, so a
 * test can unmount one and open the next with the watch state that the first left behind. Time is
 * simulated, so slow downloads and requests finish only when a test advances the clock.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { toastShort } from '../../app/widgets/toast';
import { mockRequest } from '../../cloud/testing';
import { startActivity } from '../../device/activities';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { setAppState } from '../../platform/testing';
import type { DialItem } from '../faces/DialItem';
import { toStoreFace } from '../faces/faceRecords';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  getShownImages,
  SECOND_MODEL_WATCH,
  testDynamics,
} from '../testing';
import { getFaceFilePath } from '../watch/faceFile';
import type { WatchFaces } from '../watch/WatchFaces';
import { DialDetailScreenView } from './DialDetailScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
// Jest moves `jest.mock` calls above the imports, so the factory can't use imported names and
// loads the test store itself with `requireActual`.
jest.mock('../../platform/FileStore', () => ({
  FileStore: jest.requireActual('../../platform/storage/testing').createTestFileStore(),
}));

// `String` turns an array of IDs into the same comma-separated text that a string has. IDs that
// aren't positive get no record: "-1,21" yields only face 21.
mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .flatMap((id) => (Number(id) > 0 ? createFaceRecord(Number(id)) : [])),
);
// The number of downloads has changed since the store was opened.
const requestDetails = mockRequest('_onGetDialDetail', ({ id }) =>
  createFaceRecord(Number(id), { downloads: 7 }),
);
const addFace = mockRequest('_onAddMyDial', () => undefined);
const deleteFace = mockRequest('_onDeleteDial', () => undefined);
/**
 * Undefined as long as no toast has been shown, which the tests also use to check that the screen
 * stayed silent.
 */
const getLastToast = () => jest.mocked(toastShort).mock.calls.at(-1)?.[0];

beforeEach(() => {
  jest.useFakeTimers();
  // The simulated download writes into the same store that `isFileExists` reads, so a downloaded
  // face counts as present on the phone from then on.
  jest.spyOn(FileStore, 'download').mockImplementation((_, path) => FileStore.write(path, 'a face'));
  jest.spyOn(Iot.devicesManager, 'isFileExists').mockImplementation((path) => FileStore.exists(path));
  jest.spyOn(Iot.devicesManager, 'setDialFilePath').mockResolvedValue(true);
});

/**
 * Puts the file into the wanted state before rendering, because the screen looks for it while it
 * loads the details after mounting. The returned navigation is a mock: `pop` is recorded, but the
 * screen stays mounted.
 */
async function openScreen(
  watchFaces: WatchFaces,
  id: number,
  { isDownloaded = false, relatedFaces = [] as DialItem[] } = {},
) {
  const record = createFaceRecord(id);
  const path = getFaceFilePath(record.file) ?? '';
  // The file is removed explicitly, so that a face which was downloaded earlier doesn't change the
  // buttons that the screen offers.
  if (isDownloaded) await FileStore.write(path, 'a face');
  else await FileStore.remove(path);
  const dialItem = toStoreFace(record, watchFaces.watch.pid, testDynamics);
  const navigation = renderScreen(DialDetailScreenView, { watchFaces, dialItem, relatedFaces });
  // Lets the details request and the file check finish. Only then is the file status known and
  // does the screen show 7 downloads.
  await advanceTime();
  return navigation;
}

/**
 * `act` makes React render the resulting state changes before the test goes on to read the screen.
 */
const emitEvent = (...event: Parameters<typeof appEvents.emit>) => act(async () => appEvents.emit(...event));

// A number and a string are both accepted as 1. The other rows, including a command that rejects,
// must leave face 21 active.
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
    await openScreen(watchFaces, 35);
    expect(getScreenText()).toBe('Face 35 | 9 KB | 7 downloads | Change watch face');
    expect(getShownImages()).toEqual(['http://cloud/35.png']);
    await tap('Change watch face');
    // `selectDial` is the position in `ids`, counted from zero: face 35 is the second of two,
    // hence 1.
    expect(sendCommand).toHaveBeenCalledWith(
      SECOND_MODEL_WATCH.mac,
      '1',
      '{"totalDial":2,"selectDial":1,"supportMaxDialsNum":8,"ids":["21","35"]}',
    );
    expect(getLastToast()).toBe(Strings(text));
    expect(watchFaces.state.activeId).toBe(expectedActiveId);
    expect(getScreenText()).toContain(
      expectedActiveId === '35' ? '| Current watch face' : '| Change watch face',
    );
  },
);

it('activates a watch face from the store on the first watch model, unless the watch is on a call', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "120"]' });
  // Only the first attempt is rejected. Face 1 must stay active after it, and the same button must
  // work for the second attempt.
  const setDialChangeData = jest
    .spyOn(Iot.devicesManager, 'setDialChangeData')
    .mockRejectedValueOnce({ code: '1' });
  const navigation = await openScreen(watchFaces, 120);
  await tap('Change watch face');
  expect([getLastToast(), watchFaces.state.activeId]).toEqual([Strings('watch_on_call'), '1']);

  setDialChangeData.mockResolvedValue(undefined);
  await tap('Change watch face');
  expect(setDialChangeData).toHaveBeenLastCalledWith(FIRST_MODEL_WATCH.mac, '6');
  expect(watchFaces.state.activeId).toBe('120');
  // A store face leaves the screen open after activation, whereas face 3 below, one of the watch's
  // own, closes it.
  expect(navigation.pop).not.toHaveBeenCalled();
  cleanup();

  // The watch's own watch faces have their own slots.
  const { pop } = await openScreen(watchFaces, 3);
  await tap('Change watch face');
  expect(setDialChangeData).toHaveBeenLastCalledWith(FIRST_MODEL_WATCH.mac, '3');
  expect(pop).toHaveBeenCalledTimes(1);
});

// The columns are the IDs that the watch reports during the deletion, whether it's connected, its
// response, and the expected toast. An undefined response means that no command may be sent at
// all.
it.each([
  ['has deleted it', '21,35,', true, 1, 'successfully_deleted'],
  ['rejects the command', '21,35,', true, 0, 'delete_failed'],
  ["doesn't have it", '21,22,', true, undefined, 'successfully_deleted'],
  ["isn't connected", '21,35,', false, undefined, undefined],
] as const)(
  'closes and shows the result after deleting a watch face, but not without a connection: the watch %s',
  async (_, idsOnWatch, isConnected, response, expectedText) => {
    // Face 35 isn't on the watch when the screen opens; only the event below reports it. The
    // delete command is therefore sent only if the screen looks at the watch's list after the
    // cloud has answered, not before.
    const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
    const navigation = await openScreen(watchFaces, 35, { isDownloaded: true });
    jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(isConnected);
    jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue(undefined as never);
    sendCommand.mockResolvedValue(response as never);
    // The watch gets another watch face while the cloud deletes this one.
    deleteFace.mockImplementationOnce(() =>
      appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', result: 0, value: idsOnWatch }),
    );
    await tap('Delete');
    expect(sendCommand).toHaveBeenCalledTimes(response === undefined ? 0 : 1);
    // Without a connection, the deletion ends after the cloud step with neither a toast nor a
    // closed screen.
    expect(getLastToast()).toBe(expectedText && Strings(expectedText));
    expect(navigation.pop).toHaveBeenCalledTimes(expectedText ? 1 : 0);
  },
);

it('deletes a watch face once if the user taps again while the cloud is slow', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const deleteFile = jest.spyOn(Iot.devicesManager, 'deleteFile').mockResolvedValue(undefined as never);
  const navigation = await openScreen(watchFaces, 120, { isDownloaded: true });
  // The button is looked up once, and both clicks follow without any time passing, so the second
  // arrives while the cloud request is still pending. The deletion step that the first click sets
  // must stop it.
  const deleteButton = findElement('Delete');
  for (let tapCount = 0; tapCount < 2; tapCount++) fireEvent.click(deleteButton);
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  expect(deleteFace.mock.calls).toEqual([[expect.objectContaining({ idList: ['120'] })]]);
  expect(deleteFile.mock.calls).toEqual([
    [FIRST_MODEL_WATCH.mac, expect.stringMatching(/\/dial\/120\.bin$/)],
  ]);
  expect(navigation.pop).toHaveBeenCalledTimes(1);

  // The screen is still mounted because `pop` is a mock, so it can try again. This time the face
  // remains in the account, and the buttons have to come back.
  deleteFace.mockRejectedValue(new Error('no network'));
  await tap('Delete');
  expect(getScreenText()).toContain('| Delete | Apply');
  expect(getLastToast()).toBe(Strings('delete_failed'));
});

it('asks before it downloads a new watch face, and before it applies one that is on the phone', async () => {
  // One slot must stay free. The custom watch face doesn't need a slot.
  const list = { ids: ['-1', '21'], supportMaxDialsNum: 3 };
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, { list });
  // With "1" the transfer starts at once. The test of the full watch uses "11", which makes it
  // wait for an event.
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('1');
  const navigation = await openScreen(watchFaces, 35);
  // The other activity runs only during the tap. It causes a warning, but the question still
  // appears, because the user may go on regardless.
  const endOtherTransfer = startActivity('transfer');
  await tap('Download and apply');
  endOtherTransfer();
  expect(getLastToast()).toBe(Strings('device_gallery_error'));
  expect(getScreenText()).toBe('Are you sure you want to download this watch face? | NO | YES');
  await tap('NO');
  expect(FileStore.download).not.toHaveBeenCalled();
  await tap('Download and apply', 'YES');
  expect(addFace).toHaveBeenCalledWith(expect.objectContaining({ id: '35', pid: SECOND_MODEL_WATCH.pid }));
  await emitEvent('DialEvent', { type: 'dialing', progress: 42, totalLen: 9 });
  expect(getScreenText()).toBe('Sending file… Please wait. | 42%');
  // This is the back key of the simulated phone. The transfer continues.
  fireEvent.keyDown(document.body, { key: 'Escape' });
  await advanceTime();
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  // The failed transfer comes after the download, so the file is on the phone now and the button
  // changes to "Apply".
  await emitEvent('DialEvent', { type: 'dialed', status: 2 });
  expect(getLastToast()).toBe(Strings('dia_failed'));

  await tap('Apply');
  expect(getScreenText()).toBe('Are you sure you want to use this watch face? | NO | YES');
  // Drops the calls of the failed transfer, so that the first recorded call below belongs to the
  // second one.
  sendCommand.mockClear();
  await tap('YES');
  // The old ID is "0" because no face is replaced. When one is, its own ID is sent, as with 22 in
  // the next test.
  expect(JSON.parse(sendCommand.mock.calls[0]?.[2] ?? '')).toMatchObject({ oldDialId: '0', newDialId: '35' });
  await emitEvent('DialEvent', { type: 'dialed', status: 1 });
  expect(getLastToast()).toBe(Strings('useDia_successful'));
  // Tapping the button of the active face must change nothing.
  await tap('Current watch face');
  expect(getScreenText()).toContain('| Current watch face');
  // The second transfer used the file from the first attempt, so there was no further download.
  expect(FileStore.download).toHaveBeenCalledTimes(1);
});

it('replaces the selected watch face on a full watch, even if the watch is busy at first', async () => {
  // Apart from the custom face there are three faces on a watch for four, which leaves only the
  // slot that must stay free. The watch therefore counts as full.
  const ids = ['-1', '21', '22', '23'];
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids, supportMaxDialsNum: 4 },
  });
  await openScreen(watchFaces, 35);
  await tap('Download and apply');
  expect(getScreenText()).toBe(
    'Replace a watch face | There is no space left on the watch. Choose the watch face that you want to replace. | ' +
      'Face 21 | Face 22 | Face 23 | CANCEL | Replace',
  );

  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('11');
  expect(getSelectedOptions()).toEqual(['Face 21']);
  // Cancelling and opening the dialog again must still allow another choice than the first face,
  // which is preselected.
  await tap('CANCEL', 'Download and apply', 'Face 22');
  expect(getSelectedOptions()).toEqual(['Face 22']);
  await tap('Replace');
  // The watch is busy, so the command has to wait until the event reports that the negotiation has
  // ended with "1".
  expect(sendCommand).not.toHaveBeenCalled();
  await emitEvent('UpdateEvent', { category: 'NegotiationEnd', value: '1' });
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
  await emitEvent('DialEvent', { type: 'dialed', status: 1 });
  // Face 35 takes the position of face 22 instead of being appended, and becomes the active one.
  expect(watchFaces.state).toMatchObject({ ids: ['-1', '21', '35', '23'], activeId: '35' });
  cleanup();

  // A watch face that is already on the phone needs space, too.
  await openScreen(watchFaces, 36, { isDownloaded: true });
  await tap('Apply', 'YES');
  expect(getScreenText()).toMatch(/^Replace a watch face/);
  // The user deletes a watch face on the watch.
  await emitEvent('ChangeDiaEvent', { category: 'ChangeDiaEvent', result: 0, value: '21,23,' });
  // Two faces on a watch for four leave enough space, so the dialog closes by itself. The face
  // isn't installed until the user asks again.
  expect(getScreenText()).toMatch(/ \| Delete \| Apply$/);
});

describe('when the user taps a suggested watch face', () => {
  // Face 35 is in the list although the tests open it first, because the screen itself must leave
  // out the face that it's showing.
  const relatedFaces = [35, 36, 37].map((id) =>
    toStoreFace(createFaceRecord(id), SECOND_MODEL_WATCH.pid, testDynamics),
  );

  it('scrolls back to the top', async () => {
    const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
    const { customFace } = watchFaces.state;
    await openScreen(watchFaces, 35, { relatedFaces: [customFace, ...relatedFaces] });
    // The custom watch face isn't suggested.
    expect(getScreenText()).toMatch(/ \| You may also like \| Face 36 \| Face 37 \| Download and apply$/);
    // Looks the list up anew for every check, starting from face 36, which stays a suggestion
    // after face 37 is opened.
    const getList = () => findElement('Face 36').closest('[class*="overflowY"]') as HTMLElement;
    getList().scrollTop = 300;
    // Proves that the position was really kept, so that the 0 below can only result from opening
    // the other face.
    expect(getList().scrollTop).toBe(300);
    await tap('Face 37');
    expect(screen.queryByLabelText('Face 37')).toBeNull();
    expect(getList().scrollTop).toBe(0);
  });

  it('shows no button until its details have been loaded, and ignores them if the user has gone back', async () => {
    const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
    await openScreen(watchFaces, 35, { isDownloaded: true, relatedFaces });
    const firstText = 'Face 35 | 9 KB | 7 downloads | You may also like | Face 36 | Face 37 | Delete | Apply';
    expect(getScreenText()).toBe(firstText);
    // Only the next request, the one for face 36, takes three seconds. Face 35 gets its details
    // without delay again.
    requestDetails.mockImplementationOnce(async () => {
      await new Promise((resolve) => setTimeout(resolve, 3000));
      return createFaceRecord(36);
    });
    await tap('Face 36');
    expect(getScreenText()).toBe('Face 36 | 9 KB | 1 downloads | You may also like | Face 35 | Face 37');
    await tap('Face 35');
    // The late answer for face 36 arrives while face 35 is shown. Its ID no longer matches, so it
    // must change neither the details nor the buttons.
    await advanceTime(3000);
    expect(getScreenText()).toBe(firstText);
  });
});

it('shows that the watch was disconnected, but not if this has happened in the background', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  await openScreen(watchFaces, 120);
  for (const appState of ['background', 'active'] as const) {
    // In the second round this checks the first one: the disconnection in the background must not
    // have shown a toast.
    expect(toastShort).not.toHaveBeenCalled();
    setAppState(appState);
    for (const connected of [true, false])
      appEvents.emit('ConnectEvent', { mac: FIRST_MODEL_WATCH.mac, connected });
  }
  expect(getLastToast()).toBe(Strings('connect_device_tip'));
});

describe('when the user leaves the screen', () => {
  // Leaving can't guarantee that the download stops in time, so both endings are tested: it
  // rejects, or it still writes the file.
  it.each([
    ['stops at once', () => Promise.reject(new Error('aborted'))],
    ['has just finished', (path: string) => FileStore.write(path, 'a face')],
  ])(
    "aborts the download and doesn't add the watch face to an account if the download %s",
    async (_, finishDownload) => {
      const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
      await openScreen(watchFaces, 35);
      let signal: AbortSignal | undefined;
      // The download takes two seconds, so the screen is unmounted in the middle of it. The signal
      // is kept to check that unmounting aborts it.
      jest.mocked(FileStore.download).mockImplementation(async (_url, path, options) => {
        signal = options?.signal;
        await new Promise((resolve) => setTimeout(resolve, 2000));
        await finishDownload(path);
      });
      await tap('Download and apply', 'YES');
      cleanup();
      await advanceTime(5000);
      expect(signal?.aborted).toBe(true);
      expect(addFace).not.toHaveBeenCalled();
      expect(toastShort).not.toHaveBeenCalled();
    },
  );

  it("doesn't close another screen after the watch face has been deleted", async () => {
    const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
    const navigation = await openScreen(watchFaces, 120, { isDownloaded: true });
    // A plain click returns before the cloud has answered, so the screen is unmounted while the
    // deletion is running. The result is still announced, but `pop` would now close whichever
    // screen the user has moved on to.
    fireEvent.click(findElement('Delete'));
    cleanup();
    await advanceTime();
    expect(getLastToast()).toBe(Strings('successfully_deleted'));
    expect(navigation.pop).not.toHaveBeenCalled();
  });

  it("doesn't repeat a failed request to add the watch face to the account", async () => {
    const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
    await openScreen(watchFaces, 35);
    // Unmounts the screen while the request is under way and then fails it. A failed request is
    // normally sent once more, but by then another user may be signed in, so the second attempt
    // must stop before it reaches the cloud.
    addFace.mockImplementation(async () => {
      cleanup();
      throw new Error('no network');
    });
    await tap('Download and apply', 'YES');
    expect(addFace).toHaveBeenCalledTimes(1);
  });
});
