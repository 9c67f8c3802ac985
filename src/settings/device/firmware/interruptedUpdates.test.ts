/*
 * Tests the firmware update from the user's side and from the watch's. Most tests render the
 * screen, tap its buttons and compare the visible text, while the last one drives the model
 * directly through many updates that are interrupted at random times. The phone, the watch and the
 * cloud are simulated and share one fake clock, which moves only when a test advances it.
 * `connectWatch` has to run first in each test, and `afterEach` undoes whatever the test has
 * disturbed.
 */
import { act, cleanup } from '@testing-library/react';
import { defaultLanguage } from '../../../app/context/language';
import { advanceTime, getScreenText, renderScreen, tap } from '../../../app/navigation/screenTesting';
import { createTestNavigation } from '../../../app/navigation/testing';
import { mockRequest } from '../../../cloud/testing';
import { ConnectDevicePresence } from '../../../device/ConnectDevicePresence';
import {
  addDisconnectedWatch,
  FakeWatchCloud,
  pressControl,
  pressOnWatch,
  resetWatches,
  restoreConnection,
  startSession,
  switchBluetooth,
  WATCH,
} from '../../../device/testing';
import { DataCache } from '../../../platform/DataCache';
import { appEvents } from '../../../platform/events';
import { FileStore } from '../../../platform/FileStore';
import { Iot } from '../../../platform/native/Iot';
import type { DownloadOptions } from '../../../platform/storage/FileStoreApi';
import { createRandomGenerator } from '../../../platform/testing';
import { OtaScreen } from './OtaScreen';
import { OtaScreenView } from './OtaScreenView';
import type { FirmwareUpdateParams } from './openUpdateScreen';

/**
 * The loop uses each number as a seed, so the details of a failed run are enough to repeat it.
 */
const UPDATE_COUNT = 200;
const DOWNLOAD_MS = 2000;
/** Time that the phone and the watch need for each response. */
const RESPONSE_DELAYS_MS = [0, 0, 5000, 14_000];

/** Simulates the cloud, with an account and new firmware. */
class FirmwareCloud extends FakeWatchCloud {
  /** Whether the network returns a login page instead of the file, as in hotels. */
  returnsLoginPage = false;
  /**
   * Used for the announced size and for the number of bytes written, so that both agree when a
   * test changes it.
   */
  fileSizeKb = 3;

  constructor(readonly newVersion: string) {
    super();
  }

  /**
   * Has to be called for each new cloud, since the handlers are bound to the instance that
   * registers them.
   */
  override mockRequests(): void {
    super.mockRequests();
    const { newVersion } = this;
    const url = `https://files.example/${newVersion}.bin?key=1`;
    const description = '<en-US>Better</en-US><zh-CN>更好</zh-CN>';
    mockRequest('_onCheckOtaAvailable', (_, [watch]) =>
      this.respond(() => {
        // The cloud has different firmware for each watch model.
        const isThisModel = watch?.pid === Number(WATCH.pid);
        // An empty list means that there's no new firmware, so a request with the wrong model
        // number would show up as a missing offer.
        return isThisModel ? [{ newVersion, url, fileSize: this.fileSizeKb, description }] : [];
      }),
    );
    mockRequest('_recordOtaNumber', () => {});
  }

  /**
   * Lets a test check whether the download was aborted.
   */
  signal: AbortSignal | undefined;

  /**
   * Ignores the abort on purpose of the simulation: the file is still written, and the model has
   * to stop by its own checks.
   */
  async download(path: string, { signal }: DownloadOptions): Promise<void> {
    this.signal = signal;
    await waitMs(DOWNLOAD_MS);
    // Comes after the wait, so an interruption during the download still has an effect.
    if (!this.isReachable) throw new Error('no network');
    // The login page is 15 bytes long and counts as 1 KB, which differs from the announced 3 KB,
    // so the file isn't taken for complete.
    await FileStore.write(
      path,
      this.returnsLoginPage ? '<!DOCTYPE html>' : new Uint8Array(this.fileSizeKb * 1024),
    );
  }
}

/**
 * Jest hoists the mock factories above this line and accepts outer variables in them only if the
 * name starts with "mock".
 */
