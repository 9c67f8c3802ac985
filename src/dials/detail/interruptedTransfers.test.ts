/*
 * Interrupts seeded random transfers of watch faces to two simulated watch models and checks what
 * the user is told and what the watch holds afterwards. Each round opens a detail screen, starts
 * the installation, interrupts it after a random time and waits until everything has settled. Then
 * the simulation is restored and the watch is read again: it must have the new face active or be
 * unchanged. If the face wasn't installed, a second attempt without interruption must succeed.
 * Time is simulated, so operations are started without await and progress when the test advances
 * the clock.
 */
import { FACES } from '../../../sim/cloud/faces';
import { getSystemLanguage } from '../../app/context/language';
import { currentTheme } from '../../app/context/theme';
import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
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
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { createRandomGenerator } from '../../platform/testing';
import type { DialItem } from '../faces/DialItem';
import { WatchFaces } from '../watch/WatchFaces';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';

const TRANSFERS_PER_MODEL = 100;
const DOWNLOAD_MS = 800;
/** Time until phone and watch respond. */
const RESPONSE_DELAYS_MS = [0, 0, 5000, 14_000];

/** A simulated cloud with the store's watch faces. */
class WatchFaceCloud extends FakeWatchCloud {
  hasSpaceOnPhone = true;
  /** Simulates a public network that shows its login page until the user has signed in. */
  returnsWebPage = false;
  /**
   * Much shorter than the 800 ms of a download, so the store's data is loaded well before a file
   * is.
   */
  override delayMs = 100;

  override mockRequests(): void {
    // The inherited requests are registered first, and those of the watch face store are added to
    // them.
    super.mockRequests();
    const createRecord = (id: number | string) => {
      const face = FACES.find((item) => item.id === Number(id));
      // The order matters: the fixed fields come after the spread and override what the simulated
      // store has under the same names.
      return { ...face, name: 'Face', style: 'Style', image: '', file: `http://files/${id}.bin`, size: 9 };
    };
    mockRequest('_onGetDialDetail', ({ id }) => this.respond(() => createRecord(id)));
    // The IDs come as one list separated by commas. For example, "121,122" gives two records in
    // that order.
    mockRequest('_onGetDialBatch', ({ ids }) => this.respond(() => String(ids).split(',').map(createRecord)));
    mockRequest('_onAddMyDial', () => this.respond(() => {}));
    mockRequest('_onDeleteDial', () => this.respond(() => {}));
  }

  async download(path: string): Promise<void> {
    await wait(DOWNLOAD_MS);
    // The conditions are read when the 800 ms are over, not at the start, so an interruption
    // during the download takes effect.
    if (!this.isReachable || !this.hasSpaceOnPhone) throw new Error('no file');
    // The web page is written without an error, as a real login page would be. The failure has to
    // be found by looking at the content.
    await FileStore.write(path, this.returnsWebPage ? '<!DOCTYPE html>' : 'a face');
  }
}

jest.mock('../../cloud/VmWatchFetchAccess');
/**
 * The name has to start with "mock", or Jest's Babel plugin would refuse its use in the mock
 * factory below, which is moved above the imports.
 */
const mockCloud = new WatchFaceCloud();
mockCloud.mockRequests();
jest.mock('../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../platform/storage/testing').createTestFileStore(),
    // The arrow function delays the access to mockCloud. When the factory runs, the constant may
    // not be initialized yet.
    download: (_: string, path: string) => mockCloud.download(path),
  },
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const presence = ConnectDevicePresence.getInstance();
const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
/**
 * Runs promise callbacks between the timers too, so a chain of awaited requests can proceed within
 * a single call.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

interface Interruption {
  interrupt: (watch: WatchIdentity, screen: DialDetailScreen) => unknown;
  /**
   * The first message must be one of these. Several are listed where the correct one depends on
   * the moment of the interruption.
   */
  expectedMessages: TranslationKey[];
  /** Whether the test also accepts that no message is shown. */
  mayBeSilent?: true;
}

/**
 * Makes one operation hang without any response, so the app has to give up by its own timeout.
 * With a model that doesn't use the operation, the installation goes through, and that outcome is
 * accepted as well.
 */
function blockOperation(operation: string): Interruption {
  const interrupt = () => {
    pressControl('Phone settings', 'Type of failure', 'no response');
    pressControl('Phone settings', 'Command that fails', operation);
  };
  return { interrupt, expectedMessages: ['requestTimeout'] };
}

