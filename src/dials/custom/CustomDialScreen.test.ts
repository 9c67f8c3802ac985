/*
 * Exercises the custom watch face editor through its rendered view, from choosing an image and a
 * time design to the transfer, the upload and the saved draft. Helpers open the editor, tap texts
 * and emit the transfer events, and the tests then read the screen, the stored design, the image
 * files and the cloud requests. The cloud is the array cloudRecords, which the request mocks read
 * and change. Storage persists between editors within a test, so reopening one shows what was
 * really saved, and beforeEach empties it for the next test.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  getSelectedOptions,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { startActivity } from '../../device/activities';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  getShownImages,
  SECOND_MODEL_WATCH,
  showAppImages,
} from '../testing';
import type { WatchFaces } from '../watch/WatchFaces';
import { CustomDialScreenView } from './CustomDialScreenView';
import { toCustomFaceImage } from './createCustomFaceJob';
import { getStoredDesign } from './customFaceDesign';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: jest.fn(),
  deleteImageFile: jest.fn(),
}));
// The factory loads its helper with requireActual because Jest moves the mock above the imports,
// whose bindings it can't use.
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').createTestFileStore(),
    // The uploaded part is empty, so these tests can only check whether and when an upload
    // happens, not the bytes it sends.
    createFilePart: async () => new Blob(),
  },
}));

const imageFolder = `${FileStore.documentsFolder}/dial`;
const listImages = () => FileStore.list(imageFolder);
/**
 * With this slot the custom watch face counts as the active one, which isShownOnWatch requires.
 * The default slot of openEditor makes another watch face active.
 */
const CUSTOM_FACE_SLOT = '[5, "0"]';
const PHOTO = 'a picture';
/** The URL from `URL.createObjectURL` in these tests. */
const PHOTO_URL = `blob:${PHOTO.length}`;

/**
 * The ID 77 comes back as the string '77' when the editor asks the cloud to delete this image.
 */
const cloudRecord = createFaceRecord(77, { customIndex: CUSTOM_INDEX });
/**
 * The mocks below read this variable when they are called, so a test may assign a new array as
 * well as change the current one.
 */
let cloudRecords: FaceRecord[];
const requestImage = mockRequest('_onGetCustomDial', () => ({ list: cloudRecords }));
/**
 * Replaces the first record, or adds one if the list is empty, so that an upload never leaves two
 * custom watch faces.
 */
const uploadMock = mockRequest('_onUpdateCustomDial', () => cloudRecords.splice(0, 1, cloudRecord));
const deleteMock = mockRequest('_onDeleteCustomDial', () => void cloudRecords.splice(0));

// Drafts, installed faces and image files would otherwise pass from one test to the next. The
// installed faces matter most, because the editor only falls back to the cloud's image when none
// is stored for the watch.
beforeEach(async () => {
  cloudRecords = [];
  for (const name of await listImages()) await FileStore.remove(`${imageFolder}/${name}`);
  await FileStore.write('picked', PHOTO);
  jest.mocked(pickImage).mockResolvedValue('picked');
  const cache = DataCache.getInstance();
  await cache.whenLoaded;
  cache.saveCustomFaceDrafts({});
  cache.saveInstalledCustomFaces({});
  jest.useFakeTimers();
  // The URL depends on the size alone: the 9 characters of PHOTO give "blob:9". It's therefore the
  // same after each reopening, and can be compared with PHOTO_URL.
  URL.createObjectURL = (image) => `blob:${(image as Blob).size}`;
  URL.revokeObjectURL = () => {};
});

// Time passes after the editor is unmounted, so that pending timers and uploads run before the
// next test resets the storage.
afterEach(async () => {
  cleanup();
  await advanceTime();
});

/** Closes the previous editor and opens a new one. */
async function openEditor(
  slot = '[1, "0"]',
  userId = FIRST_MODEL_WATCH.userId,
  watch: WatchFaces['watch'] = FIRST_MODEL_WATCH,
) {
  // Only one editor may be in the document, because the helpers search all of it.
  cleanup();
  await advanceTime();
  // A new WatchFaces object keeps nothing in memory from the previous editor, so a draft or an
  // installed face that appears afterwards must come from storage.
  const { watchFaces } = await createWatchFaces({ ...watch, userId }, { slot, list: { ids: ['-1'] } });
  // The editor picks its initial image in its constructor, so the cloud's image has to be known
  // before the editor is rendered.
  await watchFaces.syncCustomFace();
  // Pending uploads also run in the meantime.
  await advanceTime();
  return { watchFaces, navigation: await reopenEditor(watchFaces) };
}

