import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { createMockServices, createTestHomeScreen } from '../testing';
import { CardRecords } from './CardRecords';
import { RecordSync } from './RecordSync';

const presence = ConnectDevicePresence.getInstance();
let homeScreen: ReturnType<typeof createTestHomeScreen>;
let services: ReturnType<typeof createMockServices>;
let cardRecords: CardRecords;
let recordSync: RecordSync;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15, 20) });
  jest.spyOn(Iot.devicesManager, 'queryDataNotUpload').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'getCurrentVitalityScore').mockRejectedValue(new Error());
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Europe/Berlin');
  DataCache.getInstance().timeZones = { timeZoneString: 'Europe/Berlin' };
  presence.currentMac = 'aa:bb';
  Object.assign(presence, { isBleOpen: true, isWatchListLoaded: true });
  homeScreen = createTestHomeScreen();
  services = createMockServices();
  services.recordUploader._onUploadExerciseData.mockResolvedValue(undefined);
  cardRecords = new CardRecords(homeScreen);
  const { cardQueries, recordUploader, watchSettingsSync } = services;
  recordSync = new RecordSync(homeScreen, { cardQueries, recordUploader, watchSettingsSync, cardRecords });
});

afterEach(() => {
  homeScreen.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('pulls one at a time, and never shows it for longer than five seconds', () => {
  recordSync._onLoadMoreBleData();
  recordSync._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(4999);
  expect(homeScreen.state.isRefreshing).toBe(true);
  jest.advanceTimersByTime(1);
  expect(homeScreen.state.isRefreshing).toBe(false);
});

it('asks the watch again after hours in the background, where no timer has ended the refresh', () => {
  recordSync._onLoadMoreBleData();
  jest.setSystemTime(Date.now() + 7_200_000);
  recordSync._onLoadMoreBleData();
  recordSync._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
});

it('makes do without a watch: what waits on the phone goes up, and then the cloud is asked', async () => {
  jest.mocked(Iot.devicesManager.queryDataNotUpload).mockRejectedValue(new Error());
  let finishUpload = () => {};
  const { _onUploadExerciseData: uploadMock } = services.recordUploader;
  uploadMock.mockReturnValue(new Promise((resolve) => (finishUpload = () => resolve())));
  recordSync.onPullToRefresh();
  await jest.advanceTimersByTimeAsync(1000);
  expect(homeScreen.state.isRefreshing).toBe(false);
  expect(uploadMock).toHaveBeenCalledTimes(1);
  expect(services.cardQueries.requestMissing).not.toHaveBeenCalled();
  finishUpload();
  await jest.advanceTimersByTimeAsync(0);
  await recordSync.uploadRecords();
  // Only who has pulled is told what fails.
  expect(services.cardQueries.requestMissing.mock.calls).toEqual([[true], [false]]);
});

it.each(['onWatchConnected', 'onPullToRefresh'] as const)(
  'refreshes once more after %s during a refresh, and only then frees the radio',
  async (methodName) => {
    const startSearch = jest.fn();
    recordSync._onLoadMoreBleData();
    recordSync[methodName]();
    void homeScreen.waitForState(({ isRefreshing }) => !isRefreshing).then(startSearch);
    expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
    await jest.advanceTimersByTimeAsync(5000);
    expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
    expect(startSearch).not.toHaveBeenCalled();
    await jest.advanceTimersByTimeAsync(5000);
    expect(startSearch).toHaveBeenCalledTimes(1);
  },
);

it('tells the cloud of another time zone, and asks for all cards once it has taken that', async () => {
  jest.mocked(Iot.appManager.getTimeZone).mockResolvedValue('Asia/Tokyo');
  for (const isUploaded of [false, true]) {
    services.watchSettingsSync._onSetTimeZone.mockResolvedValue(isUploaded);
    await recordSync.uploadRecords();
    expect(services.cardQueries._onGetNetServerData).toHaveBeenCalledTimes(isUploaded ? 1 : 0);
  }
  expect(services.watchSettingsSync._onSetTimeZone).toHaveBeenCalledWith('Asia/Tokyo');
});

describe('after an upload', () => {
  const createStateReport = (recordType: number) => ({
    functionId: recordType,
    identifier: '',
    data: `000000${recordType}AA`,
  });
  const refreshAfterUpload = ({ functions: recordTypes = [86], isWhole: isComplete = true } = {}) => {
    recordSync._onRefreshAfterUpload(
      [{ deviceId: 'aa:bb', stateList: recordTypes.map(createStateReport) }],
      isComplete,
    );
    return {
      newWatch: services.cardQueries._onGetCardData.mock.calls
        .map(([mac]) => mac)
        .find((mac) => mac !== 'aa:bb'),
      lists: services.cardQueries.refresh.mock.calls.flat(2),
      isAll: services.cardQueries._onGetNetServerData.mock.calls.length > 0,
    };
  };

  beforeEach(() => {
    services.cardQueries._onGetCardData.mockImplementation((id, _, onSame) => id === 'aa:bb' && onSame?.());
    for (const recordType of ['86', '87']) {
      cardRecords._onRefreshWatchData(
        [{ functionId: recordType, functionData: `000000${recordType}aa` }],
        false,
      );
    }
  });

  it.each([
    [[86], [88]],
    [
      [86, 341],
      [88, 341],
    ],
    [[87], [88, 'training load']],
  ])('of functions %j asks only for what the watch does not tell: %j', (recordTypes, expectedDataTypes) => {
    expect(refreshAfterUpload({ functions: recordTypes })).toEqual({
      lists: expectedDataTypes,
      isAll: false,
    });
    const isScoreRequested = jest.mocked(Iot.devicesManager.getCurrentVitalityScore).mock.calls.length > 0;
    expect(isScoreRequested).toBe(!recordTypes.includes(341));
  });

  it('asks for everything when a card lacks a record, but only once the cloud has all', () => {
    cardRecords._onRefreshWatchData([{ functionId: '86', functionData: '00000000bb' }], true);
    expect(refreshAfterUpload({ isWhole: false })).toEqual({ lists: [88], isAll: false });
    expect(refreshAfterUpload()).toEqual({ lists: [88], isAll: true });
  });

  it('turns to the watch that was put on meanwhile', () => {
    presence.currentMac = 'ee:ff';
    expect(refreshAfterUpload()).toEqual({ newWatch: 'ee:ff', lists: [], isAll: false });
  });

  it('goes on when more records may wait than one upload takes', () => {
    refreshAfterUpload({ functions: Array(1999).fill(86) });
    expect(services.recordUploader._onUploadExerciseData).not.toHaveBeenCalled();
    refreshAfterUpload({ functions: Array(2000).fill(86) });
    expect(services.recordUploader._onUploadExerciseData).toHaveBeenCalledTimes(1);
  });

  it('asks for nothing once the home tab is gone', () => {
    homeScreen.onUnmount();
    expect(refreshAfterUpload()).toEqual({ lists: [], isAll: false });
  });
});

it.each([
  ['the connected watch', '["cc:dd"]', true, 'cc:dd'],
  ['the current watch without a link', '[]', true, 'ee:ff'],
  ['the current watch without Bluetooth', '["cc:dd"]', false, 'ee:ff'],
])('shows the records of %s', async (_, connectedMacsJson, isBleOpen, mac) => {
  presence.isBleOpen = isBleOpen;
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue(connectedMacsJson);
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  await recordSync._onGetAllConnectDevice();
  await jest.advanceTimersByTimeAsync(0);
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual([mac]);
});

it('turns to a known watch without asking for the last upload, and to a connected one before that tells', async () => {
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  Object.assign(recordSync, { lastUploadDeviceId: new Promise(() => {}) });
  recordSync._onCheckIsRefreshCardData(true);
  await jest.advanceTimersByTimeAsync(0);
  jest
    .mocked(Iot.devicesManager.queryDataNotUpload)
    .mockImplementation(async () => void services.cardQueries._onGetCardData('told'));
  recordSync.onWatchConnected();
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual([
    'ee:ff',
    'aa:bb',
    'told',
  ]);
});

it('stays with a watch that has come while the cloud was thinking about the last upload', async () => {
  let resolveLastUpload = (_mac: string) => {};
  Object.assign(recordSync, {
    lastUploadDeviceId: new Promise<string>((resolve) => (resolveLastUpload = resolve)),
  });
  services.cardQueries._onGetCardData.mockImplementation((cardWatchMac) =>
    homeScreen.setState({ cardWatchMac }),
  );
  const startConnect = jest.spyOn(presence, '_startConnect');
  for (const mac of ['', 'ee:ff']) {
    startConnect.mockImplementation((_isStart, onDone) => onDone?.([], mac));
    recordSync._onCheckIsRefreshCardData(true);
    await jest.advanceTimersByTimeAsync(0);
  }
  resolveLastUpload('cc:dd');
  await jest.advanceTimersByTimeAsync(0);
  expect(homeScreen.state.cardWatchMac).toBe('ee:ff');
});

it("shows the cards of the watch's model while the watch is away", () => {
  Object.assign(presence, { pid: WatchAppearanceType.square2 });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  recordSync._onCheckIsRefreshCardData(true);
  expect(homeScreen.state.pid).toBe(WatchAppearanceType.square2);
});

it.each([
  ['of all watches in an account without one', true, undefined, ['']],
  ['of the last watch while nobody tells the account of it', false, 'ee:ff', ['ee:ff']],
  ['of none while no watch is known', false, undefined, []],
])('shows the records %s', async (_, isWatchListLoaded, cardWatchMac, expectedMacs) => {
  Object.assign(presence, { isWatchListLoaded });
  homeScreen.setState({ cardWatchMac });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], ''));
  recordSync._onCheckIsRefreshCardData(true);
  await jest.advanceTimersByTimeAsync(0);
  expect(services.cardQueries._onGetCardData.mock.calls.map(([mac]) => mac)).toEqual(expectedMacs);
});

it.each([
  ['once the network is back after a start without one', false, [], true],
  ['that the account may have got since it had none', true, [], true],
  ['never again while it is known', true, [{ mac: 'ee:ff' }], false],
])('connects the watch %s', async (_, isWatchListLoaded, accountDeviceLists, isConnecting) => {
  Object.assign(presence, { isWatchListLoaded, accountDeviceLists });
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue('[]');
  const startConnect = jest.spyOn(presence, '_startConnect').mockImplementation();
  startConnect.mockClear();
  await recordSync._onGetAllConnectDevice();
  expect(startConnect.mock.calls).toEqual([[isConnecting, expect.any(Function)]]);
});
