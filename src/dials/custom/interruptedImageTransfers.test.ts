/*
 * Sends photo after photo to a simulated watch, interrupts each transfer in a randomly chosen way
 * and moment, and then checks that the watch, the cloud and a newly opened editor agree. Photos
 * are reduced to their names, which travel from the picked file through the mocked file and image
 * functions to the watch's face and the upload form. The rounds share one watch, one cloud and one
 * `WatchFaces`, so whatever a failed transfer leaves behind is carried into the next round. Each
 * round therefore has to undo its faults before it reconnects and synchronizes.
 */
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import type { WatchIdentity } from '../../device/presence/connectTypes';
import {
  addDisconnectedWatch,
  FakeWatchCloud,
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
import { createRandomGenerator } from '../../platform/testing';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { testDynamics } from '../testing';
import { WatchFaces } from '../watch/WatchFaces';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';

/**
 * A round can advance the clock by about two minutes: up to 48.5 seconds before the interruption
 * and 72 seconds after it. So many rounds are practical only with fake timers.
 */
const IMAGES_PER_MODEL = 60;
/** Time until phone and watch respond. */
const RESPONSE_DELAYS_MS = [0, 0, 5000, 14_000];

/** A simulated cloud. Images consist only of their name here. */
class ImageCloud extends FakeWatchCloud {
  /**
   * An empty name means that the cloud has no image, and the list of custom faces is then empty.
   */
  imageName = '';
  override delayMs = 100;

  override mockRequests(): void {
    super.mockRequests();
    const listImages = () => {
      const image = `http://files/${this.imageName}`;
      return { list: this.imageName ? [{ id: 77, customIndex: CUSTOM_INDEX, image }] : [] };
    };
    mockRequest('_onGetDialBatch', () => this.respond(() => []));
    mockRequest('_onGetCustomDial', () => this.respond(listImages));
    mockRequest('_onUpdateCustomDial', ({ formData }) =>
      this.respond(() => {
        // The form holds the file's text instead of a real file part, so this is a name such as
        // `photo-5`. A later upload replaces it, as the cloud keeps one image here.
        this.imageName = String(formData.get('image'));
      }),
    );
  }
}

jest.mock('../../cloud/VmWatchFetchAccess');
// `createFilePart` returns the file's text, which lets the name of the photo reach the upload form
// unchanged.
jest.mock('../../platform/FileStore', () => {
  const files = jest.requireActual('../../platform/storage/testing').createTestFileStore();
  return { FileStore: { ...files, createFilePart: files.readText } };
});
jest.mock('../../../sim/phone/browser', () => ({
  ...jest.requireActual('../../../sim/phone/browser'),
  shrinkImage: async (uri: string, files: Pick<FileStoreApi, 'readBytes'>) =>
    uri.startsWith('http') ? uri.replace(/.*\//, '') : Buffer.from(await files.readBytes(uri)).toString(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../app/widgets/pictures/pickImage', () => ({
  pickImage: async () => 'picked',
  deleteImageFile: () => {},
}));

const mockCloud = new ImageCloud();
mockCloud.mockRequests();
const presence = ConnectDevicePresence.getInstance();
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/**
 * Both settings are needed: one says how the command fails, the other which command it is. The
 * round resets the second one to `none` afterwards.
 */
function blockOperation(operation: string): void {
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', operation);
}

/**
 * The keys are picked at random and appear in the scenario of a failed expectation. The `nothing`
 * entry is the control case, in which the photo has to arrive.
 */
const interruptions: Record<string, (watch: WatchIdentity, screen: CustomDialScreen) => unknown> = {
  nothing: () => {},
  'the user leaves': (_, screen) => screen.onUnmount(),
  'the user leaves, and the network is lost': (_, screen) => {
    screen.onUnmount();
    mockCloud.isReachable = false;
  },
  'the network is lost': () => Object.assign(mockCloud, { isReachable: false }),
  'the watch is out of reach': (watch) => pressOnWatch(watch, 'In range', 'off'),
  'Bluetooth is switched off': () => switchBluetooth('off'),
  'the watch aborts the transfer': () => pressControl('Phone settings', 'Interrupt file transfer'),
  'the phone never reports whether the watch is ready': () => blockOperation('paramsNegotiate'),
  'the phone never responds to the command': () => blockOperation('galleryStart'),
};

/** Returns the name of the photo on the connected watch. */
function getPhotoOnWatch(): string | undefined {
  // The name is read from the face that the simulated watch displays, not from the app's own
  // records. The result is undefined while no photo is on the watch.
  const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
  const watch = controls.find((control) => control.kind === 'watch');
  return watch?.kind === 'watch' ? /photo-\d+/.exec(watch.look().face)?.[0] : undefined;
}

class StoreScreen extends ScreenModel<object> {}

async function openEditor(watchFaces: WatchFaces): Promise<CustomDialScreen> {
  const screen = new CustomDialScreen(createTestNavigation<CustomDialParams>({ watchFaces }));
  screen.onMount();
  await advanceTime(100);
  return screen;
}

/**
 * Returns while the transfer is still running, because `install` isn't awaited. The caller can
 * then interrupt it at a chosen time.
 */
async function startPhotoTransfer(watchFaces: WatchFaces, photo: string): Promise<CustomDialScreen> {
  await FileStore.write('picked', photo);
  const screen = await openEditor(watchFaces);
  screen._onSelectType(false);
  await advanceTime(700);
  TouchFilter.timeMap.clear();
  screen.openInstallDialog();
  expect(screen.state.visibleDialog).toBe('install');
  void screen.install();
  return screen;
}

it.each([
  ['first', WATCH],
  ['second', OTHER_WATCH],
])(
  'uploads every photo that the %s model shows, wherever the transfer is interrupted',
  async (_, watch) => {
    jest.useFakeTimers();
    globalThis.fetch = mockCloud.fetch as never;
    mockCloud.imageName = '';
    await resetWatches();
    mockCloud.owners.clear();
    await addDisconnectedWatch(watch);
    startSession(presence);
    await advanceTime(10_000);
    pressOnWatch(watch, 'In range', 'on');
    const storeScreen = new StoreScreen({});
    const watchFaces = new WatchFaces(storeScreen, { ...watch, userId: '7' }, testDynamics);
    await watchFaces.readFromWatch();

    for (let seed = 1; seed <= IMAGES_PER_MODEL; seed++) {
      // The seed alone decides the interruption, the delay and the moment, so a failed round can
      // be repeated from the seed in its scenario.
      const random = createRandomGenerator(seed);
      const interruption = random.pick(Object.keys(interruptions));
      const delayMs = random.pick(RESPONSE_DELAYS_MS);
      // The range grows with the delay, so that slow transfers are also interrupted in their late
      // steps: 6500 ms without a delay, 48,500 ms with a delay of 14,000 ms.
      const interruptAfterMs = random.nextInt(6500 + 3 * delayMs);
      const previousPhoto = getPhotoOnWatch();
      const scenario = { seed, interruption, delayMs, interruptAfterMs };
      pressControl('Phone settings', 'Response delay (ms)', String(delayMs));
      const screen = await startPhotoTransfer(watchFaces, `photo-${seed}`);
      await advanceTime(interruptAfterMs);
      void interruptions[interruption]?.(watch, screen);
      await advanceTime(30_000 + 3 * delayMs);
      // An editor that is still open must have finished or given up by now. One that the user has
      // left is no longer checked.
      if (!screen.isUnmounted)
        expect({ scenario, phase: screen.state.transferState.phase }).toEqual({ scenario, phase: 'idle' });
      screen.onUnmount();
      pressControl('Phone settings', 'Command that fails', 'none');
      pressControl('Phone settings', 'Response delay (ms)', '0');
      // The network and the phone's responses have to work again before the connection is
      // restored, or the synchronization below would meet the same fault.
      mockCloud.isReachable = true;
      await restoreConnection(presence, watch);

      // The device tab does the same after each connection.
      void watchFaces.syncCustomFace();
      await advanceTime(1000);
      const photoOnWatch = getPhotoOnWatch();
      // An interrupted transfer may leave the previous photo on the watch. If the photo has
      // changed, though, it must be the new one, and without an interruption it must have changed.
      if (photoOnWatch !== previousPhoto || interruption === 'nothing')
        expect({ scenario, photoOnWatch }).toEqual({ scenario, photoOnWatch: `photo-${seed}` });
      // The cloud has to follow the watch in both cases: it gets the new photo if the watch took
      // it, and keeps the old one if not. With no photo on the watch, its name must still be
      // empty.
      expect({ scenario, cloud: mockCloud.imageName }).toEqual({ scenario, cloud: photoOnWatch ?? '' });
      const editor = await openEditor(watchFaces);
      expect({ scenario, isShownOnWatch: editor.isShownOnWatch }).toEqual({
        scenario,
        isShownOnWatch: photoOnWatch !== undefined,
      });
      editor.onUnmount();
    }
    // A last transfer without faults shows that the interrupted ones have left nothing behind that
    // blocks it.
    const lastScreen = await startPhotoTransfer(watchFaces, 'photo-1000');
    await advanceTime(15_000);
    lastScreen.onUnmount();
    expect([getPhotoOnWatch(), mockCloud.imageName]).toEqual(['photo-1000', 'photo-1000']);
    storeScreen.onUnmount();
    presence._connectPresenceRelease();
    await advanceTime(20_000);
  },
  120_000,
);
