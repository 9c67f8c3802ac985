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
import { appEvents } from '../../../platform/events';
import { FileStore } from '../../../platform/FileStore';
import { Iot } from '../../../platform/native/Iot';
import type { DownloadOptions } from '../../../platform/storage/FileStoreApi';
import { createRandomGenerator } from '../../../platform/testing';
import { OtaScreen } from './OtaScreen';
import type { FirmwareUpdateParams } from './openUpdateScreen';

const UPDATE_COUNT = 200;
const FILE_SIZE_KB = 3;
const DOWNLOAD_MS = 2000;
/** Time that the phone and the watch need for each response. */
const RESPONSE_DELAYS_MS = [0, 0, 5000, 14_000];

/** Simulates the cloud, with an account and new firmware. */
class FirmwareCloud extends FakeWatchCloud {
  /** Whether the network returns a login page instead of the file, as in hotels. */
  returnsLoginPage = false;

  constructor(readonly newVersion: string) {
    super();
  }

  override mockRequests(): void {
    super.mockRequests();
    const { newVersion } = this;
    const url = `https://files.example/${newVersion}.bin?key=1`;
    const update = { newVersion, url, fileSize: FILE_SIZE_KB, description: 'Better' };
    mockRequest('_onCheckOtaAvailable', () => this.respond(() => [update]));
    mockRequest('_recordOtaNumber', () => {});
  }

  signal: AbortSignal | undefined;

  async download(path: string, { signal }: DownloadOptions): Promise<void> {
    this.signal = signal;
    await waitMs(DOWNLOAD_MS);
    if (!this.isReachable) throw new Error('no network');
    await FileStore.write(
      path,
      this.returnsLoginPage ? '<!DOCTYPE html>' : new Uint8Array(FILE_SIZE_KB * 1024),
    );
  }
}

let mockCloud: FirmwareCloud;
jest.mock('../../../cloud/VmWatchFetchAccess');
jest.mock('../../../platform/clock');
jest.mock('../../../platform/FileStore', () => ({
  FileStore: {
    ...jest.requireActual('../../../platform/storage/testing').createTestFileStore(),
    download: (_: string, path: string, options: DownloadOptions) => mockCloud.download(path, options),
  },
}));

const presence = ConnectDevicePresence.getInstance();
const waitMs = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/** An update screen. `isOpen` is false once it has closed. */
class TestUpdateScreen {
  isOpen = true;
  readonly navigation;
  readonly model;

  constructor(swVersion = '1.0.12.0') {
    const { mac, pid } = WATCH;
    this.navigation = createTestNavigation<FirmwareUpdateParams>({ mac, pid, swVersion, battery: 80 });
    this.model = new OtaScreen(this.navigation);
    this.navigation.pop.mockImplementation(() => this.close());
    this.model.onMount();
  }

  close(): void {
    this.isOpen = false;
    this.model.onUnmount();
  }
}

const createNoResponseMock = (operation: string) => () => {
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', operation);
};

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

function undoInterruption(): Promise<void> {
  Object.assign(mockCloud, { isReachable: true, returnsLoginPage: false });
  pressControl('Phone settings', 'Command that fails', 'none');
  pressControl('Phone settings', 'Response delay (ms)', '0');
  return restoreConnection(presence, WATCH);
}

const requestVersion = () => Iot.devicesManager.getFirmwareVersion(WATCH.mac);

beforeAll(() => {
  jest.useFakeTimers();
});

async function connectWatch(newVersion: string): Promise<void> {
  mockCloud = new FirmwareCloud(newVersion);
  mockCloud.mockRequests();
  globalThis.fetch = mockCloud.fetch as never;
  await resetWatches();
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await advanceTime(10_000);
}

it('cancels the download when the user goes back', async () => {
  await connectWatch('1.0.99.0');
  const screen = new TestUpdateScreen();
  await advanceTime(1500);
  const negotiationSpy = jest.spyOn(Iot.devicesManager, 'consultSppParams');
  void screen.model.startUpdate();
  await advanceTime(DOWNLOAD_MS / 2);
  expect([screen.model.state.phase, mockCloud.signal?.aborted]).toEqual(['downloading', false]);
  screen.model._editBack();
  expect([screen.isOpen, mockCloud.signal?.aborted]).toEqual([false, true]);
  await advanceTime(10_000);
  expect(negotiationSpy).not.toHaveBeenCalled();
  negotiationSpy.mockRestore();
  await undoInterruption();
});

it('can check for updates again after a failure', async () => {
  await connectWatch('1.0.99.0');
  const versionSpy = jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockRejectedValue(new Error());
  const { model } = new TestUpdateScreen('');
  await advanceTime(1500);
  expect(model.state).toMatchObject({ newFirmware: undefined, hasCheckFailed: true });
  versionSpy.mockRestore();
  mockCloud.isReachable = false;
  void model.checkForUpdate();
  await advanceTime(1500);
  expect(model.state).toMatchObject({ newFirmware: undefined, hasCheckFailed: true });
  mockCloud.isReachable = true;
  void model.checkForUpdate();
  await advanceTime(1500);
  expect(model.state).toMatchObject({ newFirmware: { newVersion: '1.0.99.0' }, hasCheckFailed: false });
  model.onUnmount();
  await undoInterruption();
});

