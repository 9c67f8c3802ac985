import { createTestNavigation } from '../../app/navigation/testing';
import { pickImage } from '../../app/widgets/pictures/pickImage';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { CloudFailure } from '../../cloud/http';
import { startUserSession, type UserSession } from '../../cloud/UserSession';
import { Strings } from '../../i18n/lookup';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { cloudWith, FIRST, faceRecord, facesOf, settle } from '../testing';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';
import { storedLook } from './look';
import { sentPicture } from './pictureJob';

jest.mock('../../cloud/callCloud', () => {
  const ask = jest.fn();
  const askAs = (signIn: UserSession, ...request: unknown[]) => {
    signIn.assertActive();
    return ask(...request);
  };
  return { ...jest.requireActual('../../cloud/callCloud'), callCloud: ask, callCloudAs: askAs };
});
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: jest.fn(),
  deleteImageFile: jest.fn(),
}));
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').testFiles(),
    formPart: async () => new Blob(),
  },
}));

const pictures = () => FileStore.list(`${FileStore.documents}/dial`);
const OWN_PICTURE = '[5, "0"]';

const cloudPicture = faceRecord(77, { customIndex: CUSTOM_INDEX });
const upload = jest.fn();
const remove = jest.fn();
let onCloud: unknown[];

beforeEach(async () => {
  onCloud = [];
  upload.mockReset().mockImplementation(() => onCloud.splice(0, 1, cloudPicture));
  remove.mockReset();
  TouchFilter.timeMap.clear();
  await FileStore.write('picked', 'a picture');
  jest.mocked(pickImage).mockResolvedValue('picked');
  jest.mocked(callCloud).mockImplementation(
    cloudWith({
      _onGetCustomDial: () => ({ list: onCloud }),
      _onUpdateCustomDial: upload,
      _onDeleteCustomDial: remove,
    }) as never,
  );
  const cache = DataCache.getInstance();
  await cache.whenLoaded;
  cache.saveFaceDrafts({});
  cache.saveWaitingFaces({});
  cache.saveTakenFaces({});
});

let editors: CustomDialScreen[] = [];
afterEach(async () => {
  for (const editor of editors) editor.onUnmount();
  editors = [];
  await settle();
});

async function open(place = '[1, "0"]', userId = FIRST.userId) {
  const { faces } = await facesOf({ ...FIRST, userId }, { place });
  await faces.fetchCustomFace();
  // What has waited for the cloud goes up beside.
  await settle();
  const navigation = createTestNavigation<CustomDialParams>({ faces });
  const screen = new CustomDialScreen(navigation);
  screen.onMount();
  editors.push(screen);
  await settle();
  return { faces, screen, navigation };
}

async function pick(screen: CustomDialScreen): Promise<void> {
  jest.useFakeTimers();
  screen._onSelectType(false);
  await jest.advanceTimersByTimeAsync(600);
  jest.useRealTimers();
}

async function send(screen: CustomDialScreen, onTheWay = () => {}): Promise<void> {
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('1');
  jest.spyOn(Iot.devicesManager, 'galleryStart').mockResolvedValue(undefined);
  TouchFilter.timeMap.clear();
  screen.askToSend();
  expect(screen.state.question).toBe('send');
  const sent = screen.send();
  await settle();
  onTheWay();
  appEvents.emit('DialEvent', { type: 'dialed', status: 1 });
  await sent;
}

it('asks whether to keep whatever the user has changed, and finds the draft with its picture again', async () => {
  const changes: ((screen: CustomDialScreen) => unknown)[] = [
    (screen) => screen.changeColour('#123456', 0),
    (screen) => screen.changeStyle(1),
    (screen) => screen.changePosition(1),
    pick,
  ];
  for (const change of changes) {
    const { screen } = await open();
    await change(screen);
    screen._editBack();
    expect(screen.state.question).toBe('save');
    screen.onUnmount();
  }

  const { screen, navigation } = await open();
  screen._editBack();
  expect(navigation.pop).toHaveBeenCalled();
  await pick(screen);
  screen.changeStyle(2);
  await screen.saveDraft();
  screen.onUnmount();
  const { state } = (await open()).screen;
  expect(state.customDialItem).toMatchObject({ defaultSelectIndex: 2, textPositionIndex: 0 });
  expect(await FileStore.readText(state.picture?.uri ?? '')).toBe('a picture');
});

it('keeps the draft from before there were several users for each who was there then', async () => {
  const cache = DataCache.getInstance();
  const uri = `${FileStore.documents}/dial/${FIRST.pid}-1.jpg`;
  await FileStore.write(uri, 'an old picture');
  jest.replaceProperty(cache, 'customDialConfig', { ...cache.customDialConfig, icons: [{ uri }] });
  jest.replaceProperty(cache, 'owners', { unnamed: '7', heirs: ['8'], strava: '' });
  const { screen } = await open();
  await pick(screen);
  await screen.saveDraft();
  screen.onUnmount();
  await settle();
  const shown = async (userId: string) => (await open(undefined, userId)).screen.state.picture?.uri;
  expect(await FileStore.readText((await shown('8')) ?? '')).toBe('an old picture');
  expect(await shown('9')).toBeUndefined();
  jest.restoreAllMocks();
  await FileStore.remove(uri);
});