/**
 * Unlike openEditor, this keeps the same WatchFaces object, including an upload or a request that
 * is still running in it.
 */
async function reopenEditor(watchFaces: WatchFaces) {
  cleanup();
  const navigation = renderScreen(CustomDialScreenView, { watchFaces });
  await advanceTime();
  return navigation;
}

/** Returns the position, the colour and the image of the time in the preview. */
function getPreviewedTime(): string {
  // Finds the time by its inline style, which has to begin with the left margin. A different order
  // of the style properties would break this selector.
  const time = document.querySelector<HTMLElement>('[style^="left:"]') as HTMLElement;
  // The margins are rounded to whole numbers, so the expected values don't depend on fractions
  // from the layout calculation.
  const [x, y] = [time.style.left, time.style.top].map((margin) => Math.round(Number.parseFloat(margin)));
  const color = time.querySelector('feFlood')?.getAttribute('flood-color');
  return `${x},${y} ${color} ${time.querySelector('img')?.getAttribute('src')}`;
}

/**
 * This is the text of the footer button while the model's isShownOnWatch is true. The separator in
 * front of it means that some other text has to precede it on the screen.
 */
const isShownOnWatch = () => getScreenText().includes('| Current watch face');

/**
 * Dismissing a dialog this way differs from answering NO: in the question about the draft, NO
 * leaves the editor, while this returns to it.
 */
async function tapBesideDialog(): Promise<void> {
  fireEvent.pointerDown(screen.getByTestId('backdrop'));
  await advanceTime();
}

const addPhoto = () => tap('Background', 'Album');

/**
 * The callback runs after the transfer has started and before the watch reports its end, which
 * lets a test leave the editor, reopen it or change the user at that moment.
 */
async function installFace(duringTransfer: () => unknown = () => {}): Promise<void> {
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('1');
  jest.spyOn(Iot.devicesManager, 'galleryStart').mockResolvedValue(undefined);
  // The first tap does nothing if there is no image or if the watch already shows this design, so
  // a test must add or change something before it calls this.
  await tap('Set to current watch face', 'YES');
  await duringTransfer();
  await finishTransfer();
}

/**
 * The event completes the transfer. Only then does the editor store the installed face and begin
 * the upload, for which the extra time is needed.
 */
async function finishTransfer(): Promise<void> {
  await act(async () => appEvents.emit('DialEvent', { type: 'dialed', status: 1 }));
  await advanceTime(500);
}

// Each row changes a single property, so a property missing from the comparison with the stored
// design would fail its own case.
it.each([
  ['colour', ['style', '#FB471F']],
  ['style', ['style', 'style 2']],
  ['position', ['style', 'Position 2']],
  ['image', ['Background', 'Album']],
])('asks whether to save the draft after the user has changed the %s', async (_, taps) => {
  await openEditor();
  await tap(...taps, 'BACK');
  expect(getScreenText()).toBe('Save this draft? | NO | YES');
});

// The fake navigation only counts calls to pop, so the same editor stays mounted and usable after
// it has asked to close. The question also stays visible after NO, and the last tap dismisses it
// without a third call.
it("closes if nothing has changed or the user doesn't save the draft, but not if they tap beside the question", async () => {
  const { navigation } = await openEditor();
  await tap('BACK');
  expect(navigation.pop).toHaveBeenCalledTimes(1);
  await tap('style', 'style 2', 'BACK', 'NO');
  expect(navigation.pop).toHaveBeenCalledTimes(2);
  await tapBesideDialog();
  expect(navigation.pop).toHaveBeenCalledTimes(2);
});

