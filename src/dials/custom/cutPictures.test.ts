/*
 * Sends photos to a simulated watch one after another, disturbs each attempt at a random moment,
 * and checks that watch, cloud and editor agree once the trouble is over. A photo is just its
 * name, such as `photo-3`: it's written to a file, passes through the replaced picture functions,
 * and can be read from the watch's face and from `PictureCloud`. The rounds for a model share one
 * watch, one cloud and one `WatchFaces`, so each starts from what the previous one left.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { WatchIdentity } from '../../device/presence/connectTypes';
import {
  addDisconnectedWatch,
  FakeAccount,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  restoreConnection,
  startSession,
  switchBluetooth,
  WATCH,
} from '../../device/testing';
import { FileStore } from '../../platform/FileStore';
import { ScreenModel } from '../../platform/ScreenModel';
import type { FileStoreApi } from '../../platform/storage/FileStoreApi';
import { createRandom } from '../../platform/testing';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { look } from '../testing';
import { WatchFaces } from '../watch/WatchFaces';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';

const PICTURES_PER_MODEL = 60;
/** How long phone and watch take for each answer. */
const DELAYS = [0, 0, 5000, 14_000];

type Callback = (answer: unknown) => void;

/** Keeps the name of the user's picture, which here is all that a picture holds. */
class PictureCloud extends FakeAccount {
  picture = '';

  constructor() {
    super();
    this.delay = 100;
    // Passed on as a function, so the picture is read when `answer` calls it and not when the
    // request is made. Without a picture the list is empty.
    const list = () => {
      const image = `http://files/${this.picture}`;
      return { list: this.picture ? [{ id: 77, customIndex: CUSTOM_INDEX, image }] : [] };
    };
    const take = ({ formData }: { formData: FormData }) => {
      this.picture = String(formData.get('image'));
    };
    Object.assign(this.access, {
      _onGetCustomDial: (_: unknown, ok: Callback, err: Callback) => this.answer(list, ok, err),
      _onUpdateCustomDial: (wish: { formData: FormData }, ok: Callback, err: Callback) =>
        this.answer(() => take(wish), ok, err),
    });
  }
}