/** Interruptions, and the messages that are correct unless the watch face is installed anyway. */
const interruptions: Record<string, Interruption> = {
  nothing: { interrupt: () => {}, expectedMessages: [] },
  'the watch is out of reach': {
    interrupt: (watch) => pressOnWatch(watch, 'In range', 'off'),
    expectedMessages: ['connect_device_tip', 'switch_dia_error'],
  },
  'Bluetooth is switched off': {
    interrupt: () => switchBluetooth('off'),
    expectedMessages: ['connect_device_tip', 'switch_dia_error'],
  },
  'the network is lost': {
    interrupt: () => Object.assign(mockCloud, { isReachable: false }),
    expectedMessages: ['dial_download_failed', 'network_error'],
  },
  'the phone is full': {
    interrupt: () => Object.assign(mockCloud, { hasSpaceOnPhone: false }),
    expectedMessages: ['dial_download_failed'],
  },
  'the battery runs low': {
    interrupt: (watch) => pressOnWatch(watch, 'Battery (%)', '9'),
    expectedMessages: ['device_gallery_low', 'dial_download_failed'],
  },
  'the wearer takes a call': {
    interrupt: (watch) => pressOnWatch(watch, 'On a call', 'on'),
    expectedMessages: ['device_gallery_error'],
  },
  'the watch aborts the transfer': {
    interrupt: () => pressControl('Phone settings', 'Interrupt file transfer'),
    expectedMessages: ['dia_failed'],
  },
  'the watch sends its records': {
    // No message is allowed except success, so this extra traffic must not disturb the transfer.
    interrupt: () => Iot.devicesManager.queryDataNotUpload(''),
    expectedMessages: [],
  },
  'the network returns a web page': {
    interrupt: () => Object.assign(mockCloud, { returnsWebPage: true }),
    expectedMessages: ['dial_download_failed'],
  },
  'the user leaves': {
    // Once the screen is unmounted, silence is accepted. If there is a message after all, it has
    // to be the one for success.
    interrupt: (_, screen) => screen.onUnmount(),
    expectedMessages: [],
    mayBeSilent: true,
  },
  'the phone never reports whether the watch is ready': blockOperation('paramsNegotiate'),
  'the phone never accepts the file': blockOperation('setDialFilePath'),
  'the first model never responds to the command': blockOperation('galleryStart'),
  'the second model never responds to the command': blockOperation('commandDialsOrder'),
};

/**
 * Resets the conditions that an interruption can leave behind, and reconnects last so that the
 * connection isn't built up under a simulated failure. The type of failure can stay, because no
 * command fails any more.
 */
function restoreNormalState(watch: WatchIdentity): Promise<void> {
  Object.assign(mockCloud, { isReachable: true, hasSpaceOnPhone: true, returnsWebPage: false });
  pressControl('Phone settings', 'Command that fails', 'none');
  pressControl('Phone settings', 'Response delay (ms)', '0');
  return restoreConnection(presence, watch);
}

class StoreScreen extends ScreenModel<object> {}

/** Opens the watch face and installs it, whatever steps this needs. */
async function startTransfer(
  watchFaces: WatchFaces,
  dialItem: DialItem,
  replacedIndex: number,
  delayMs = 0,
): Promise<DialDetailScreen> {
  const navigation = createTestNavigation<DialDetailParams>({ watchFaces, dialItem, relatedFaces: [] });
  const screen = new DialDetailScreen(navigation, testDynamics);
  screen.onMount();
  // Leaves time for the store's data, the check of the file and one delayed response. Before that,
  // fileStatus could still be 'unknown'.
  await advanceTime(1500 + delayMs);
  // Files stay on the phone between rounds, so a face may already be downloaded from an earlier
  // one. The promises aren't awaited because they need the clock to move on.
  if (screen.state.fileStatus === 'downloaded') void screen.openUseDialog();
  else void screen.openDownloadDialog();
  await advanceTime(10 + delayMs);
  // The dialog is read from the state and not assumed. If the app has refused the request, none is
  // open and nothing is confirmed.
  if (screen.state.visibleDialog === 'use') void screen.activateOrInstall();
  if (screen.state.visibleDialog === 'download') void screen.downloadAndInstall();
  await advanceTime(10);
  // This question can only follow the confirmation above, when the watch has no room left.
  if (screen.state.visibleDialog === 'replace') {
    screen.selectFaceToReplace(
      screen.replaceableFaces[replacedIndex % screen.replaceableFaces.length]?.id ?? '',
    );
    void screen.downloadAndReplace();
  }
  return screen;
}

const testDynamics = { language: getSystemLanguage(), theme: currentTheme };

