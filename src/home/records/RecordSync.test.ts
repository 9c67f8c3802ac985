import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { mockedParts, testHome } from '../testing';
import { RecordCards } from './RecordCards';
import { RecordSync } from './RecordSync';

const presence = ConnectDevicePresence.getInstance();
let home: ReturnType<typeof testHome>;
let parts: ReturnType<typeof mockedParts>;
let cards: RecordCards;
let records: RecordSync;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 15, 20) });
  jest.spyOn(Iot.devicesManager, 'queryDataNotUpload').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'getCurrentVitalityScore').mockRejectedValue(new Error());
  jest.spyOn(Iot.appManager, 'getTimeZone').mockResolvedValue('Europe/Berlin');
  DataCache.getInstance().timeZones = { timeZoneString: 'Europe/Berlin' };
  presence.currentMac = 'aa:bb';
  Object.assign(presence, { isBleOpen: true, areWatchesKnown: true });
  home = testHome();
  parts = mockedParts();
  parts.uploader._onUploadExerciseData.mockResolvedValue(undefined);
  cards = new RecordCards(home);
  const { queries, uploader, upkeep } = parts;
  records = new RecordSync(home, { queries, uploader, upkeep, cards });
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('pulls one at a time, and never shows it for longer than five seconds', () => {
  records._onLoadMoreBleData();
  records._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(4999);
  expect(home.state.isRefreshing).toBe(true);
  jest.advanceTimersByTime(1);
  expect(home.state.isRefreshing).toBe(false);
});

it('asks the watch again after hours in the background, where no timer has ended the refresh', () => {
  records._onLoadMoreBleData();
  jest.setSystemTime(Date.now() + 7_200_000);
  records._onLoadMoreBleData();
  records._onLoadMoreBleData();
  expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
});

it('makes do without a watch: what waits on the phone goes up, and then the cloud is asked', async () => {
  jest.mocked(Iot.devicesManager.queryDataNotUpload).mockRejectedValue(new Error());
  let endUpload = () => {};
  const { _onUploadExerciseData: upload } = parts.uploader;
  upload.mockReturnValue(new Promise((resolve) => (endUpload = () => resolve())));
  records.pull();
  await jest.advanceTimersByTimeAsync(1000);
  expect(home.state.isRefreshing).toBe(false);
  expect(upload).toHaveBeenCalledTimes(1);
  expect(parts.queries.catchUp).not.toHaveBeenCalled();
  endUpload();
  await jest.advanceTimersByTimeAsync(0);
  await records.upload();
  // Only who has pulled is told what fails.
  expect(parts.queries.catchUp.mock.calls).toEqual([[true], [false]]);
});

it.each(['onConnected', 'pull'] as const)(
  'refreshes once more after %s during a refresh, and only then frees the radio',
  async (happening) => {
    const search = jest.fn();
    records._onLoadMoreBleData();
    records[happening]();
    void home.when(({ isRefreshing }) => !isRefreshing).then(search);
    expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
    await jest.advanceTimersByTimeAsync(5000);
    expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(2);
    expect(search).not.toHaveBeenCalled();
    await jest.advanceTimersByTimeAsync(5000);
    expect(search).toHaveBeenCalledTimes(1);
  },
);

it('tells the cloud of another time zone, and asks for all cards once it has taken that', async () => {
  jest.mocked(Iot.appManager.getTimeZone).mockResolvedValue('Asia/Tokyo');
  for (const isTaken of [false, true]) {
    parts.upkeep._onSetTimeZone.mockResolvedValue(isTaken);
    await records.upload();
    expect(parts.queries._onGetNetServerData).toHaveBeenCalledTimes(isTaken ? 1 : 0);
  }
  expect(parts.upkeep._onSetTimeZone).toHaveBeenCalledWith('Asia/Tokyo');
});