const mockCloud = new PictureCloud();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    // Looks up `mockCloud.access` at each use, because Jest moves this mock above the line that
    // creates `mockCloud`.
    return new Proxy({}, { get: (_, name) => Reflect.get(mockCloud.access, name) });
  },
}));
// The form gets the text of the file, so an upload brings the photo's name to `take`.
jest.mock('../../platform/FileStore', () => {
  const files = jest.requireActual('../../platform/storage/testing').testFiles();
  return { FileStore: { ...files, formPart: files.readText } };
});
jest.mock('../../../sim/phone/browser', () => ({
  ...jest.requireActual('../../../sim/phone/browser'),
  shrinkPicture: async (address: string, files: Pick<FileStoreApi, 'readBytes'>) =>
    address.startsWith('http')
      ? address.replace(/.*\//, '')
      : Buffer.from(await files.readBytes(address)).toString(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
// The path is the one that `sendPhoto` writes to.
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: async () => 'picked',
  deleteImageFile: () => {},
}));

const presence = ConnectDevicePresence.getInstance();
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

function silence(operation: string): void {
  pressControl('Phone settings', 'It fails', 'without an answer');
  pressControl('Phone settings', 'Fails to do', operation);
}

/**
 * The test picks from these by name with a seeded generator, so a new or moved entry can change
 * what a seed stands for.
 */
const troubles: Record<string, (watch: WatchIdentity, screen: CustomDialScreen) => unknown> = {
  nothing: () => {},
  'the user leaves': (_, screen) => screen.onUnmount(),
  'the user leaves, and the network is lost': (_, screen) => {
    screen.onUnmount();
    mockCloud.isReachable = false;
  },
  'the network is lost': () => Object.assign(mockCloud, { isReachable: false }),
  'the watch goes away': (watch) => pressOnWatch(watch, 'In reach', 'off'),
  'Bluetooth is switched off': () => switchBluetooth('off'),
  'the watch gives up': () => pressControl('Phone settings', 'Break the file transfer'),
  'nobody says whether the watch is ready': () => silence('paramsNegotiate'),
  'nobody takes the command': () => silence('galleryStart'),
};

/** The picture on the watch that is connected. */
function pictureOnWatch(): string | undefined {
  // The result is undefined if no watch is found, or if its face shows no photo.
  const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
  const watch = controls.find((control) => control.kind === 'watch');
  return watch?.kind === 'watch' ? /photo-\d+/.exec(watch.look().face)?.[0] : undefined;
}

class Market extends ScreenModel<object> {}

async function openEditor(faces: WatchFaces): Promise<CustomDialScreen> {
  const screen = new CustomDialScreen(createTestNavigation<CustomDialParams>({ faces }));
  screen.onMount();
  await pass(100);
  return screen;
}

async function sendPhoto(faces: WatchFaces, photo: string): Promise<CustomDialScreen> {
  // Each photo overwrites the same file, so only the content tells them apart, not the path.
  await FileStore.write('picked', photo);
  const screen = await openEditor(faces);
  screen._onSelectType(false);
  await pass(700);
  TouchFilter.timeMap.clear();
  screen.askToSend();
  expect(screen.state.question).toBe('send');
  // Not awaited, because the caller has to advance the fake timers for it to get on, and wants to
  // disturb it on the way.
  void screen.send();
  return screen;
}

it.each([
  ['first', WATCH],
  ['second', OTHER_WATCH],
])(
  'loses no photo that the %s model shows, wherever its way is cut',
  async (_, watch) => {
    jest.useFakeTimers();
    globalThis.fetch = mockCloud.fetch as never;
    // Both models use the same cloud object, so the photo of the previous run has to go.
    mockCloud.picture = '';
    await resetWatches();
    mockCloud.owners.clear();
    await addDisconnectedWatch(watch);
    startSession(presence);
    await pass(10_000);
    pressOnWatch(watch, 'In reach', 'on');
    const market = new Market({});
    const faces = new WatchFaces(market, { ...watch, userId: '7' }, look);
    await faces.read();

    for (let seed = 1; seed <= PICTURES_PER_MODEL; seed++) {
      // The order of the draws is part of the scenario. Another draw in between would change the
      // rounds that the seeds produce.
      const random = createRandom(seed);
      const name = random.pick(Object.keys(troubles));
      // 0 is listed twice, so about half of the rounds have no delay.
      const delay = random.pick(DELAYS);
      // Grows with the delay, so that a slow transfer can be cut late as well: the limit is 6.5
      // seconds without a delay and 21.5 with 5000 ms.
      const time = random.nextInt(6500 + 3 * delay);
      const before = pictureOnWatch();
      // Stands on both sides of the comparisons below, so a failure prints the round that caused
      // it.
      const story = { seed, name, delay, time };
      pressControl('Phone settings', 'Answers after (ms)', String(delay));
      const screen = await sendPhoto(faces, `photo-${seed}`);
      await pass(time);
      void troubles[name]?.(watch, screen);
      // Leaves time to give up or to finish, up to 72 seconds with the longest delay.
      await pass(30_000 + 3 * delay);
      // An open editor has to be idle again, whatever happened. One that the user left is not
      // checked.
      if (!screen.isUnmounted)
        expect({ story, phase: screen.state.transfer.phase }).toEqual({ story, phase: 'idle' });
      screen.onUnmount();
      // The troubles end before the connection is restored, so that nothing hinders what was left
      // undone.
      pressControl('Phone settings', 'Fails to do', 'nothing');
      pressControl('Phone settings', 'Answers after (ms)', '0');
      mockCloud.isReachable = true;
      await restoreConnection(presence, watch);

      // The device tab asks for it with each connection.
      void faces.fetchCustomFace();
      await pass(1000);
      const shown = pictureOnWatch();
      // A cut transfer may leave the old face, but a changed face has to show this very photo.
      // Without a trouble, it has to arrive.
      if (shown !== before || name === 'nothing')
        expect({ story, shown }).toEqual({ story, shown: `photo-${seed}` });
      // The cloud has to follow the watch: if `photo-5` arrived but its upload was cut, it must be
      // there by now. If it didn't arrive, the cloud must still hold the earlier photo, or
      // nothing.
      expect({ story, cloud: mockCloud.picture }).toEqual({ story, cloud: shown ?? '' });
      const editor = await openEditor(faces);
      expect({ story, isCurrent: editor.isCurrent }).toEqual({ story, isCurrent: shown !== undefined });
      editor.onUnmount();
    }
    // After all the troubles, an undisturbed transfer still has to work. The number lies outside
    // the range of the seeds.
    const last = await sendPhoto(faces, 'photo-1000');
    await pass(15_000);
    last.onUnmount();
    expect([pictureOnWatch(), mockCloud.picture]).toEqual(['photo-1000', 'photo-1000']);
    market.onUnmount();
    presence._connectPresenceRelease();
    // Lets timers that are still pending run out before the next model starts.
    await pass(20_000);
  },
  120_000,
);