it('restores the saved draft with its image', async () => {
  await openEditor();
  await addPhoto();
  // Each style has its own positions, so it starts with the first one.
  await tap('style', 'Position 2', 'style 3', 'BACK', 'YES');
  await openEditor();
  // The preview shows the image, and so does the button that deletes it.
  expect(getShownImages()).toEqual([PHOTO_URL, PHOTO_URL]);
  expect(await listImages()).toHaveLength(1);
  await tap('style');
  expect(getSelectedOptions()).toEqual(['style', '#FFFFFF', 'Position 1', 'style 3']);
});

// The preview and the watch use different scales: the same position is 17,129 in the first model's
// preview and 48,346 in the data sent to it. Styles are counted from 0 there, so "style 3" is sent
// as '2'.
it.each([
  [
    'first',
    FIRST_MODEL_WATCH,
    'Album',
    { usesCamera: false, size: { width: 410, height: 502 }, isRound: false },
    '17,129 #FB471F deviceDialWatchTextStyleIcon3',
    { styleId: '2', positionX: '48', positionY: '346', dialColor: '#FB471F' },
  ],
  [
    'second',
    SECOND_MODEL_WATCH,
    'Take a photo',
    { usesCamera: true, size: { width: 466, height: 466 }, isRound: true },
    '29,116 #FB471F deviceDialWatch2TextStyleIcon3',
    { styleId: '2', positionX: '77', positionY: '298', dialColor: '#FB471F' },
  ],
])(
  'shows the time in the selected style, position and colour, and sends it to the %s watch model',
  async (_, watch, imageSource, expectedImage, expectedTime, expectedDesign) => {
    showAppImages('deviceDialWatchTextStyleIcon3', 'deviceDialWatch2TextStyleIcon3');
    // Passing undefined selects the default slot and user, so only the watch model differs.
    await openEditor(undefined, undefined, watch);
    await tap('Background', imageSource);
    expect(pickImage).toHaveBeenLastCalledWith(expectedImage);
    await tap('style', 'style 3', 'Position 3', '#FB471F');
    expect(getSelectedOptions()).toEqual(['style', '#FB471F', 'Position 3', 'style 3']);
    expect(getPreviewedTime()).toBe(expectedTime);
    await installFace();
    // The fifth argument of galleryStart is the list of images, which holds one entry for a custom
    // watch face.
    expect(jest.mocked(Iot.devicesManager.galleryStart).mock.lastCall?.[4]).toMatchObject([expectedDesign]);
  },
);

it('still shows the recent colours after the colour picker was closed and another tab was opened', async () => {
  await openEditor();
  const openColorPicker = async () => {
    await tap('style');
    // The first option in the list of colours opens the colour picker instead of selecting a fixed
    // colour.
    fireEvent.click(document.querySelector('[role=radio]') as Element);
    await advanceTime();
  };
  await openColorPicker();
  await tap('Add');
  await tapBesideDialog();
  expect(getSelectedOptions()).toEqual(['style', '#ff0000', 'Position 1', 'style 1']);
  // Selecting black first makes sure that red becomes selected again through the recent colours.
  // Opening the other tab removes the design options from the screen.
  await tap('#000000', 'Background');
  await openColorPicker();
  await tap('#ff0000');
  // The selected colour is marked in the list of recent colours, too.
  expect(getSelectedOptions()).toEqual(['#ff0000']);
});

it("shows an error if the image can't be saved, or if the watch is receiving another file", async () => {
  await openEditor();
  // No file has this name, so saving the image fails. The value applies once, and the next photo
  // is found again.
  jest.mocked(pickImage).mockResolvedValueOnce('a deleted file');
  await addPhoto();
  expect(getScreenText()).toContain('| Failed to get image');

  await addPhoto();
  // The other activity has to last until YES is tapped, because install only finds out then that
  // the watch is busy.
  const endTransfer = startActivity('transfer');
  await tap('Set to current watch face', 'YES');
  endTransfer();
  expect(getScreenText()).toContain('| Other errors');
});