let mockCloud: FirmwareCloud;
jest.mock('../../../cloud/VmWatchFetchAccess');
jest.mock('../../../platform/clock');
// Keeps the files in the test store and replaces only the download. The arrow function reads
// `mockCloud` when it's called, as tests assign a new one.
jest.mock('../../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../../platform/storage/testing').createTestFileStore(),
    download: (_: string, path: string, options: DownloadOptions) => mockCloud.download(path, options),
  },
}));

const presence = ConnectDevicePresence.getInstance();
/**
 * Uses the faked timer, so it resolves only while a test advances the time.
 */
const waitMs = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** An update screen. `isOpen` is false once it has closed. */
class TestUpdateScreen {
  isOpen = true;
  readonly navigation;
  readonly model;

  constructor(swVersion = '1.0.12.0') {
    const { mac, pid } = WATCH;
    this.navigation = createTestNavigation<FirmwareUpdateParams>({ mac, pid, swVersion, battery: 80 });
    this.model = new OtaScreen(this.navigation);
    // Here the screen unmounts as soon as it's popped. The rendered tests stay mounted until
    // `cleanup`, as during the closing animation.
    this.navigation.pop.mockImplementation(() => this.close());
    this.model.onMount();
  }

  close(): void {
    this.isOpen = false;
    this.model.onUnmount();
  }
}

/**
 * Returns a function, so the phone stops responding at the moment of the interruption and not when
 * the table is built.
 */
const createNoResponseMock = (operation: string) => () => {
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', operation);
};

/**
 * Keys appear in the details of a failed run. 'nothing' is the control case that must end in
 * success. Results aren't awaited, so the short loss of range runs on as the test advances the
 * time.
 */
const interruptions: Record<string, (screen: TestUpdateScreen) => unknown> = {
  nothing: () => {},
  'the watch is out of range': () => pressOnWatch(WATCH, 'In range', 'off'),
  'the watch is out of range for a moment': async () => {
    pressOnWatch(WATCH, 'In range', 'off');
    await waitMs(300);
    pressOnWatch(WATCH, 'In range', 'on');
  },
  'Bluetooth is switched off': () => switchBluetooth('off'),
  'the network is lost': () => Object.assign(mockCloud, { isReachable: false }),
  'the battery runs low': () => pressOnWatch(WATCH, 'Battery (%)', '9'),
  'the user takes a call on the watch': () => pressOnWatch(WATCH, 'On a call', 'on'),
  'the watch cancels the transfer': () => pressControl('Phone settings', 'Interrupt file transfer'),
  'the app restarts': (screen) => {
    // The screen goes first, so the disconnection meets no mounted model, as after a real restart.
    screen.close();
    void Iot.devicesManager.disConnectAllDevice();
  },
  'the user quits': ({ model }) => model.quitUpdate(),
  'the user goes back': ({ model }) => model._editBack(),
  'the screen closes': (screen) => screen.close(),
  'the network returns a login page': () => Object.assign(mockCloud, { returnsLoginPage: true }),
  'no response to the file path': createNoResponseMock('setOtaFilePath'),
  'no response to the negotiation': createNoResponseMock('consultSppParams'),
  'no response to the start command': createNoResponseMock('startSppUpdate'),
};

/**
 * Removes the causes before it reconnects, since a command that still fails or a long delay would
 * affect the reconnection too.
 */
function undoInterruption(): Promise<void> {
  Object.assign(mockCloud, { isReachable: true, returnsLoginPage: false });
  pressControl('Phone settings', 'Command that fails', 'none');
  pressControl('Phone settings', 'Response delay (ms)', '0');
  return restoreConnection(presence, WATCH);
}

/**
 * Reads the version from the watch, independently of what the screen shows.
 */
const requestVersion = () => Iot.devicesManager.getFirmwareVersion(WATCH.mac);

let startTime = Date.now();

beforeEach(() => {
  jest.useFakeTimers({ now: startTime });
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
});
// The clock is still faked here, so `Date.now()` gives the time that this test has reached, and
// the next test starts from there.
afterEach(async () => {
  await undoInterruption();
  // The simulated watch can't go back in time.
  startTime = Date.now();
});

