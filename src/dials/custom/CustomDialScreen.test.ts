import { createTestNavigation } from '../../app/navigation/testing';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { createFaceRecord, createWatchFaces, FIRST_MODEL_WATCH, waitForUpdates } from '../testing';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';
import { toCustomFaceImage } from './createCustomFaceJob';
import { getStoredDesign } from './customFaceDesign';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: jest.fn(),
  deleteImageFile: jest.fn(),
}));
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').createTestFileStore(),
    createFilePart: async () => new Blob(),
  },
}));

const listImages = () => FileStore.list(`${FileStore.documentsFolder}/dial`);
const CUSTOM_FACE_SLOT = '[5, "0"]';

const cloudRecord = createFaceRecord(77, { customIndex: CUSTOM_INDEX });
let cloudRecords: FaceRecord[];
const requestImage = mockRequest('_onGetCustomDial', () => ({ list: cloudRecords }));
const uploadMock = mockRequest('_onUpdateCustomDial', () => cloudRecords.splice(0, 1, cloudRecord));
const deleteMock = mockRequest('_onDeleteCustomDial', () => undefined);

beforeEach(async () => {
  cloudRecords = [];
  TouchFilter.timeMap.clear();
  await FileStore.write('picked', 'a picture');
  jest.mocked(pickImage).mockResolvedValue('picked');
  const cache = DataCache.getInstance();
  await cache.whenLoaded;
  cache.saveCustomFaceDrafts({});
  cache.saveInstalledCustomFaces({});
});

let openScreens: CustomDialScreen[] = [];
afterEach(async () => {
  for (const screen of openScreens) screen.onUnmount();
  openScreens = [];
  await waitForUpdates();
});

async function openEditor(slot = '[1, "0"]', userId = FIRST_MODEL_WATCH.userId) {
  const { watchFaces } = await createWatchFaces({ ...FIRST_MODEL_WATCH, userId }, { slot });
  await watchFaces.syncCustomFace();
  // Pending uploads also run in the meantime.
  await waitForUpdates();
  const navigation = createTestNavigation<CustomDialParams>({ watchFaces });
  const screen = new CustomDialScreen(navigation);
  screen.onMount();
  openScreens.push(screen);
  await waitForUpdates();
  return { watchFaces, screen, navigation };
}

async function addPhoto(screen: CustomDialScreen): Promise<void> {
  jest.useFakeTimers();
  screen._onSelectType(false);
  await jest.advanceTimersByTimeAsync(600);
  jest.useRealTimers();
}

async function installFace(screen: CustomDialScreen, duringTransfer = () => {}): Promise<void> {
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('1');
  jest.spyOn(Iot.devicesManager, 'galleryStart').mockResolvedValue(undefined);
  TouchFilter.timeMap.clear();
  screen.openInstallDialog();
  expect(screen.state.visibleDialog).toBe('install');
  const installation = screen.install();
  await waitForUpdates();
  duringTransfer();
  appEvents.emit('DialEvent', { type: 'dialed', status: 1 });
  await installation;
}

it('asks whether to save changes, and restores the saved draft with its image', async () => {
  const edits: ((screen: CustomDialScreen) => unknown)[] = [
    (screen) => screen.setColor('#123456', 0),
    (screen) => screen.setStyle(1),
    (screen) => screen.setPosition(1),
    addPhoto,
  ];
  for (const edit of edits) {
    const { screen } = await openEditor();
    await edit(screen);
    screen._editBack();
    expect(screen.state.visibleDialog).toBe('save');
    screen.onUnmount();
  }

  const { screen, navigation } = await openEditor();
  screen._editBack();
  expect(navigation.pop).toHaveBeenCalled();
  await addPhoto(screen);
  screen.setStyle(2);
  await screen.saveDraft();
  screen.onUnmount();
  const { state: savedState } = (await openEditor()).screen;
  expect(savedState.customDialItem).toMatchObject({ defaultSelectIndex: 2, textPositionIndex: 0 });
  expect(await FileStore.readText(savedState.image?.uri ?? '')).toBe('a picture');
});

it('sends the watch face to the watch, uploads it, and removes the draft', async () => {
  const { watchFaces, screen, navigation } = await openEditor();
  await addPhoto(screen);
  await installFace(screen);
  expect(toastShort).toHaveBeenLastCalledWith(Strings('useDia_successful'));
  expect(navigation.pop).toHaveBeenCalled();
  expect(watchFaces.state).toMatchObject({ activeId: '-1', customFace: { icon: cloudRecord.image } });
  expect(getStoredDesign(FIRST_MODEL_WATCH).icons).toEqual([]);
  screen.onUnmount();
  await openEditor();
  expect(await listImages()).toEqual([]);
});