// After the upload the draft has no image any more, but its file remains until an editor is
// mounted and deletes unused images. That's why the editor is opened again before the files are
// counted.
it('sends the watch face to the watch, uploads it, and removes the draft', async () => {
  const { watchFaces, navigation } = await openEditor();
  await addPhoto();
  await installFace(async () => {
    await act(async () => appEvents.emit('DialEvent', { type: 'dialing', progress: 42, totalLen: 9 }));
    expect(getScreenText()).toBe('Sending file… Please wait. | 42%');
  });
  expect(getScreenText()).toContain('| Apply successful');
  expect(navigation.pop).toHaveBeenCalled();
  expect(watchFaces.state).toMatchObject({ activeId: '-1', customFace: { icon: cloudRecord.image } });
  expect(getStoredDesign(FIRST_MODEL_WATCH).icons).toEqual([]);
  await openEditor();
  expect(await listImages()).toEqual([]);
});

// The first response has both fields, and its msg wins: "too large" is shown, not "error". The
// second has no msg, so the general message of the error is used.
it.each([
  [{ msg: 'too large', message: 'error' }, 'error message: too large'],
  [{ message: 'no network' }, 'error message: no network'],
])("shows the cloud's error message, and keeps the watch face as a draft: %o", async (response, text) => {
  await openEditor();
  await addPhoto();
  // The failure lasts beyond this call, so the new attempt made while the editor is reopened fails
  // too, and the draft is still there to be checked.
  uploadMock.mockImplementation(() => {
    throw new CloudFailure(response);
  });
  await installFace();
  expect(getScreenText()).toContain(`| ${text}`);
  await openEditor();
  expect(getShownImages()[0]).toBe(PHOTO_URL);
  cleanup();

  // The next connection starts the upload.
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  await openEditor(CUSTOM_FACE_SLOT);
  expect([getShownImages()[0], isShownOnWatch()]).toEqual([cloudRecord.image, true]);
});

// The rest of install runs on the unmounted editor. It still stores the installed face and uploads
// the photo, but closeScreen then skips the navigation.
it('uploads a watch face even if the user leaves while it is being sent to the watch', async () => {
  await openEditor();
  await addPhoto();
  await installFace(cleanup);
  expect(uploadMock).toHaveBeenCalledTimes(1);
  await openEditor(CUSTOM_FACE_SLOT);
  expect([isShownOnWatch(), getShownImages()[0]]).toEqual([true, cloudRecord.image]);
});

// Mounting the second editor deletes unused images while the stored design doesn't refer to this
// photo yet. The failed upload keeps the photo in the draft, where its file can be read
// afterwards.
it('keeps the image that is being sent if the user opens the editor again', async () => {
  const { watchFaces } = await openEditor();
  await addPhoto();
  uploadMock.mockRejectedValueOnce(new CloudFailure({ message: 'no network' }));
  await installFace(() => reopenEditor(watchFaces));
  const [draftImage] = getStoredDesign(FIRST_MODEL_WATCH).icons;
  expect(await FileStore.readText(draftImage?.uri ?? '')).toBe(PHOTO);
});

/** Sends a photo to the watch while the upload fails. */
async function installWithoutCloud(): Promise<void> {
  await openEditor();
  await addPhoto();
  // Each attempt fails until a test sets another implementation, so the photo stays pending when
  // this function returns.
  uploadMock.mockImplementation(() => {
    throw new CloudFailure({ message: 'no network' });
  });
  await installFace();
  cleanup();
  await advanceTime();
}

/** Delays the next upload until the returned function is called. */
function delayUpload(): () => Promise<void> {
  // The promise's executor runs at once, so this placeholder has been replaced by the real
  // resolver before the function returns.
  let finishUpload = () => {};
  const uploadFinished = new Promise<void>((resolve) => (finishUpload = resolve));
  // The record reaches the cloud only after the delay, so requests made in the meantime still get
  // the old list.
  uploadMock.mockImplementation(() => uploadFinished.then(() => cloudRecords.splice(0, 1, cloudRecord)));
  return () => {
    finishUpload();
    return advanceTime();
  };
}

it("shows a photo that is still being uploaded, and later the cloud's copy", async () => {
  await installWithoutCloud();
  const finishUpload = delayUpload();
  await openEditor(CUSTOM_FACE_SLOT);
  // The first of the two calls is the failed one from installWithoutCloud, and the second was
  // started by opening the editor and is still waiting. Until it ends, the draft's photo is shown.
  expect([uploadMock.mock.calls.length, isShownOnWatch(), getShownImages()[0]]).toEqual([2, true, PHOTO_URL]);
  cleanup();
  await finishUpload();
  await openEditor(CUSTOM_FACE_SLOT);
  expect([getShownImages()[0], isShownOnWatch()]).toEqual([cloudRecord.image, true]);
});