/**
 * Brings everything to a known start: a new cloud, a connected watch with the original firmware
 * and no downloaded file. The cloud must be ready before the watch is added and the session
 * starts.
 */
async function connectWatch(newVersion: string): Promise<void> {
  mockCloud = new FirmwareCloud(newVersion);
  mockCloud.mockRequests();
  globalThis.fetch = mockCloud.fetch as never;
  // The loop test picks this setting at random, so it's set back here.
  pressControl('Phone settings', 'Data format', 'default');
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await advanceTime(10_000);
  await restoreFirmware();
  // Several tests use the same version. A complete file from an earlier one would make the model
  // skip the download.
  await FileStore.remove(`${FileStore.cacheFolder}/ota/${newVersion}.bin`);
}

/** Installs the original firmware if a previous test has updated the watch. */
async function restoreFirmware(): Promise<void> {
  const version = '1.0.12.0';
  if ((await requestVersion()) === version) return;
  const { mac, pid } = WATCH;
  const path = `${FileStore.cacheFolder}/original.bin`;
  await FileStore.write(path, 'firmware');
  await Iot.devicesManager.setOtaFilePath(mac, path, '8');
  // Not awaited, because its answer may need the clock to move, which happens only in the next
  // step.
  void Iot.devicesManager.consultSppParams(pid, mac);
  await advanceTime(5000);
  await Iot.devicesManager.startSppUpdate(pid, mac, version);
  await advanceTime(30_000);
}

/**
 * Opens the rendered screen and waits until the check for updates has ended. `params` replace the
 * defaults, such as an empty version or a callback.
 */
async function openScreen(params?: Partial<FirmwareUpdateParams>) {
  const { mac, pid } = WATCH;
  const navigation = renderScreen(OtaScreenView, { mac, pid, swVersion: '1.0.12.0', battery: 80, ...params });
  await advanceTime(1500);
  return navigation;
}

it('cancels the download when the user goes back', async () => {
  await connectWatch('1.0.99.0');
  // 1536 KB / 1024 gives the "1.5MB" in the expected text.
  mockCloud.fileSizeKb = 1536;
  const { pop } = await openScreen();
  expect(getScreenText()).toBe(
    'Update device | V1.0.12.0 | New version ready | 1.0.99.0 | 1.5MB | Change log | Better | ' +
      'Note | 1. Keep your phone close to the watch during the adding process. | ' +
      "2. Make sure your watch's battery is over 20%. | " +
      '3. Keep your phone close to the watch during the update. | 4. Do not leave this page during the update. | ' +
      '5. Make sure your network connection is stable. | Start update',
  );
  const negotiationSpy = jest.spyOn(Iot.devicesManager, 'consultSppParams');
  await tap('Start update');
  expect(getScreenText()).toContain('Upgrade files downloading');
  expect(mockCloud.signal?.aborted).toBe(false);
  await tap('BACK');
  // At this point the screen has been popped but is still mounted, so only `hasClosed` tells the
  // model to stop.
  expect(pop).toHaveBeenCalledTimes(1);
  // The download ends during the animation that closes the screen.
  cleanup();
  expect(mockCloud.signal?.aborted).toBe(true);
  // Longer than the rest of the download. An update that went on afterwards would reach the
  // negotiation.
  await advanceTime(10_000);
  expect(negotiationSpy).not.toHaveBeenCalled();
});