it('waits for the version of a slow watch', async () => {
  await connectWatch('1.0.99.0');
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  const { model } = new TestUpdateScreen('');
  await advanceTime(15_000);
  expect(model.state).toMatchObject({ newFirmware: { newVersion: '1.0.99.0' }, hasCheckFailed: false });
  model.onUnmount();
  await undoInterruption();
});

it('starts to send the firmware as soon as the watch has ended the negotiation, whatever its result', async () => {
  await connectWatch('1.0.99.0');
  const negotiationSpy = jest.spyOn(Iot.devicesManager, 'consultSppParams').mockResolvedValue('11');
  const startSpy = jest.spyOn(Iot.devicesManager, 'startSppUpdate').mockResolvedValue(undefined);
  const { model } = new TestUpdateScreen();
  await advanceTime(1500);
  void model.startUpdate();
  await advanceTime(5000);
  expect(startSpy).not.toHaveBeenCalled();
  appEvents.emit('UpdateEvent', { category: 'NegotiationEnd', value: '0' });
  await advanceTime(1000);
  expect(startSpy).toHaveBeenCalledWith(WATCH.pid, WATCH.mac, '1.0.99.0');
  appEvents.emit('UpdateEvent', { category: 'updated', status: 1 });
  await advanceTime(0);
  expect(model.state.phase).toBe('updated');
  model.onUnmount();
  negotiationSpy.mockRestore();
  startSpy.mockRestore();
  await undoInterruption();
});

it('reports a finished update to the previous screen once', async () => {
  await connectWatch('1.0.12.1');
  const screen = new TestUpdateScreen();
  const otaCallback = jest.fn();
  screen.navigation.params.otaCallback = otaCallback;
  await advanceTime(1500);
  void screen.model.startUpdate();
  await advanceTime(30_000);
  for (const _ of [1, 2]) screen.model._editBack();
  expect(otaCallback.mock.calls).toEqual([[WATCH.mac, WATCH.pid, true, true]]);
  await undoInterruption();
});

it('keeps the downloaded file for a second attempt', async () => {
  const isFileDownloaded = () => FileStore.exists(`${FileStore.cacheFolder}/ota/1.0.12.2.bin`);
  await connectWatch('1.0.12.2');
  let finishCancel = (_: unknown) => {};
  const cancelSpy = jest.spyOn(Iot.devicesManager, 'cancelSppUpdate');
  cancelSpy.mockReturnValue(new Promise((resolve) => (finishCancel = resolve)) as never);
  createNoResponseMock('consultSppParams')();
  const { model } = new TestUpdateScreen();
  await advanceTime(1500);
  void model.startUpdate();
  await advanceTime(30_000);
  expect([model.state.phase, await isFileDownloaded()]).toEqual(['idle', true]);
  pressControl('Phone settings', 'Command that fails', 'none');
  void model.startUpdate();
  await advanceTime(1000);
  finishCancel(undefined);
  await advanceTime(30_000);
  expect([model.state.phase, await isFileDownloaded()]).toEqual(['updated', false]);
  cancelSpy.mockRestore();
  model.onUnmount();
  await undoInterruption();
});

it('an interrupted update never leaves incomplete firmware on the watch', async () => {
  await connectWatch('');
  const { owners } = mockCloud;

  for (let seed = 1; seed <= UPDATE_COUNT; seed++) {
    const random = createRandomGenerator(seed);
    const name = random.pick(Object.keys(interruptions));
    const [oldVersion, newVersion] = [await requestVersion(), `1.0.13.${seed}`];
    mockCloud = new FirmwareCloud(newVersion);
    mockCloud.mockRequests();
    for (const [mac, owner] of owners) mockCloud.owners.set(mac, owner);

    pressControl('Phone settings', 'Data format', random.pick(['default', 'other']));
    const delay = random.pick(RESPONSE_DELAYS_MS);
    pressControl('Phone settings', 'Response delay (ms)', String(delay));
    const screen = new TestUpdateScreen();
    await advanceTime(1500 + delay);
    void screen.model.startUpdate();
    const updateTimeMs = random.nextInt(9000 + 4 * delay);
    await advanceTime(updateTimeMs);
    void interruptions[name]?.(screen);
    await advanceTime(60_000 + 4 * delay);
    const { phase } = screen.model.state;
    const details = { seed, name, delay, updateTimeMs, phase, isOpen: screen.isOpen };
    if (screen.isOpen && phase !== 'idle' && phase !== 'updated') throw new Error(JSON.stringify(details));
    if (name === 'nothing') expect(details).toEqual({ ...details, phase: 'updated' });
    screen.close();

    await undoInterruption();
    const finalVersion = await requestVersion();
    expect({ details, finalVersion }).toEqual({
      details,
      finalVersion:
        phase === 'updated' ? newVersion : expect.stringMatching(`^(${oldVersion}|${newVersion})$`),
    });

    if (finalVersion === newVersion) continue;
    const secondAttempt = new TestUpdateScreen();
    await advanceTime(1500);
    void secondAttempt.model.startUpdate();
    await advanceTime(12_000);
    expect({ details, phase: secondAttempt.model.state.phase }).toEqual({ details, phase: 'updated' });
    secondAttempt.close();
    await undoInterruption();
    expect({ details, firmware: await requestVersion() }).toEqual({ details, firmware: newVersion });
  }
}, 120_000);