it.each([
  ['first', WATCH],
  ['second', OTHER_WATCH],
])(
  'shows the right message wherever a transfer to the %s model is interrupted, and succeeds at the next attempt',
  async (_, watch) => {
    // Has to precede the setup, because timers created before it would be real and wouldn't react
    // to advanceTime.
    jest.useFakeTimers();
    globalThis.fetch = mockCloud.fetch as never;
    await resetWatches();
    mockCloud.owners.clear();
    await addDisconnectedWatch(watch);
    startSession(presence);
    // Lets the session find and connect the watch. The faces can't be read before that.
    await advanceTime(10_000);
    const storeScreen = new StoreScreen({});
    // Shared by all rounds for this model, like in the app, where the store screen outlives the
    // detail screens. State left behind by one round would therefore disturb the next.
    const watchFaces = new WatchFaces(storeScreen, { ...watch, userId: '7' }, testDynamics);
    await watchFaces.readFromWatch();
    const readWatch = () => watchFaces.commands.readFaces();
    const facesOfModel = FACES.filter(({ pid }) => pid === watch.pid);

    for (let seed = 1; seed <= TRANSFERS_PER_MODEL; seed++) {
      // Each round has its own generator, so its choices don't depend on earlier rounds. The seed
      // appears in every failed comparison through scenario.
      const random = createRandomGenerator(seed);
      const interruption = random.pick(Object.keys(interruptions));
      const delayMs = random.pick(RESPONSE_DELAYS_MS);
      // About half of the interruptions happen before the first request to the watch.
      const interruptAfterMs = random.nextInt(random.pick([1200, 6500]) + 5 * delayMs);
      // Has to happen before the response delay is set, since the clock stands still during this
      // await.
      const previousFaces = await readWatch();
      pressControl('Phone settings', 'Data format', random.pick(['default', 'other']));
      // Excludes faces on the watch, as these would be activated without a transfer.
      const { id } = random.pick(facesOfModel.filter((face) => !previousFaces.ids.includes(String(face.id))));
      const face = { id: String(id), pid: watch.pid, fileUrl: '' } as DialItem;
      const scenario = { seed, interruption, delayMs, interruptAfterMs, id };
      pressControl('Phone settings', 'Response delay (ms)', String(delayMs));

      jest.mocked(toastShort).mockClear();
      // Returns after the last confirmation, so interruptAfterMs counts from there and not from
      // the opening of the screen.
      const screen = await startTransfer(watchFaces, face, seed, delayMs);
      await advanceTime(interruptAfterMs);
      void interruptions[interruption]?.interrupt(watch, screen);
      // Covers the timeouts of the app as well: with a delay of 5000, it waits for 55,000 ms.
      await advanceTime(30_000 + 5 * delayMs);
      const messages = jest.mocked(toastShort).mock.calls.map(([text]) => text);
      const isInstalled = messages[0] === Strings('useDia_successful');
      const expectedMessages = interruptions[interruption]?.expectedMessages.map((key) => Strings(key)) ?? [];
      const isCorrectlySilent = interruptions[interruption]?.mayBeSilent && messages.length === 0;
      // The comparison fails if there is no message, more than one or a wrong one. For 'nothing',
      // the list of expected messages is empty, so the installation has to succeed.
      if (!isInstalled && !isCorrectlySilent)
        expect({ scenario, messages, isExpected: expectedMessages.includes(messages[0] ?? '') }).toEqual({
          scenario,
          messages: [messages[0]],
          isExpected: true,
        });
      // A screen that still exists must be ready for another attempt and not stuck in a phase of
      // the transfer.
      if (!screen.isUnmounted)
        expect({ scenario, phase: screen.state.transferState.phase }).toEqual({ scenario, phase: 'idle' });
      screen.onUnmount();

      // Needed before the read below, because the watch may be disconnected or a command may still
      // be blocked.
      await restoreNormalState(watch);
      const facesOnWatch = await readWatch();
      if (isInstalled)
        expect({ scenario, active: facesOnWatch.activeId }).toEqual({ scenario, active: face.id });
      else expect({ scenario, facesOnWatch }).toEqual({ scenario, facesOnWatch: previousFaces });
      // Checks that the app's state matches the watch. toMatchObject permits the additional fields
      // of that state.
      expect({ scenario, known: watchFaces.state }).toMatchObject({ scenario, known: facesOnWatch });
      if (isInstalled) continue;

      jest.mocked(toastShort).mockClear();
      // Runs without a response delay, which restoreNormalState has set to 0. The same seed leads
      // to the same index if a face must be replaced.
      const secondScreen = await startTransfer(watchFaces, face, seed);
      await advanceTime(15_000);
      // Compares all calls, so an outdated error message from the first attempt would make this
      // fail too.
      expect({ scenario, messages: jest.mocked(toastShort).mock.calls }).toEqual({
        scenario,
        messages: [[Strings('useDia_successful')]],
      });
      expect({ scenario, active: (await readWatch()).activeId }).toEqual({ scenario, active: face.id });
      secondScreen.onUnmount();
    }
    storeScreen.onUnmount();
    presence._connectPresenceRelease();
    // Gives remaining timers the chance to finish after the release, so they don't reach into the
    // next model's run.
    await advanceTime(20_000);
  },
  120_000,
);