it('stops the update only if the user confirms it', async () => {
  await connectWatch('1.0.99.0');
  const otaCallback = jest.fn();
  const keepDisplayOnSpy = jest.spyOn(Iot.appManager, 'setScreenDisable');
  const { pop } = await openScreen({ otaCallback });
  const previousVersion = await requestVersion();
  await tap('Start update');
  // The download takes two seconds, so the file is being sent by now and going back has to ask.
  await advanceTime(3000);
  await tap('BACK');
  expect(getScreenText()).toMatch(/^Quitting the update midway .* \| NO \| YES$/);
  await tap('NO');
  // Two digits without a leading zero: the transfer goes on between 10 and 99 percent after "NO".
  expect(getScreenText()).toMatch(/ \| [1-9]\d%$/);
  expect([pop.mock.calls, otaCallback.mock.calls]).toEqual([[], []]);
  await tap('BACK', 'YES');
  // The last two values say that the update failed and that the watch hasn't reconnected after
  // one.
  expect([pop.mock.calls.length, otaCallback.mock.calls]).toEqual([
    1,
    [[WATCH.mac, WATCH.pid, false, false]],
  ]);
  // The display setting lasts until the screen unmounts, not just until it's popped.
  expect(keepDisplayOnSpy.mock.calls).toEqual([[true]]);
  cleanup();
  expect(keepDisplayOnSpy.mock.calls).toEqual([[true], [false]]);
  await undoInterruption();
  expect(await requestVersion()).toBe(previousVersion);
});

// The third column decides whether an update has been started. Without one, the message asks for a
// connection instead of reporting a failed update.
it.each([
  [
    'before the update',
    () => pressOnWatch(WATCH, 'In range', 'off'),
    false,
    'Please connect the device first',
  ],
  ['during the update', () => pressOnWatch(WATCH, 'In range', 'off'), true, 'Disconnected, update failed'],
  ['because Bluetooth is off', () => switchBluetooth('off'), true, 'Bluetooth disconnected, update failed'],
])(
  'closes with an error message if the connection is lost %s',
  async (_, disconnect, isUpdating, expectedToast) => {
    await connectWatch('1.0.99.0');
    const { pop } = await openScreen();
    if (isUpdating) await tap('Start update');
    act(disconnect);
    await advanceTime(2000);
    expect(getScreenText()).toContain(` | ${expectedToast}`);
    // The connection event and the transfer can both notice the loss, but the screen may close
    // only once.
    expect(pop).toHaveBeenCalledTimes(1);
  },
);

// The screen is opened with a battery level of 80, so its own check passes and the refusal comes
// from the watch.
it.each([
  ['the download has failed', () => Object.assign(mockCloud, { isReachable: false }), 'Network error'],
  [
    'the watch has rejected it because of its battery level',
    () => pressOnWatch(WATCH, 'Battery (%)', '9'),
    'Battery is too low.',
  ],
])('shows an error and the start button again if %s', async (_, simulateFailure, expectedToast) => {
  await connectWatch('1.0.98.0');
  const otaCallback = jest.fn();
  await openScreen({ otaCallback });
  act(() => void simulateFailure());
  await tap('Start update');
  await advanceTime(5000);
  expect(getScreenText()).toContain(` | Start update | ${expectedToast}`);
  // The failure is reported although the screen stays open for another attempt.
  expect(otaCallback.mock.calls).toEqual([[WATCH.mac, WATCH.pid, false, false]]);
});

it.each([
  ['the same version', '1.0.12.0', 'Better'],
  ['a version without release notes', '1.0.99.0', ''],
])('offers no update if the cloud has %s', async (_, newVersion, description) => {
  await connectWatch('1.0.12.0');
  // Replaces the handler that `connectWatch` has registered, so it must come after that call.
  mockRequest('_onCheckOtaAvailable', () => [{ newVersion, description, url: '' }]);
  await openScreen();
  expect(getScreenText()).toBe('Update device | V1.0.12.0 | Already the latest version');
});

it('shows the Chinese release notes if the phone is in Chinese', async () => {
  await connectWatch('1.0.99.0');
  // Has to happen before rendering. It's undone before the assertion, so a failure here leaves no
  // other test in Chinese.
  const languageMock = jest.replaceProperty(defaultLanguage, 'languageId', 'zh-CN');
  await openScreen();
  languageMock.restore();
  expect(getScreenText()).toContain('| 更好 |');
});

const RETRY_TEXT = 'Operation failed. Please try again.';