// The upload that belongs to the first installation ends after the second one. The stored
// installed face then has to refer to the cloud's image and still have the new colour, since
// isShownOnWatch compares both.
it('recognizes the watch face on the watch if its colour changed during the upload of its photo', async () => {
  const { watchFaces } = await openEditor();
  await addPhoto();
  const finishUpload = delayUpload();
  await installFace();
  await reopenEditor(watchFaces);
  await tap('style', '#FB471F');
  await installFace();
  await finishUpload();
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(true);
});

it('shows the photo if the device tab has uploaded it while the store was loading', async () => {
  await installWithoutCloud();
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: CUSTOM_FACE_SLOT });
  let respondToStore = () => {};
  const delayedResponse = new Promise<{ list: [] }>(
    (resolve) => (respondToStore = () => resolve({ list: [] })),
  );
  // The delayed, empty answer is meant for the first WatchFaces object, so its request has to
  // start before openEditor sends another. It arrives after the upload and is outdated by then,
  // but must not hide the uploaded image.
  requestImage.mockReturnValueOnce(delayedResponse);
  void watchFaces.syncCustomFace();
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  await openEditor(CUSTOM_FACE_SLOT);
  respondToStore();
  await advanceTime();
  await reopenEditor(watchFaces);
  expect([getShownImages()[0], isShownOnWatch()]).toEqual([cloudRecord.image, true]);
});

// The deleted photo was never in the cloud, so no ID is remembered for deletion. Saving the draft
// without its image is what must stop the pending upload.
it("doesn't upload a photo that the user has deleted", async () => {
  await installWithoutCloud();
  await openEditor(CUSTOM_FACE_SLOT);
  await tap('Delete', 'BACK', 'YES');
  uploadMock.mockImplementation(() => cloudRecords.splice(0, 1, cloudRecord));
  await openEditor();
  expect([getShownImages()[0], cloudRecords]).toEqual([undefined, []]);
});

// With no stored installed face, the editor takes the cloud's image with the stored design as what
// the watch shows.
it("assumes that the watch shows the cloud's image if this phone hasn't sent a watch face", async () => {
  cloudRecords = [cloudRecord];
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(true);
  await tap('style', 'style 2');
  expect(isShownOnWatch()).toBe(false);
  // Saving changes the stored design, on which that assumption rests. saveDraft therefore stores
  // the assumed face first, or the reopened editor would take style 2 for the one on the watch.
  await tap('BACK', 'YES');
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(false);
});

// The session changes before the transfer ends. The photo stays pending for its owner: user 8
// doesn't trigger the upload, and it runs once when the first user is back.
it("never uploads a user's photo to the account of the next user", async () => {
  await openEditor();
  await addPhoto();
  await installFace(() => {
    cleanup();
    startUserSession();
  });
  expect(uploadMock).not.toHaveBeenCalled();
  await openEditor(CUSTOM_FACE_SLOT, '8');
  expect(uploadMock).not.toHaveBeenCalled();
  await openEditor(CUSTOM_FACE_SLOT);
  expect(uploadMock).toHaveBeenCalledTimes(1);
});

// The session changes in the middle of the upload, and record 78 belongs to the next user. If the
// installed face were linked to that record, the first user's editor, which gets record 77, would
// no longer recognize it.
it("doesn't confuse the next user's image with a photo uploaded when they signed in", async () => {
  await openEditor();
  await addPhoto();
  uploadMock.mockImplementation(() => {
    startUserSession();
    cloudRecords = [createFaceRecord(78, { customIndex: CUSTOM_INDEX })];
  });
  await installFace();
  cloudRecords = [cloudRecord];
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(true);
});

