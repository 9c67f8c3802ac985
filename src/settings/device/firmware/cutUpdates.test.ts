/*
 * Runs the update model against a simulated phone, watch and cloud, without rendering anything.
 * The first tests follow single situations, such as leaving during the download or a second try.
 * The last one cuts many updates at random moments and compares the watch's firmware before and
 * after. Time is faked, so nothing proceeds until `pass` moves it on. `mockCloud` and the phone
 * settings are shared by all tests, which is why each test ends with `recover`.
 */
import { createTestNavigation } from '../../../app/navigation/testing';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import {
  addDisconnectedWatch,
  FakeAccount,
  pressControl,
  pressOnWatch,
  resetWatches,
  restoreConnection,
  startSession,
  switchBluetooth,
  WATCH,
} from '../../../device/testing';
import { FileStore } from '../../../platform/FileStore';
import { Iot } from '../../../platform/native/Iot';
import type { DownloadWishes } from '../../../platform/storage/FileStoreApi';
import { createRandom } from '../../../platform/testing';
import { OtaScreen } from './OtaScreen';
import type { FirmwareUpdate } from './openFirmwareUpdate';

/**
 * Each number is also a random seed, so a failed run can be repeated with the same choices.
 */
const UPDATES = 200;
/**
 * Serves as both the announced size and the written size: 3 * 1024 = 3072 bytes, which round up to
 * 3 KB again, so the file counts as complete.
 */
const KILOBYTES = 3;
const DOWNLOAD_MS = 2000;
/** How long phone and watch take for each answer. */
const DELAYS = [0, 0, 5000, 14_000];

/** The account's cloud, which has new firmware for every test. */
class FirmwareCloud extends FakeAccount {
  /** A hotel's network shows its own page until the guest has signed in. */
  isInHotel = false;

  constructor(readonly newVersion: string) {
    super();
    // The query checks the file name too: a test below looks for the file under the version and
    // ".bin" alone.
    const url = `https://files.example/${newVersion}.bin?key=1`;
    const offer = { newVersion, url, fileSize: KILOBYTES, description: 'Better' };
    const check = (_: unknown, __: unknown, ok: (reply: unknown) => void, err: (reply: unknown) => void) =>
      this.answer(() => [offer], ok, err);
    Object.assign(this.access, { _onCheckOtaAvailable: check, _recordOtaNumber: () => {} });
  }

  /**
   * Kept so that a test can see whether the model has aborted the download.
   */
  signal: AbortSignal | undefined;

  /**
   * The signal is stored but not obeyed. An aborted download still writes its file, so the model
   * itself has to refrain from going on.
   */
  async download(path: string, { signal }: DownloadWishes): Promise<void> {
    this.signal = signal;
    await wait(DOWNLOAD_MS);
    // Checked after the wait, so losing the network in the middle of a download makes it fail.
    if (!this.isReachable) throw new Error('no network');
    // The page has 15 bytes, which round up to 1 KB instead of 3. The size check can thus tell it
    // from the firmware.
    await FileStore.write(path, this.isInHotel ? '<!DOCTYPE html>' : new Uint8Array(KILOBYTES * 1024));
  }
}

/**
 * Jest lets a hoisted mock factory refer to outer variables only if their names begin with "mock".
 */
let mockCloud: FirmwareCloud;
// A constructor that returns an object makes `new` yield that object, so each instance shares the
// current cloud's access.
jest.mock('../../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    return mockCloud.access;
  },
}));
jest.mock('../../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../../platform/storage/testing').testFiles(),
    // Looks up `mockCloud` at the time of the call, because tests replace it.
    download: (_: string, path: string, wishes: DownloadWishes) => mockCloud.download(path, wishes),
  },
}));

const presence = ConnectDevicePresence.getInstance();
const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
/**
 * The asynchronous variant also lets promises settle between the timers, which the chains of
 * awaited steps need.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** An update page, until it closes itself. */
class OpenPage {
  isOpen = true;
  readonly navigation;
  readonly model;

  constructor(swVersion = '1.0.12.0') {
    const { mac, pid } = WATCH;
    this.navigation = createTestNavigation<FirmwareUpdate>({ mac, pid, swVersion, battery: 80 });
    this.model = new OtaScreen(this.navigation);
    // Popping unmounts the model at once, with no closing animation in between.
    this.navigation.pop.mockImplementation(() => this.close());
    this.model.onMount();
  }