it('brings the face to the watch and then to the cloud, which replaces the draft', async () => {
  const { faces, screen, navigation } = await open();
  await pick(screen);
  await send(screen);
  expect(toastShort).toHaveBeenLastCalledWith(Strings('useDia_successful'));
  expect(navigation.pop).toHaveBeenCalled();
  expect(faces.state).toMatchObject({ activeId: '-1', customFace: { icon: cloudPicture.image } });
  expect(storedLook(FIRST).icons).toEqual([]);
  screen.onUnmount();
  await settle();
  expect(await pictures()).toEqual([]);
});

it.each([
  [{ msg: 'too large', message: 'error' }, 'error message: too large'],
  [{ message: 'no network' }, 'error message: no network'],
])('ends with the refusal of the cloud, %o, and keeps the face as a draft', async (refusal, text) => {
  const { screen } = await open();
  await pick(screen);
  upload.mockImplementation(() => {
    throw new CloudFailure(refusal);
  });
  await send(screen);
  expect(toastShort).toHaveBeenLastCalledWith(text);
  screen.onUnmount();
  await settle();
  const draft = (await open()).screen;
  expect(await FileStore.readText(draft.state.picture?.uri ?? '')).toBe('a picture');
  draft.onUnmount();

  // The next connection brings it up.
  upload.mockImplementation(() => onCloud.splice(0, 1, cloudPicture));
  expect((await open(OWN_PICTURE)).screen.state.picture).toMatchObject({ uri: cloudPicture.image });
  expect((await open(OWN_PICTURE)).screen.isCurrent).toBe(true);
});

it('brings a face to the cloud also when the user leaves while it travels to the watch', async () => {
  const { screen } = await open();
  await pick(screen);
  await send(screen, () => screen.onUnmount());
  await settle();
  expect(upload).toHaveBeenCalledTimes(1);
  expect(await pictures()).toEqual([]);
  const next = (await open(OWN_PICTURE)).screen;
  expect([next.isCurrent, next.state.picture?.uri]).toEqual([true, cloudPicture.image]);
});

/** Leaves the watch with a photo that the cloud has not taken. */
async function sendWithoutCloud(): Promise<void> {
  const { screen } = await open();
  await pick(screen);
  upload.mockImplementation(() => {
    throw new CloudFailure({ message: 'no network' });
  });
  await send(screen);
  screen.onUnmount();
  await settle();
}

/** The next photo goes up for as long as the cloud doesn't `take` it. */
function slowUpload(): () => Promise<void> {
  let take = () => {};
  const taken = new Promise<void>((resolve) => (take = resolve));
  upload.mockImplementation(() => taken.then(() => onCloud.splice(0, 1, cloudPicture)));
  return () => {
    take();
    return settle();
  };
}

it('waits for no photo that travels to the cloud, and changes nothing in an open editor when it is there', async () => {
  await sendWithoutCloud();
  const take = slowUpload();
  const { screen, navigation } = await open(OWN_PICTURE);
  expect([upload.mock.calls.length, screen.isCurrent]).toEqual([2, true]);
  await take();
  expect([onCloud.length, screen.isCurrent]).toEqual([1, true]);
  screen._editBack();
  expect(navigation.pop).toHaveBeenCalled();
  screen.onUnmount();
  const next = (await open(OWN_PICTURE)).screen;
  expect([next.state.picture?.uri, next.isCurrent]).toEqual([cloudPicture.image, true]);
});

it('knows the face on the watch that got another colour while its photo travelled to the cloud', async () => {
  const { faces, screen } = await open();
  await pick(screen);
  const take = slowUpload();
  const sent = send(screen);
  await settle();
  screen.onUnmount();
  const next = new CustomDialScreen(createTestNavigation<CustomDialParams>({ faces }));
  next.onMount();
  editors.push(next);
  next.changeColour('#ff0000', 1);
  const sentAgain = send(next);
  await settle();
  await take();
  await Promise.all([sent, sentAgain]);
  next.onUnmount();
  expect((await open(OWN_PICTURE)).screen.isCurrent).toBe(true);
});

it('opens with the photo also when the device tab has brought that to the cloud behind the market', async () => {
  await sendWithoutCloud();
  const market = await facesOf(FIRST, { place: OWN_PICTURE });
  let answerMarket = () => {};
  const early = new Promise<undefined>((resolve) => (answerMarket = () => resolve(undefined)));
  jest.mocked(callCloud).mockReturnValueOnce(early);
  void market.faces.fetchCustomFace();
  upload.mockImplementation(() => onCloud.splice(0, 1, cloudPicture));
  await open(OWN_PICTURE);
  answerMarket();
  await settle();
  const editor = new CustomDialScreen(createTestNavigation<CustomDialParams>(market));
  expect([editor.state.picture?.uri, editor.isCurrent]).toEqual([cloudPicture.image, true]);
});