describe('after an upload', () => {
  const reportOf = (functionId: number) => ({ functionId, identifier: '', data: `000000${functionId}AA` });
  const refreshed = ({ functions = [86], isWhole = true } = {}) => {
    records._onRefreshAfterUpload([{ deviceId: 'aa:bb', stateList: functions.map(reportOf) }], isWhole);
    return {
      newWatch: parts.queries._onGetCardData.mock.calls.map(([id]) => id).find((id) => id !== 'aa:bb'),
      lists: parts.queries.refresh.mock.calls.flat(2),
      isAll: parts.queries._onGetNetServerData.mock.calls.length > 0,
    };
  };

  beforeEach(() => {
    parts.queries._onGetCardData.mockImplementation((id, _, onSame) => id === 'aa:bb' && onSame?.());
    for (const functionId of ['86', '87']) {
      cards._onRefreshWatchData([{ functionId, functionData: `000000${functionId}aa` }], false);
    }
  });

  it.each([
    [[86], [88]],
    [
      [86, 341],
      [88, 341],
    ],
    [[87], [88, 'training load']],
  ])('of functions %j asks only for what the watch does not tell: %j', (functions, lists) => {
    expect(refreshed({ functions })).toEqual({ lists, isAll: false });
    const isScoreAsked = jest.mocked(Iot.devicesManager.getCurrentVitalityScore).mock.calls.length > 0;
    expect(isScoreAsked).toBe(!functions.includes(341));
  });

  it('asks for everything when a card lacks a record, but only once the cloud has all', () => {
    cards._onRefreshWatchData([{ functionId: '86', functionData: '00000000bb' }], true);
    expect(refreshed({ isWhole: false })).toEqual({ lists: [88], isAll: false });
    expect(refreshed()).toEqual({ lists: [88], isAll: true });
  });

  it('turns to the watch that was put on meanwhile', () => {
    presence.currentMac = 'ee:ff';
    expect(refreshed()).toEqual({ newWatch: 'ee:ff', lists: [], isAll: false });
  });

  it('goes on when more records may wait than one upload takes', () => {
    refreshed({ functions: Array(1999).fill(86) });
    expect(parts.uploader._onUploadExerciseData).not.toHaveBeenCalled();
    refreshed({ functions: Array(2000).fill(86) });
    expect(parts.uploader._onUploadExerciseData).toHaveBeenCalledTimes(1);
  });

  it('asks for nothing once the home tab is gone', () => {
    home.onUnmount();
    expect(refreshed()).toEqual({ lists: [], isAll: false });
  });
});

it.each([
  ['the connected watch', '["cc:dd"]', true, 'cc:dd'],
  ['the current watch without a link', '[]', true, 'ee:ff'],
  ['the current watch without Bluetooth', '["cc:dd"]', false, 'ee:ff'],
])('shows the records of %s', async (_, connected, isBleOpen, mac) => {
  presence.isBleOpen = isBleOpen;
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue(connected);
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  await records._onGetAllConnectDevice();
  await jest.advanceTimersByTimeAsync(0);
  expect(parts.queries._onGetCardData.mock.calls.map(([id]) => id)).toEqual([mac]);
});

it('turns to a known watch without asking for the last upload, and to a connected one before that tells', async () => {
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  Object.assign(records, { lastUploadDeviceId: new Promise(() => {}) });
  records._onCheckIsRefreshCardData(true);
  await jest.advanceTimersByTimeAsync(0);
  jest
    .mocked(Iot.devicesManager.queryDataNotUpload)
    .mockImplementation(async () => void parts.queries._onGetCardData('told'));
  records.onConnected();
  expect(parts.queries._onGetCardData.mock.calls.map(([id]) => id)).toEqual(['ee:ff', 'aa:bb', 'told']);
});

it('stays with a watch that has come while the cloud was thinking about the last upload', async () => {
  let tellLast = (_mac: string) => {};
  Object.assign(records, { lastUploadDeviceId: new Promise<string>((resolve) => (tellLast = resolve)) });
  parts.queries._onGetCardData.mockImplementation((cardWatch) => home.setState({ cardWatch }));
  const start = jest.spyOn(presence, '_startConnect');
  for (const mac of ['', 'ee:ff']) {
    start.mockImplementation((_isStart, onDone) => onDone?.([], mac));
    records._onCheckIsRefreshCardData(true);
    await jest.advanceTimersByTimeAsync(0);
  }
  tellLast('cc:dd');
  await jest.advanceTimersByTimeAsync(0);
  expect(home.state.cardWatch).toBe('ee:ff');
});

it("shows the cards of the watch's model while the watch is away", () => {
  Object.assign(presence, { pid: WatchAppearanceType.square2 });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
  records._onCheckIsRefreshCardData(true);
  expect(home.state.pid).toBe(WatchAppearanceType.square2);
});

it.each([
  ['of all watches in an account without one', true, undefined, ['']],
  ['of the last watch while nobody tells the account of it', false, 'ee:ff', ['ee:ff']],
  ['of none while no watch is known', false, undefined, []],
])('shows the records %s', async (_, areWatchesKnown, cardWatch, shown) => {
  Object.assign(presence, { areWatchesKnown });
  home.setState({ cardWatch });
  jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], ''));
  records._onCheckIsRefreshCardData(true);
  await jest.advanceTimersByTimeAsync(0);
  expect(parts.queries._onGetCardData.mock.calls.map(([id]) => id)).toEqual(shown);
});

it.each([
  ['once the network is back after a start without one', false, [], true],
  ['that the account may have got since it had none', true, [], true],
  ['never again while it is known', true, [{ mac: 'ee:ff' }], false],
])('connects the watch %s', async (_, areWatchesKnown, accountDeviceLists, isConnecting) => {
  Object.assign(presence, { areWatchesKnown, accountDeviceLists });
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue('[]');
  const start = jest.spyOn(presence, '_startConnect').mockImplementation();
  start.mockClear();
  await records._onGetAllConnectDevice();
  expect(start.mock.calls).toEqual([[isConnecting, expect.any(Function)]]);
});