it('can check for updates again after a failure', async () => {
  await connectWatch('1.0.99.0');
  // Neither the watch nor the parameters provide a version, so the check ends before it asks the
  // cloud.
  const versionSpy = jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockRejectedValue(new Error());
  await openScreen({ swVersion: '' });
  expect(getScreenText()).toBe(`Update device | ${RETRY_TEXT}`);
  versionSpy.mockRestore();
  // Now the watch answers and the cloud doesn't. The version therefore appears, together with a
  // toast that the first failure didn't have.
  mockCloud.isReachable = false;
  await tap(RETRY_TEXT);
  expect(getScreenText()).toBe(`Update device | V1.0.12.0 | ${RETRY_TEXT} | Network error`);
  mockCloud.isReachable = true;
  await tap(RETRY_TEXT);
  expect(getScreenText()).toContain('New version ready | 1.0.99.0');
  expect(getScreenText()).not.toContain(RETRY_TEXT);
});

it('waits for the version of a slow watch', async () => {
  await connectWatch('1.0.99.0');
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  await openScreen({ swVersion: '' });
  // With the 1500 ms in `openScreen` this makes 15 seconds, one more than the watch needs.
  await advanceTime(13_500);
  expect(getScreenText()).toContain('New version ready | 1.0.99.0');
  expect(getScreenText()).not.toContain(RETRY_TEXT);
});

it('starts to send the firmware as soon as the watch has ended the negotiation, whatever its result', async () => {
  await connectWatch('1.0.99.0');
  // The command is answered immediately, yet that must not start the transfer: the model has to
  // wait for the event that ends the negotiation.
  jest.spyOn(Iot.devicesManager, 'consultSppParams').mockResolvedValue('11');
  const startSpy = jest.spyOn(Iot.devicesManager, 'startSppUpdate').mockResolvedValue(undefined);
  await openScreen();
  await tap('Start update');
  // Enough for the two-second download and the answer to the negotiation command, so only the
  // missing event holds the start back.
  await advanceTime(4000);
  expect(startSpy).not.toHaveBeenCalled();
  // The tests send the events themselves because the mocked commands cause none.
  act(() => appEvents.emit('UpdateEvent', { category: 'NegotiationEnd', value: '0' }));
  // The watch needs a moment before it can receive the file.
  await advanceTime(50);
  expect(startSpy).not.toHaveBeenCalled();
  // Passes the 100 ms that the model waits before the start command.
  await advanceTime(1000);
  expect(startSpy).toHaveBeenCalledWith(WATCH.pid, WATCH.mac, '1.0.99.0');
  act(() => appEvents.emit('UpdateEvent', { category: 'updated', status: 1 }));
  await advanceTime(0);
  expect(getScreenText()).toContain('Update completed');
});

it('reports a finished update to the previous screen once', async () => {
  await connectWatch('1.0.12.1');
  // Replaces the default handler to record the report to the cloud.
  const recordUpdate = mockRequest('_recordOtaNumber', () => {});
  const otaCallback = jest.fn();
  const { pop } = await openScreen({ otaCallback });
  await tap('Start update');
  await advanceTime(3000);
  // "BACK" opens a dialog that asks whether to quit. The app closes this dialog when the update is complete.
  await tap('BACK');
  expect(getScreenText()).toMatch(/^Quitting the update midway/);
  await advanceTime(25_000);
  // The record contains the previous version.
  const { mac: deviceId, pid } = WATCH;
  const expectedRecord = { deviceId, pid, swVersion: 'V1.0.12.0' };
  expect(recordUpdate).toHaveBeenCalledWith(expect.objectContaining(expectedRecord));
  // The second tap hits the button while the screen is closing and must neither report nor pop
  // again.
  await tap('Update completed', 'Update completed');
  // The final `true` means that the watch was connected again after its restart.
  expect(otaCallback.mock.calls).toEqual([[WATCH.mac, WATCH.pid, true, true]]);
  expect(pop).toHaveBeenCalledTimes(1);
});