it.each([
  [{ msg: 'too large', message: 'error' }, 'error message: too large'],
  [{ message: 'no network' }, 'error message: no network'],
])("shows the cloud's error message, and keeps the watch face as a draft: %o", async (response, text) => {
  const { screen } = await openEditor();
  await addPhoto(screen);
  uploadMock.mockImplementation(() => {
    throw new CloudFailure(response);
  });
  await installFace(screen);
  expect(toastShort).toHaveBeenLastCalledWith(text);
  screen.onUnmount();
  await waitForUpdates();
  const reopenedScreen = (await openEditor()).screen;
  expect(await FileStore.readText(reopenedScreen.state.image?.uri ?? '')).toBe('a picture');
  reopenedScreen.onUnmount();

  // The next connection starts the upload.
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  expect((await openEditor(CUSTOM_FACE_SLOT)).screen.state.image).toMatchObject({ uri: cloudRecord.image });
  expect((await openEditor(CUSTOM_FACE_SLOT)).screen.isShownOnWatch).toBe(true);
});

it('uploads a watch face even if the user leaves while it is being sent to the watch', async () => {
  const { screen } = await openEditor();
  await addPhoto(screen);
  await installFace(screen, () => screen.onUnmount());
  await waitForUpdates();
  expect(uploadMock).toHaveBeenCalledTimes(1);
  const reopenedScreen = (await openEditor(CUSTOM_FACE_SLOT)).screen;
  expect([reopenedScreen.isShownOnWatch, reopenedScreen.state.image?.uri]).toEqual([true, cloudRecord.image]);
});

it('keeps the image that is being sent if the user opens the editor again', async () => {
  const { screen, navigation } = await openEditor();
  await addPhoto(screen);
  uploadMock.mockRejectedValueOnce(new CloudFailure({ message: 'no network' }));
  await installFace(screen, () => {
    screen.onUnmount();
    const secondScreen = new CustomDialScreen(navigation);
    secondScreen.onMount();
    openScreens.push(secondScreen);
  });
  const [draftImage] = getStoredDesign(FIRST_MODEL_WATCH).icons;
  expect(await FileStore.readText(draftImage?.uri ?? '')).toBe('a picture');
});

/** Sends a photo to the watch while the upload fails. */
async function installWithoutCloud(): Promise<void> {
  const { screen } = await openEditor();
  await addPhoto(screen);
  uploadMock.mockImplementation(() => {
    throw new CloudFailure({ message: 'no network' });
  });
  await installFace(screen);
  screen.onUnmount();
  await waitForUpdates();
}

/** Delays the next upload until the returned function is called. */
function delayUpload(): () => Promise<void> {
  let finishUpload = () => {};
  const uploadFinished = new Promise<void>((resolve) => (finishUpload = resolve));
  uploadMock.mockImplementation(() => uploadFinished.then(() => cloudRecords.splice(0, 1, cloudRecord)));
  return () => {
    finishUpload();
    return waitForUpdates();
  };
}

it("shows a photo that is still being uploaded, and later the cloud's copy", async () => {
  await installWithoutCloud();
  const finishUpload = delayUpload();
  const { screen } = await openEditor(CUSTOM_FACE_SLOT);
  expect([uploadMock.mock.calls.length, screen.isShownOnWatch]).toEqual([2, true]);
  screen.onUnmount();
  await finishUpload();
  const reopenedScreen = (await openEditor(CUSTOM_FACE_SLOT)).screen;
  expect([reopenedScreen.state.image?.uri, reopenedScreen.isShownOnWatch]).toEqual([cloudRecord.image, true]);
});

it('recognizes the watch face on the watch if its colour changed during the upload of its photo', async () => {
  const { watchFaces, screen } = await openEditor();
  await addPhoto(screen);
  const finishUpload = delayUpload();
  const firstInstallation = installFace(screen);
  await waitForUpdates();
  screen.onUnmount();
  const secondScreen = new CustomDialScreen(createTestNavigation<CustomDialParams>({ watchFaces }));
  secondScreen.onMount();
  openScreens.push(secondScreen);
  secondScreen.setColor('#ff0000', 1);
  const secondInstallation = installFace(secondScreen);
  await waitForUpdates();
  await finishUpload();
  await Promise.all([firstInstallation, secondInstallation]);
  secondScreen.onUnmount();
  expect((await openEditor(CUSTOM_FACE_SLOT)).screen.isShownOnWatch).toBe(true);
});

it('shows the photo if the device tab has uploaded it while the store was loading', async () => {
  await installWithoutCloud();
  const storeFaces = await createWatchFaces(FIRST_MODEL_WATCH, { slot: CUSTOM_FACE_SLOT });
  let respondToStore = () => {};
  const delayedResponse = new Promise<{ list: [] }>(
    (resolve) => (respondToStore = () => resolve({ list: [] })),
  );
  requestImage.mockReturnValueOnce(delayedResponse);
  void storeFaces.watchFaces.syncCustomFace();
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  await openEditor(CUSTOM_FACE_SLOT);
  respondToStore();
  await waitForUpdates();
  const screen = new CustomDialScreen(createTestNavigation<CustomDialParams>(storeFaces));
  expect([screen.state.image?.uri, screen.isShownOnWatch]).toEqual([cloudRecord.image, true]);
});

it("doesn't upload a photo that the user has deleted", async () => {
  await installWithoutCloud();
  const { screen } = await openEditor(CUSTOM_FACE_SLOT);
  screen.deleteImage();
  await screen.saveDraft();
  screen.onUnmount();
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  expect([(await openEditor()).screen.state.image, cloudRecords]).toEqual([undefined, []]);
});