it('treats a changed design as not shown on the watch until it is sent', async () => {
  await openEditor();
  await addPhoto();
  await installFace();
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(true);
  await tap('style', 'style 2');
  expect(isShownOnWatch()).toBe(false);
  await tap('BACK', 'YES');
  await openEditor(CUSTOM_FACE_SLOT);
  expect(isShownOnWatch()).toBe(false);
  // The photo is in the cloud by now, so this installation sends the changed design to the watch
  // without another upload.
  await installFace();
  expect(isShownOnWatch()).toBe(true);
});

it("doesn't show a user's draft and photo to the next user, or for the other watch model", async () => {
  await openEditor();
  await addPhoto();
  await tap('BACK', 'YES');
  await openEditor(undefined, '8');
  expect(getShownImages()[0]).toBeUndefined();
  await openEditor(undefined, undefined, SECOND_MODEL_WATCH);
  expect(getShownImages()[0]).toBeUndefined();
  // Mounting the editors of the other user and the other model also deletes unused images, which
  // must spare the file of this draft.
  expect(await listImages()).toHaveLength(1);
  await openEditor();
  expect(getShownImages()[0]).toBe(PHOTO_URL);
});

// The record's own ID is sent, not the '-1' under which the app lists every custom watch face.
// Tapping Delete only changes the editor, so leaving without saving keeps the cloud's image.
it("deletes the cloud's image by its own ID, and only when the draft is saved", async () => {
  cloudRecords = [cloudRecord];
  const { watchFaces } = await openEditor();
  expect(getShownImages()[0]).toBe(cloudRecord.image);
  await tap('Delete');
  expect(getShownImages()[0]).toBeUndefined();
  expect(deleteMock).not.toHaveBeenCalled();
  await tap('BACK', 'YES');
  expect(deleteMock).toHaveBeenCalledWith(expect.objectContaining({ dialId: '77' }));
  expect(watchFaces.state.customFace.icon).not.toBe(cloudRecord.image);
});

/** Changes the colour while the watch isn't ready for the transfer. Later, the watch accepts the previous design. */
async function installAndChangeColor(): Promise<void> {
  jest.spyOn(Iot.devicesManager, 'galleryStart').mockResolvedValue(undefined);
  // This answer keeps the transfer waiting until the NegotiationEnd event below reports '1'. The
  // user can edit the design in between.
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('11');
  await tap('Set to current watch face', 'YES');
  await advanceTime(10_000);
  // The change creates a new design object. install compares it with the one it has sent, and
  // leaves the editor open because they differ.
  await tap('style', '#FB471F');
  await act(async () => appEvents.emit('UpdateEvent', { category: 'NegotiationEnd', value: '1' }));
  await finishTransfer();
}

// Delete remembers ID 77, and the installation of the new photo forgets it again, because the
// upload replaces the old image. The colour change is needed so that BACK asks about the draft at
// all.
it("doesn't delete a new image that has replaced the deleted one", async () => {
  cloudRecords = [cloudRecord];
  await openEditor();
  await tap('Delete');
  await addPhoto();
  await installAndChangeColor();
  await tap('BACK', 'YES');
  expect(deleteMock).not.toHaveBeenCalled();
});

it('stays open if the design has changed during the transfer', async () => {
  await openEditor();
  await addPhoto();
  await tap('BACK', 'YES');
  // The second editor has its own navigation, so the pop caused by saving the draft above isn't
  // counted.
  const { navigation } = await openEditor();
  await installAndChangeColor();
  expect(getScreenText()).toContain('| Apply successful');
  expect(navigation.pop).not.toHaveBeenCalled();
  expect(getShownImages()[0]).toBe(PHOTO_URL);
});

it.each([
  ['android', { uri: '/private/a.jpg' }],
  ['ios', 'file:///a.jpg'],
] as const)('sends the image in the format for %s', (os, url) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  // The index 2 stands for the third style and the third position, which gives the same 48,346 as
  // in the test of the first watch model above.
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

// The path is also encoded: the space in "7 1.jpg" becomes %20.
it('shows an image on phones by its file URI', () => {
  // The extension selects the version for phones. Without it, Jest would import the one for browsers.
  const { useImageUri } = jest.requireActual<typeof import('./useImageUri')>('./useImageUri.ts');
  expect(useImageUri('/files/7 1.jpg')).toBe('file:///files/7%201.jpg');
});