  close(): void {
    this.isOpen = false;
    this.model.onUnmount();
  }
}

/**
 * Returns a function, so that the settings change only when the cut is made.
 */
const silence = (operation: string) => () => {
  pressControl('Phone settings', 'It fails', 'without an answer');
  pressControl('Phone settings', 'Fails to do', operation);
};

/**
 * The ways to disturb an update. 'nothing' is the control case, which has to succeed. Promises
 * returned here aren't awaited; they continue as the fake time passes.
 */
const cuts: Record<string, (page: OpenPage) => unknown> = {
  nothing: () => {},
  'the watch goes away': () => pressOnWatch(WATCH, 'In reach', 'off'),
  'the watch is away for a moment': async () => {
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(300);
    pressOnWatch(WATCH, 'In reach', 'on');
  },
  'Bluetooth is switched off': () => switchBluetooth('off'),
  'the network is lost': () => Object.assign(mockCloud, { isReachable: false }),
  'the battery runs low': () => pressOnWatch(WATCH, 'Battery', '9'),
  'the wearer takes a call': () => pressOnWatch(WATCH, 'On a call', 'on'),
  'the watch gives up': () => pressControl('Phone settings', 'Break the file transfer'),
  'the app starts anew': (page) => {
    // Closes the page before dropping the connections, so the model is already unmounted when they
    // end.
    page.close();
    void Iot.devicesManager.disConnectAllDevice();
  },
  'the user quits': ({ model }) => model.quit(),
  'the user goes back': ({ model }) => model._editBack(),
  'the page is closed': (page) => page.close(),
  'the network sends a page': () => Object.assign(mockCloud, { isInHotel: true }),
  'nobody takes the file': silence('setOtaFilePath'),
  'nobody says whether the watch is ready': silence('consultSppParams'),
  'nobody takes the command': silence('startSppUpdate'),
};

/**
 * Settings and network come first, because the reconnection would otherwise meet the same
 * disturbance.
 */
function recover(): Promise<void> {
  Object.assign(mockCloud, { isReachable: true, isInHotel: false });
  pressControl('Phone settings', 'Fails to do', 'nothing');
  pressControl('Phone settings', 'Answers after (ms)', '0');
  return restoreConnection(presence, WATCH);
}

/**
 * Asks the watch itself, so the result doesn't depend on what the model believes.
 */
const firmware = () => Iot.devicesManager.getFirmwareVersion(WATCH.mac);

beforeAll(() => {
  jest.useFakeTimers();
});

/**
 * The cloud has to exist before `fetch` is taken from it and before the watch is added. The ten
 * seconds leave time to connect.
 */
async function connect(newVersion: string): Promise<void> {
  mockCloud = new FirmwareCloud(newVersion);
  globalThis.fetch = mockCloud.fetch as never;
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await pass(10_000);
}

it('leaves at once during the download, ends that, and asks nothing of the watch', async () => {
  await connect('1.0.99.0');
  const page = new OpenPage();
  await pass(1500);
  const negotiation = jest.spyOn(Iot.devicesManager, 'consultSppParams');
  void page.model.start();
  // Half of the download time, so the user leaves in the middle of it.
  await pass(DOWNLOAD_MS / 2);
  expect([page.model.state.phase, mockCloud.signal?.aborted]).toEqual(['downloading', false]);
  page.model._editBack();
  expect([page.isOpen, mockCloud.signal?.aborted]).toEqual([false, true]);
  // The simulated download ends within this time. A model that continued after it would start the
  // negotiation.
  await pass(10_000);
  expect(negotiation).not.toHaveBeenCalled();
  negotiation.mockRestore();
  await recover();
});

it('says that watch or cloud have not answered, and asks again', async () => {
  await connect('1.0.99.0');
  // The page gets an empty version too, so it can't fall back on that when the watch fails to
  // answer.
  const silence = jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockRejectedValue(new Error());
  const { model } = new OpenPage('');
  await pass(1500);
  expect(model.state).toMatchObject({ firmware: undefined, isCheckFailed: true });
  silence.mockRestore();
  mockCloud.isReachable = false;
  void model.check();
  await pass(1500);
  expect(model.state).toMatchObject({ firmware: undefined, isCheckFailed: true });
  mockCloud.isReachable = true;
  void model.check();
  await pass(1500);
  expect(model.state).toMatchObject({ firmware: { newVersion: '1.0.99.0' }, isCheckFailed: false });
  model.onUnmount();
  await recover();
});