it("assumes that the watch shows the cloud's image if this phone hasn't sent a watch face", async () => {
  cloudRecords = [cloudRecord];
  const { screen } = await openEditor(CUSTOM_FACE_SLOT);
  expect(screen.isShownOnWatch).toBe(true);
  screen.setStyle(1);
  expect(screen.isShownOnWatch).toBe(false);
  await screen.saveDraft();
  screen.onUnmount();
  expect((await openEditor(CUSTOM_FACE_SLOT)).screen.isShownOnWatch).toBe(false);
});

it("never uploads a user's photo to the account of the next user", async () => {
  const { screen } = await openEditor();
  await addPhoto(screen);
  await installFace(screen, () => {
    screen.onUnmount();
    startUserSession();
  });
  expect(uploadMock).not.toHaveBeenCalled();
  await openEditor(CUSTOM_FACE_SLOT, '8');
  expect(uploadMock).not.toHaveBeenCalled();
  await openEditor(CUSTOM_FACE_SLOT);
  expect(uploadMock).toHaveBeenCalledTimes(1);
});

it("doesn't confuse the next user's image with a photo uploaded when they signed in", async () => {
  const { screen } = await openEditor();
  await addPhoto(screen);
  uploadMock.mockImplementation(() => {
    startUserSession();
    cloudRecords = [createFaceRecord(78, { customIndex: CUSTOM_INDEX })];
  });
  await installFace(screen);
  screen.onUnmount();
  cloudRecords = [cloudRecord];
  expect((await openEditor(CUSTOM_FACE_SLOT)).screen.isShownOnWatch).toBe(true);
});

it('treats a changed design as not shown on the watch until it is sent', async () => {
  const firstScreen = (await openEditor()).screen;
  await addPhoto(firstScreen);
  await installFace(firstScreen);
  firstScreen.onUnmount();
  const secondScreen = (await openEditor(CUSTOM_FACE_SLOT)).screen;
  expect(secondScreen.isShownOnWatch).toBe(true);
  secondScreen.setStyle(1);
  expect(secondScreen.isShownOnWatch).toBe(false);
  await secondScreen.saveDraft();
  secondScreen.onUnmount();
  const thirdScreen = (await openEditor(CUSTOM_FACE_SLOT)).screen;
  expect(thirdScreen.isShownOnWatch).toBe(false);
  await installFace(thirdScreen);
  expect(thirdScreen.isShownOnWatch).toBe(true);
});

it("doesn't show a user's draft and photo to the next user", async () => {
  const { screen } = await openEditor();
  await addPhoto(screen);
  await screen.saveDraft();
  screen.onUnmount();
  const otherUsersScreen = (await openEditor(undefined, '8')).screen;
  expect(otherUsersScreen.state.image).toBeUndefined();
  otherUsersScreen.onUnmount();
  await waitForUpdates();
  expect(await listImages()).toHaveLength(1);
  expect((await openEditor()).screen.state.image).toBeDefined();
});

it("deletes the cloud's image by its own ID, and only when the draft is saved", async () => {
  cloudRecords = [cloudRecord];
  const { screen } = await openEditor();
  expect(screen.state.image).toEqual({ uri: cloudRecord.image, isFromService: true });
  screen.deleteImage();
  expect(deleteMock).not.toHaveBeenCalled();
  await screen.saveDraft();
  expect(deleteMock).toHaveBeenCalledWith(expect.objectContaining({ dialId: '77' }));
});

it("doesn't delete a new image that has replaced the deleted one", async () => {
  cloudRecords = [cloudRecord];
  const { screen } = await openEditor();
  screen.deleteImage();
  await addPhoto(screen);
  await installFace(screen, () => screen.setColor('#123456', 0));
  await screen.saveDraft();
  expect(deleteMock).not.toHaveBeenCalled();
});

it('stays open if the design has changed during the transfer', async () => {
  const firstScreen = (await openEditor()).screen;
  await addPhoto(firstScreen);
  await firstScreen.saveDraft();
  firstScreen.onUnmount();
  const { screen, navigation } = await openEditor();
  await installFace(screen, () => screen.setColor('#123456', 0));
  await waitForUpdates();
  expect(navigation.pop).not.toHaveBeenCalled();
  expect(await FileStore.readText(screen.state.image?.uri ?? '')).toBe('a picture');
});

it.each([
  ['android', { uri: '/private/a.jpg' }],
  ['ios', 'file:///a.jpg'],
] as const)('sends the image in the format for %s', (os, url) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  const design = { ...getStoredDesign(FIRST_MODEL_WATCH), defaultSelectIndex: 2, textPositionIndex: 2 };
  expect(toCustomFaceImage(FIRST_MODEL_WATCH.pid, { uri: '/private/a.jpg' }, design)).toEqual({
    url,
    positionX: '48',
    positionY: '346',
    isNet: false,
    dialColor: '#FFFFFF',
    styleId: '2',
  });
  osMock.restore();
});
