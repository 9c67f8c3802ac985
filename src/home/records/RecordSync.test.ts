/*
 * Checks how `RecordSync` moves from a refresh to an upload and then to the cloud queries, with
 * the phone's native calls and the clock under the control of the tests. `CardRecords` and
 * `TimeSync` are real objects, while `cardQueries` and `recordUploader` are mocks whose calls are
 * inspected. Whether `queryDataNotUpload` resolves or rejects decides the path: a rejection starts
 * an upload of the phone's records. `presence` is a singleton shared by the tests, so `beforeEach`
 * sets its fields again before building the objects.
 */
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { createMockServices, createTestHomeScreen } from '../testing';
import { TimeSync } from '../watch/TimeSync';
import { CardRecords } from './CardRecords';
import { RecordSync } from './RecordSync';

const presence = ConnectDevicePresence.getInstance();
let homeScreen: ReturnType<typeof createTestHomeScreen>;
let services: ReturnType<typeof createMockServices>;
let cardRecords: CardRecords;
let timeSync: TimeSync;
let recordSync: RecordSync;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15, 20) });
  // A resolved query means that a watch responds, so no upload starts by itself. Tests without a
  // watch make it reject.
  jest.spyOn(Iot.devicesManager, 'queryDataNotUpload').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'getCurrentVitalityScore').mockRejectedValue(new Error());
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Europe/Berlin');
  // The cached zone equals the one that the phone reports. The time zone test changes only the
  // phone's side.
  DataCache.getInstance().timeZones = { timeZoneString: 'Europe/Berlin' };
  presence.currentMac = 'aa:bb';
  Object.assign(presence, { isBleOpen: true, isWatchListLoaded: true });
  homeScreen = createTestHomeScreen();
  services = createMockServices();
  services.recordUploader._onUploadExerciseData.mockResolvedValue(undefined);
  cardRecords = new CardRecords(homeScreen);
  timeSync = new TimeSync(homeScreen, services);
  const { cardQueries, recordUploader } = services;
  recordSync = new RecordSync(homeScreen, { cardQueries, recordUploader, timeSync, cardRecords });
});

afterEach(() => homeScreen.onUnmount());

it('runs one refresh at a time, and shows it for at most five seconds', () => {
  recordSync._onLoadMoreBleData();
  recordSync._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(4999);
  expect(homeScreen.state.isRefreshing).toBe(true);
  // The limit is 5000 ms, so the refresh still runs at 4999 and ends with this last millisecond.
  jest.advanceTimersByTime(1);
  expect(homeScreen.state.isRefreshing).toBe(false);
});

it('refreshes again after hours in the background, although no timer has ended the last refresh', () => {
  recordSync._onLoadMoreBleData();
  // This moves the clock by two hours without firing timers, as when the app is suspended.
  // `isRefreshing` is still true, but the deadline has passed, so the next call starts a refresh.
  // That one sets a new deadline, so the third call is ignored.
  jest.setSystemTime(Date.now() + 7_200_000);
  recordSync._onLoadMoreBleData();
  recordSync._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
});

it('uploads pending phone data before querying the cloud when no watch is connected', async () => {
  jest.mocked(Iot.devicesManager.queryDataNotUpload).mockRejectedValue(new Error());
  let finishUpload = () => {};
  const { _onUploadExerciseData: uploadMock } = services.recordUploader;
  // The upload stays pending until the test calls `finishUpload`, which makes the order of upload
  // and query visible.
  uploadMock.mockReturnValue(new Promise((resolve) => (finishUpload = () => resolve())));
  recordSync.onPullToRefresh();
  // The failed query replaces the timer of five seconds with one of a single second.
  await jest.advanceTimersByTimeAsync(1000);
  expect(homeScreen.state.isRefreshing).toBe(false);
  expect(uploadMock).toHaveBeenCalledTimes(1);
  expect(services.cardQueries.requestMissingData).not.toHaveBeenCalled();
  finishUpload();
  await jest.advanceTimersByTimeAsync(0);
  // This second upload shows that the first one has reset `shouldShowErrors`.
  await recordSync.uploadRecords();
  // Errors are shown only after the user has pulled to refresh.
  expect(services.cardQueries.requestMissingData.mock.calls).toEqual([[true], [false]]);
});