it('keeps the downloaded file for a second attempt', async () => {
  const isFileDownloaded = () => FileStore.exists(`${FileStore.cacheFolder}/ota/1.0.12.2.bin`);
  await connectWatch('1.0.12.2');
  // Will resolve the cancel command, so the test chooses when the watch has ended the first
  // attempt.
  let finishCancel = (_: unknown) => {};
  const cancelSpy = jest.spyOn(Iot.devicesManager, 'cancelSppUpdate');
  cancelSpy.mockReturnValue(new Promise((resolve) => (finishCancel = resolve)) as never);
  // The negotiation gets no response, so the first attempt runs into the timeout after its
  // download is complete.
  createNoResponseMock('consultSppParams')();
  await openScreen();
  await tap('Start update');
  await advanceTime(29_000);
  expect(getScreenText()).toMatch(/Start update \| Request timeout$/);
  expect(await isFileDownloaded()).toBe(true);
  expect(cancelSpy).toHaveBeenCalledWith(WATCH.pid, WATCH.mac);
  pressControl('Phone settings', 'Command that fails', 'none');
  // Starts again while the cancel command of the first attempt is unanswered. The new attempt has
  // to succeed once that answer arrives.
  await tap('Start update');
  finishCancel(undefined);
  await advanceTime(30_000);
  expect(getScreenText()).toContain('Update completed');
  // The file is deleted only after the watch has received it.
  expect(await isFileDownloaded()).toBe(false);
});

it('an interrupted update never leaves incomplete firmware on the watch', async () => {
  // The version doesn't matter here, because each run below brings a cloud with its own.
  await connectWatch('');
  const { owners } = mockCloud;

  for (let seed = 1; seed <= UPDATE_COUNT; seed++) {
    const random = createRandomGenerator(seed);
    const name = random.pick(Object.keys(interruptions));
    const [oldVersion, newVersion] = [await requestVersion(), `1.0.13.${seed}`];
    mockCloud = new FirmwareCloud(newVersion);
    mockCloud.mockRequests();
    // The new cloud starts without the watch's owner, so the entries are copied to keep the watch
    // in the account.
    for (const [mac, owner] of owners) mockCloud.owners.set(mac, owner);

    pressControl('Phone settings', 'Data format', random.pick(['default', 'other']));
    const delay = random.pick(RESPONSE_DELAYS_MS);
    pressControl('Phone settings', 'Response delay (ms)', String(delay));
    const screen = new TestUpdateScreen();
    // The check waits for the watch first, so it gets the response delay on top of its usual time.
    await advanceTime(1500 + delay);
    void screen.model.startUpdate();
    // Slow responses stretch the update, so the range for the interruption grows too: up to 9000
    // ms without a delay and 65,000 ms with 14 seconds.
    const updateTimeMs = random.nextInt(9000 + 4 * delay);
    await advanceTime(updateTimeMs);
    void interruptions[name]?.(screen);
    // Long enough for the timeouts of slow commands, so that the outcome is final: 116 seconds
    // with the longest delay.
    await advanceTime(60_000 + 4 * delay);
    const { phase } = screen.model.state;
    const details = { seed, name, delay, updateTimeMs, phase, isOpen: screen.isOpen };
    // An open screen that's neither idle nor updated would be stuck, with no button to start
    // again.
    if (screen.isOpen && phase !== 'idle' && phase !== 'updated') throw new Error(JSON.stringify(details));
    // Compares only the phase. The other details are there to appear in the error message.
    if (name === 'nothing') expect(details).toEqual({ ...details, phase: 'updated' });
    screen.close();

    await undoInterruption();
    const finalVersion = await requestVersion();
    // Success on the screen requires the new version on the watch. Otherwise either version is
    // accepted, since the watch may have finished without the screen.
    expect({ details, finalVersion }).toEqual({
      details,
      finalVersion:
        phase === 'updated' ? newVersion : expect.stringMatching(`^(${oldVersion}|${newVersion})$`),
    });

    // The interrupted update has been installed after all, so a second attempt would find nothing
    // newer.
    if (finalVersion === newVersion) continue;
    const secondAttempt = new TestUpdateScreen();
    await advanceTime(1500);
    void secondAttempt.model.startUpdate();
    // No delay is added, because `undoInterruption` has set it to 0.
    await advanceTime(12_000);
    expect({ details, phase: secondAttempt.model.state.phase }).toEqual({ details, phase: 'updated' });
    secondAttempt.close();
    await undoInterruption();
    expect({ details, firmware: await requestVersion() }).toEqual({ details, firmware: newVersion });
  }
}, 120_000);
