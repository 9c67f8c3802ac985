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
  presence.isBleOpen = true;
  home = testHome();
  home.getServerDataRefreshDate = '2026-03-10';
  parts = mockedParts();
  cards = new RecordCards(home, parts);
  records = new RecordSync(home, { ...parts, queries: parts.queries, upkeep: parts.upkeep, cards });
});

afterEach(() => {
  home.close();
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

it('ends a pull that the phone refuses after a second', async () => {
  jest.mocked(Iot.devicesManager.queryDataNotUpload).mockRejectedValue(new Error());
  records._onLoadMoreBleData();
  await jest.advanceTimersByTimeAsync(1000);
  expect(home.state.isRefreshing).toBe(false);
});

describe('after an upload', () => {
  const steps = { functionId: 86, identifier: '0056', data: '00000000AA' };
  const refreshed = async () => {
    records._onRefreshAfterUpload([{ deviceId: 'aa:bb', stateList: [steps] }]);
    await jest.advanceTimersByTimeAsync(600);
    return {
      newWatch: parts.queries._onGetCardData.mock.calls.map(([id]) => id).find((id) => id !== 'aa:bb'),
      nights: parts.queries._onQuerySleepData.mock.calls,
      full: parts.queries._onGetNetServerData.mock.calls,
    };
  };

  beforeEach(() => {
    parts.queries._onGetCardData.mockImplementation((id, _, onSame) => id === 'aa:bb' && onSame?.());
    cards._onRefreshWatchData([{ functionId: '86', functionData: '00000000aa' }], false);
  });

  it('asks only for what the watch does not tell', async () => {
    expect(await refreshed()).toEqual({ nights: [['2026-03-10', 'aa:bb']], full: [] });
    expect(Iot.devicesManager.getCurrentVitalityScore).toHaveBeenCalledWith('aa:bb');
  });

  it('asks for everything when a card lacks a record, because the cloud answered before it had it', async () => {
    cards._onRefreshWatchData([{ functionId: '86', functionData: '00000000bb' }], true);
    expect(await refreshed()).toEqual({ nights: [], full: [['2026-03-10']] });
  });

  it('asks for everything on a new day', async () => {
    home.getServerDataRefreshDate = '2026-03-09';
    expect(await refreshed()).toEqual({ nights: [], full: [['2026-03-10']] });
  });

  it('turns to the watch that was put on meanwhile, also on a new day', async () => {
    home.getServerDataRefreshDate = '2026-03-09';
    presence.currentMac = 'ee:ff';
    expect(await refreshed()).toEqual({ newWatch: 'ee:ff', nights: [], full: [] });
  });

  it('asks for everything in another time zone, and tells the cloud', async () => {
    jest.mocked(Iot.appManager.getTimeZone).mockResolvedValue('Asia/Tokyo');
    expect(await refreshed()).toEqual({ nights: [], full: [['2026-03-10']] });
    expect(parts.upkeep._onSetTimeZone).toHaveBeenCalledWith('Asia/Tokyo');
  });

  it('pulls again when more records may wait than one upload takes', () => {
    const upload = (count: number) =>
      records._onRefreshAfterUpload([{ deviceId: 'aa:bb', stateList: Array(count).fill(steps) }]);
    upload(1999);
    expect(Iot.devicesManager.queryDataNotUpload).not.toHaveBeenCalled();
    upload(2000);
    expect(Iot.devicesManager.queryDataNotUpload).toHaveBeenCalledTimes(1);
  });

  it('asks for nothing once the home tab is gone', async () => {
    home.close();
    expect(await refreshed()).toEqual({ nights: [], full: [] });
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
  expect(parts.queries._onGetCardData.mock.calls.map(([id]) => id)).toEqual([mac]);
});

describe('while the watch is away', () => {
  it("shows the cards of the watch's model", () => {
    Object.assign(presence, { pid: WatchAppearanceType.square2 });
    jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], 'ee:ff'));
    records._onCheckIsRefreshCardData(true);
    expect(home.state.pid).toBe(WatchAppearanceType.square2);
  });

  const look = async (mac: string) => {
    home.getCardDataDeviceId = 'ee:ff';
    jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue('[]');
    jest.spyOn(presence, '_startConnect').mockImplementation((_isStart, onDone) => onDone?.([], mac));
    parts.queries._onGetCardData.mockImplementation((id, _, onSame) => id === 'ee:ff' && onSame?.());
    await records._onGetAllConnectDevice();
    return parts.queries._onGetNetServerData.mock.calls;
  };

  it.each([
    ['tells the list of watches', 'ee:ff'],
    ['fails to tell it', ''],
  ])('asks for all cards on a new day, and only then, when the cloud %s', async (_, mac) => {
    Object.assign(presence, { accountDeviceLists: [{ mac: 'ee:ff' }] });
    expect(await look(mac)).toEqual([]);
    home.getServerDataRefreshDate = '2026-03-09';
    expect(await look(mac)).toEqual([['2026-03-10']]);
  });
});

it.each([
  ['once the network is back after a start without one', [], true],
  ['never again while it is known', [{ mac: 'ee:ff' }], false],
])('connects the watch %s', async (_, accountDeviceLists, isConnecting) => {
  Object.assign(presence, { accountDeviceLists });
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue('[]');
  const start = jest.spyOn(presence, '_startConnect').mockImplementation();
  start.mockClear();
  await records._onGetAllConnectDevice();
  expect(start.mock.calls).toEqual([[isConnecting, expect.any(Function)]]);
});