it('waits for the version of a slow watch', async () => {
  await connect('1.0.99.0');
  // The answer takes 14 seconds, and the check is given 15.
  pressControl('Phone settings', 'Answers after (ms)', '14000');
  const { model } = new OpenPage('');
  await pass(15_000);
  expect(model.state).toMatchObject({ firmware: { newVersion: '1.0.99.0' }, isCheckFailed: false });
  model.onUnmount();
  await recover();
});

it('tells of an update once, and whether the watch is back', async () => {
  await connect('1.0.12.1');
  const page = new OpenPage();
  const otaCallback = jest.fn();
  page.navigation.params.otaCallback = otaCallback;
  await pass(1500);
  void page.model.start();
  await pass(30_000);
  // The second call comes after the page has closed and must not report again.
  for (const _ of [1, 2]) page.model._editBack();
  expect(otaCallback.mock.calls).toEqual([[WATCH.mac, WATCH.pid, true, true]]);
  await recover();
});

it('keeps the file for a second try, which goes on when the watch has ended the first one late', async () => {
  const isFileThere = () => FileStore.exists(`${FileStore.cache}/ota/1.0.12.2.bin`);
  await connect('1.0.12.2');
  // Will hold the function that resolves the cancel command, so the test decides when the watch
  // has ended the first try.
  let answer = (_: unknown) => {};
  const lateCancel = jest.spyOn(Iot.devicesManager, 'cancelSppUpdate');
  lateCancel.mockReturnValue(new Promise((done) => (answer = done)) as never);
  silence('consultSppParams')();
  const { model } = new OpenPage();
  await pass(1500);
  void model.start();
  await pass(30_000);
  expect([model.state.phase, await isFileThere()]).toEqual(['idle', true]);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  // The second try begins while the first one's cancel command is still pending.
  void model.start();
  await pass(1000);
  answer(undefined);
  await pass(30_000);
  expect([model.state.phase, await isFileThere()]).toEqual(['updated', false]);
  lateCancel.mockRestore();
  model.onUnmount();
  await recover();
});

it('leaves the watch with whole firmware wherever an update is cut, and the next try works', async () => {
  await connect('');
  // Every run creates a new cloud. Copying the owners keeps the watch in the account.
  const { owners } = mockCloud;

  for (let seed = 1; seed <= UPDATES; seed++) {
    const random = createRandom(seed);
    const name = random.pick(Object.keys(cuts));
    const [before, after] = [await firmware(), `1.0.13.${seed}`];
    mockCloud = new FirmwareCloud(after);
    for (const [mac, owner] of owners) mockCloud.owners.set(mac, owner);

    pressControl('Phone settings', 'Answers', random.pick(['as usual', 'in other forms']));
    const delay = random.pick(DELAYS);
    pressControl('Phone settings', 'Answers after (ms)', String(delay));
    const page = new OpenPage();
    await pass(1500 + delay);
    void page.model.start();
    // The range grows with the delay because each answer takes longer: 9000 ms without a delay,
    // 65,000 ms with one of 14 seconds.
    const time = random.nextInt(9000 + 4 * delay);
    await pass(time);
    void cuts[name]?.(page);
    await pass(60_000 + 4 * delay);
    const { phase } = page.model.state;
    const story = { seed, name, delay, time, phase, isOpen: page.isOpen };
    // After the long wait, a page that's still open must have come to rest, either finished or
    // ready for another start.
    if (page.isOpen && phase !== 'idle' && phase !== 'updated') throw new Error(JSON.stringify(story));
    // Spreading `story` leaves only the phase to compare, but a failure prints the seed and the
    // other choices.
    if (name === 'nothing') expect(story).toEqual({ ...story, phase: 'updated' });
    page.close();

    await recover();
    const left = await firmware();
    // A model that reports success must have installed the new version. After a cut, the old or
    // the new one is accepted, but nothing else.
    expect({ story, left }).toEqual({
      story,
      left: phase === 'updated' ? after : expect.stringMatching(`^(${before}|${after})$`),
    });

    // The watch may have finished although the page was gone. Then there is nothing left to try
    // again.
    if (left === after) continue;
    const second = new OpenPage();
    await pass(1500);
    void second.model.start();
    await pass(12_000);
    expect({ story, phase: second.model.state.phase }).toEqual({ story, phase: 'updated' });
    second.close();
    await recover();
    expect({ story, firmware: await firmware() }).toEqual({ story, firmware: after });
  }
}, 120_000);