it('uploads nothing if the user logs out before the phone reports that no watch is connected', async () => {
  jest.mocked(Iot.devicesManager.queryDataNotUpload).mockImplementation(async () => {
    // The logout happens while the query is pending, so `uploadRecords` finds the screen unmounted
    // when the rejection arrives.
    homeScreen.onUnmount();
    throw new Error();
  });
  recordSync._onLoadMoreBleData();
  await jest.advanceTimersByTimeAsync(0);
  expect(services.recordUploader._onUploadExerciseData).not.toHaveBeenCalled();
});

it('requests new records if a watch connects during a refresh, and starts no search for watches in between', async () => {
  const startSearch = jest.fn();
  recordSync._onLoadMoreBleData();
  void homeScreen.waitForState(({ isRefreshing }) => !isRefreshing).then(startSearch);
  await jest.advanceTimersByTimeAsync(4000);
  recordSync.onWatchConnected();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
  // Connecting after 4000 ms restarts the five seconds. The first timer would have ended the
  // refresh at 5000 ms, but now it must last until 9000 ms.
  await jest.advanceTimersByTimeAsync(4999);
  expect(startSearch).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1);
  expect(startSearch).toHaveBeenCalledTimes(1);
});

it('uploads a new time zone, and reloads all cards and the open screen once the cloud has stored it', async () => {
  jest.mocked(Iot.appManager.getTimeZone).mockResolvedValue('Asia/Tokyo');
  const reloadScreen = jest.fn();
  homeScreen.listen('TimeZoneUploaded', reloadScreen);
  const setTimeZone = jest.spyOn(timeSync, '_onSetTimeZone');
  // If the cloud hasn't stored the zone, nothing is reloaded, and the next upload tries again.
  for (const isUploaded of [false, true]) {
    setTimeZone.mockResolvedValue(isUploaded);
    await recordSync.uploadRecords();
    expect(services.cardQueries._onGetNetServerData).toHaveBeenCalledTimes(isUploaded ? 1 : 0);
    expect(reloadScreen).toHaveBeenCalledTimes(isUploaded ? 1 : 0);
  }
  expect(setTimeZone).toHaveBeenCalledWith('Asia/Tokyo');
});

describe('after an upload', () => {
  const createStateReport = (recordType: number) => ({
    functionId: recordType,
    identifier: '',
    data: `000000${recordType}AA`,
  });
  const refreshAfterUpload = (recordTypes = [86]) => {
    recordSync._onRefreshAfterUpload([{ deviceId: 'aa:bb', stateList: recordTypes.map(createStateReport) }]);
    // Flattening two levels turns the calls `[[[88, 341]]]` into `[88, 341]`, and no calls into an
    // empty list.
    return services.cardQueries.refreshCards.mock.calls.flat(2);
  };

  it.each([
    [[86], [88]],
    [
      [86, 341],
      [88, 341],
    ],
    [[87], [88, 'training load']],
  ])(
    'of record types %j requests only the data that the watch does not send: %j',
    (recordTypes, expectedDataTypes) => {
      expect(refreshAfterUpload(recordTypes)).toEqual(expectedDataTypes);
      const isScoreRequested = jest.mocked(Iot.devicesManager.getCurrentVitalityScore).mock.calls.length > 0;
      // The score is requested separately only if the upload contained no record of type 341.
      expect(isScoreRequested).toBe(!recordTypes.includes(341));
    },
  );

  it('shows the cards of the watch that the user has put on meanwhile', () => {
    // The upload still names `aa:bb`, but the cards must follow the watch that is current when the
    // upload ends.
    presence.currentMac = 'EE:FF';
    refreshAfterUpload();
    expect(services.cardQueries._onGetCardData.mock.calls).toEqual([['EE:FF']]);
  });

  it('requests nothing after the home tab is closed', () => {
    homeScreen.onUnmount();
    expect(refreshAfterUpload()).toEqual([]);
  });
});