it.each(['before', 'during', 'after'])(
  'leaves no photo on the cloud that the user has deleted %s its upload',
  async (moment) => {
    await sendWithoutCloud();
    remove.mockImplementation(() => onCloud.splice(0));
    const take = moment === 'before' ? settle : slowUpload();
    const { screen } = await open(OWN_PICTURE);
    if (moment === 'after') await take();
    screen.deletePicture();
    const saved = screen.saveDraft();
    if (moment === 'during') await take();
    await saved;
    screen.onUnmount();
    upload.mockImplementation(() => onCloud.splice(0, 1, cloudPicture));
    expect([(await open()).screen.state.picture, onCloud]).toEqual([undefined, []]);
  },
);

it("takes the cloud's picture in the kept look for the one on the watch, where this phone has sent none", async () => {
  onCloud = [cloudPicture];
  const { screen } = await open(OWN_PICTURE);
  expect(screen.isCurrent).toBe(true);
  screen.changeStyle(1);
  expect(screen.isCurrent).toBe(false);
  await screen.saveDraft();
  screen.onUnmount();
  expect((await open(OWN_PICTURE)).screen.isCurrent).toBe(false);
});

it("gives no user's photo to the account of the next", async () => {
  const { screen } = await open();
  await pick(screen);
  await send(screen, () => {
    screen.onUnmount();
    startUserSession();
  });
  expect(upload).not.toHaveBeenCalled();
  await open(OWN_PICTURE, '8');
  expect(upload).not.toHaveBeenCalled();
  await open(OWN_PICTURE);
  expect(upload).toHaveBeenCalledTimes(1);
});

it('takes no picture of the next user for the photo that has gone up at their sign-in', async () => {
  const { screen } = await open();
  await pick(screen);
  upload.mockImplementation(() => {
    startUserSession();
    onCloud = [faceRecord(78, { customIndex: CUSTOM_INDEX })];
  });
  await send(screen);
  screen.onUnmount();
  onCloud = [cloudPicture];
  expect((await open(OWN_PICTURE)).screen.isCurrent).toBe(true);
});

it('calls only that face current which the watch has taken, and lets a saved draft be sent', async () => {
  const first = (await open()).screen;
  await pick(first);
  await send(first);
  first.onUnmount();
  const second = (await open(OWN_PICTURE)).screen;
  expect(second.isCurrent).toBe(true);
  second.changeStyle(1);
  expect(second.isCurrent).toBe(false);
  await second.saveDraft();
  second.onUnmount();
  const third = (await open(OWN_PICTURE)).screen;
  expect(third.isCurrent).toBe(false);
  await send(third);
  expect(third.isCurrent).toBe(true);
});

it("keeps one user's draft and photo from the next", async () => {
  const { screen } = await open();
  await pick(screen);
  await screen.saveDraft();
  screen.onUnmount();
  const other = (await open(undefined, '8')).screen;
  expect(other.state.picture).toBeUndefined();
  other.onUnmount();
  await settle();
  expect(await pictures()).toHaveLength(1);
  expect((await open()).screen.state.picture).toBeDefined();
});

it("removes the cloud's picture by its own id, and only when the user keeps the draft", async () => {
  onCloud = [cloudPicture];
  const { screen } = await open();
  expect(screen.state.picture).toEqual({ uri: cloudPicture.image, isFromService: true });
  screen.deletePicture();
  expect(remove).not.toHaveBeenCalled();
  await screen.saveDraft();
  expect(remove).toHaveBeenCalledWith({ dialId: '77' });
});

it("leaves the cloud's new picture alone that has taken the place of the deleted one", async () => {
  onCloud = [cloudPicture];
  const { screen } = await open();
  screen.deletePicture();
  await pick(screen);
  await send(screen, () => screen.changeColour('#123456', 0));
  await screen.saveDraft();
  expect(remove).not.toHaveBeenCalled();
});

it('leaves an editor its photo in which the user has gone on, and deletes what the cloud has of it', async () => {
  const first = (await open()).screen;
  await pick(first);
  await first.saveDraft();
  first.onUnmount();
  const { screen } = await open();
  await send(screen, () => screen.changeColour('#123456', 0));
  await settle();
  expect(await FileStore.readText(screen.state.picture?.uri ?? '')).toBe('a picture');
  remove.mockImplementation(() => onCloud.splice(0));
  screen.deletePicture();
  await screen.saveDraft();
  expect(onCloud).toEqual([]);
});

it.each([
  ['android', { uri: '/private/a.jpg' }],
  ['ios', 'file:///a.jpg'],
] as const)('hands the picture to the watch as %s wants it', (kind, url) => {
  const replaced = jest.replaceProperty(phone, 'kind', kind);
  const look = { ...storedLook(FIRST), defaultSelectIndex: 2, textPositionIndex: 2 };
  expect(sentPicture(FIRST.pid, { uri: '/private/a.jpg' }, look)).toEqual({
    url,
    positionX: '48',
    positionY: '346',
    isNet: false,
    dialColor: '#FFFFFF',
    styleId: '2',
  });
  replaced.restore();
});
