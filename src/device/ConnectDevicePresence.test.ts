import { DataCache } from '../platform/DataCache';
import type { ConnectPresenceEvent } from '../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { setToastHandler } from '../platform/showToast';
import { systemServices } from '../platform/systemServices';
import { startActivity } from './activities';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from './ConnectDevicePresence';
import {
  addDisconnectedWatch,
  FakeWatchCloud,
  getConnectedMacs,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  startSession,
  switchBluetooth,
  WATCH,
} from './testing';

let mockWatchCloud: FakeWatchCloud;
jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    return mockWatchCloud.cloudAccess;
  },
}));

const RETRY_DELAY_MS = 8000;
const native = Iot.devicesManager;
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let presence: ConnectDevicePresence;
let presenceEvents: ConnectPresenceEvent[];
let listener: EventSubscription;

const getFailureReasons = () =>
  presenceEvents.filter(({ category }) => category === 'boundFail').map(({ event }) => event.errorInfo);
const getAddScreenEvents = () =>
  presenceEvents.filter(({ category }) => category === 'pushAddScreen').map(({ event }) => event);

beforeEach(async () => {
  jest.useFakeTimers();
  mockWatchCloud = new FakeWatchCloud();
  globalThis.fetch = mockWatchCloud.fetch as never;
  DataCache.getInstance().saveLastConnectDeviceInfo({ deviceId: '', totalNumber: 0, pid: '' });
  await resetWatches();
  presence = new ConnectDevicePresence();
  presenceEvents = [];
  listener = appEvents.addListener('ConnectPresenceEvent', (event) => presenceEvents.push(event));
});

afterEach(() => {
  presence._connectPresenceRelease();
  listener.remove();
  jest.restoreAllMocks();
});

async function addAndConnect(...watches: (typeof WATCH)[]): Promise<void> {
  for (const watch of watches) await addDisconnectedWatch(watch);
  startSession(presence);
  await advanceTime(3000);
  expect(await getConnectedMacs()).toEqual([watches[0]?.mac]);
  presenceEvents.length = 0;
}

describe('the link comes back', () => {
  it.each([false, true])('after a drop (MAC address in capitals: %s)', async (writesCapitals) => {
    mockWatchCloud.usesUppercaseMacs = writesCapitals;
    await addAndConnect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
    pressOnWatch(WATCH, 'In reach', 'on');
    await advanceTime(2 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
    expect(presenceEvents.at(-2)?.category).toBe('boundSuccess');
  });

  it('at once when Bluetooth is on again, and not before', async () => {
    await addAndConnect(WATCH);
    switchBluetooth('off');
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(getFailureReasons()).toEqual(['turnon_bluetooth']);
    switchBluetooth('on');
    await advanceTime(2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('although the user has looked for other watches meanwhile', async () => {
    await addAndConnect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await advanceTime(RETRY_DELAY_MS / 2);
    presence._onCloseConnectInterval();
    pressOnWatch(WATCH, 'In reach', 'on');
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['waits for the next try', RETRY_DELAY_MS / 2],
    ['is being tried', RETRY_DELAY_MS + 1000],
  ])('but not to a watch that the user gives away while it %s', async (_, time) => {
    await addAndConnect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await advanceTime(time);
    presence._onCloseConnectInterval();
    presence.isActiveDisConnnect = true;
    appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false });
    pressOnWatch(WATCH, 'In reach', 'on');
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('once the cloud answers, after a start without a network', async () => {
    await addDisconnectedWatch(WATCH);
    mockWatchCloud.isReachable = false;
    startSession(presence);
    await advanceTime(3 * RETRY_DELAY_MS);
    mockWatchCloud.isReachable = true;
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('also when the user picks the watch from a list that is older than the link', async () => {
    await addAndConnect(WATCH);
    presence.isActiveDisConnnect = true;
    void native.disConnectAllDevice();
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('but not after a disconnect that the user asked for', async () => {
    await addAndConnect(WATCH);
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('but not to a watch that the phone has to forget first', async () => {
    await addAndConnect(WATCH);
    const reconnect = jest.spyOn(native, 'reConnectDevicePresence');
    pressOnWatch(WATCH, 'Remove the pairing');
    await advanceTime(5 * RETRY_DELAY_MS);
    expect(getFailureReasons()).toEqual([PEER_REMOVED]);
    expect(reconnect).toHaveBeenCalledTimes(1);
    expect(presence.connectState).toBe(ConnectState.disConnect);
  });
});

it.each(['isDeviceConnecting', 'getAllConnectedDevice', 'getBleSwitchStatus', 'reConnectDevicePresence'])(
  'connects the watch at last when the phone has left one question open: %s',
  async (question) => {
    await addDisconnectedWatch(WATCH);
    pressControl('Phone settings', 'It fails', 'without an answer');
    pressControl('Phone settings', 'Fails to do', question);
    startSession(presence);
    await advanceTime(3000);
    pressControl('Phone settings', 'Fails to do', 'nothing');
    await advanceTime(150_000);
    expect([await getConnectedMacs(), presence.connectState]).toEqual([[WATCH.mac], ConnectState.connected]);
  },
);

it('waits for a watch that takes its time for each step of the link', async () => {
  await addDisconnectedWatch(WATCH);
  const { reConnectDevicePresence } = native;
  const reconnectSpy = jest
    .spyOn(native, 'reConnectDevicePresence')
    .mockImplementation(async (mac, params) => {
      await new Promise((resolve) => setTimeout(resolve, 7 * 14_000));
      return reConnectDevicePresence(mac, params);
    });
  startSession(presence);
  await advanceTime(110_000);
  expect([reconnectSpy.mock.calls.length, await getConnectedMacs()]).toEqual([1, [WATCH.mac]]);
});

it('adds a watch anew that asks for it only after the phone has refused the link', async () => {
  await addDisconnectedWatch(WATCH);
  jest.spyOn(native, 'reConnectDevicePresence').mockRejectedValueOnce({ code: '0', message: 'not bound' });
  startSession(presence);
  await advanceTime(1000);
  appEvents.emit('ExtendEvent', { category: 'pushAddScreen', pid: WATCH.pid, color: WATCH.color });
  expect(getAddScreenEvents()).toEqual([{ ...WATCH, isBound: true }]);
});

it('tells of a pairing that the watch has removed also when that shows only once the link is up', async () => {
  await addDisconnectedWatch(WATCH);
  const reconnectSpy = jest.spyOn(native, 'reConnectDevicePresence').mockImplementation(async (mac) => {
    appEvents.emit('ConnectEvent', { mac, connected: true });
    await new Promise((resolve) => setTimeout(resolve, 300));
    setTimeout(() => appEvents.emit('ConnectEvent', { mac, connected: false }), 200);
    throw { code: '5', message: PEER_REMOVED };
  });
  startSession(presence);
  await advanceTime(30_000);
  expect([getFailureReasons(), reconnectSpy.mock.calls.length]).toEqual([[PEER_REMOVED], 1]);
});

it('finds the link that stands also while the phone refuses to say whether there is one', async () => {
  await addAndConnect(WATCH);
  jest.spyOn(native, 'isDeviceConnecting').mockRejectedValue(new Error('no answer'));
  presence.refreshConnectState(ConnectState.disConnect, WATCH.mac);
  appEvents.emit('BlueToothEvent', { stateCode: 12 });
  await advanceTime(1000);
  expect(presence.connectState).toBe(ConnectState.connected);
});

const reconnectWatch = () => presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);

it.each<[string, () => unknown, number, number]>([
  ['that nobody tries to reach any more', () => {}, 0, 1],
  ['that is being connected', reconnectWatch, 100, 1],
  ['that is linked', reconnectWatch, 3000, 1],
  ['while Bluetooth is off', () => switchBluetooth('off'), 0, 0],
  ["that is not the account's own", () => Object.assign(presence, { accountDeviceLists: [] }), 0, 0],
])('connects a watch when the user asks for its news: one %s', async (_, prepare, time, attemptCount) => {
  await addAndConnect(WATCH);
  presence.isActiveDisConnnect = true;
  await native.disConnectAllDevice();
  const reconnectSpy = jest.spyOn(native, 'reConnectDevicePresence');
  prepare();
  await advanceTime(time);
  presence.reconnectCurrentWatch();
  await advanceTime(3000);
  expect(reconnectSpy).toHaveBeenCalledTimes(attemptCount);
  expect(await getConnectedMacs()).toHaveLength(attemptCount);
});

it('does not pass a watch that is linked for a new connection when the user asks for its news', async () => {
  await addAndConnect(WATCH);
  presence.reconnectCurrentWatch();
  await advanceTime(3000);
  expect(presenceEvents).toEqual([]);
});

describe('without the cloud', () => {
  const connectAndGoOffline = async (...watches: (typeof WATCH)[]) => {
    await addAndConnect(...watches);
    mockWatchCloud.isReachable = false;
  };

  it('the watch comes back, and after a new start of the app the one connected last', async () => {
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await advanceTime(2 * RETRY_DELAY_MS);
    pressOnWatch(WATCH, 'In reach', 'on');
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);

    // The app ends without a word, and what the phone remembers stays.
    const { accountWatches } = DataCache.getInstance();
    presence._connectPresenceRelease();
    await native.disConnectAllDevice();
    DataCache.getInstance().saveAccountWatches(accountWatches);
    startSession(presence);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    expect(presence.accountDeviceLists).toMatchObject([OTHER_WATCH, WATCH]);
    expect(getFailureReasons()).toEqual([]);
  });

  it('nobody adds a watch, or loses the own one by trying', async () => {
    const onToast = jest.fn();
    setToastHandler(onToast);
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(getFailureReasons()).toEqual(['network_error']);
    expect(onToast.mock.calls).toEqual([['Network error']]);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('the own watch comes back, too, when the user has tapped it among the found ones', async () => {
    await connectAndGoOffline(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await advanceTime(100);
    pressOnWatch(WATCH, 'In reach', 'on');
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['own', WATCH],
    ['new', OTHER_WATCH],
  ])(
    'a tap on a found watch, an %s one, does not end the search for those that only the cloud knows',
    async (_, watch) => {
      await addDisconnectedWatch(WATCH);
      mockWatchCloud.isReachable = false;
      startSession(presence);
      await advanceTime(1000);
      presence._onDeviceBounded(watch.mac, watch.pid, watch.color);
      await advanceTime(1000);
      mockWatchCloud.isReachable = true;
      await advanceTime(RETRY_DELAY_MS + 2000);
      expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    },
  );

  it('watches that went to another account are used on, and let go when the cloud can tell', async () => {
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    for (const { mac } of [WATCH, OTHER_WATCH]) mockWatchCloud.owners.set(mac, 8);
    presence.verifyOwner();
    await advanceTime(RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    mockWatchCloud.isReachable = true;
    const endWorkout = startActivity('workout');
    presence.verifyOwner();
    await advanceTime(RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    endWorkout();
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
    expect(presence).toMatchObject({ currentMac: '', accountDeviceLists: [] });
    expect(getAddScreenEvents()).toEqual([]);
  });
});

it('adds the watch that was tapped also when the network returns at that moment', async () => {
  await addAndConnect(WATCH);
  mockWatchCloud.delayMs = 2000;
  presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  mockWatchCloud.delayMs = 0;
  presence.verifyOwner();
  await advanceTime(5000);
  expect(getAddScreenEvents()).toEqual([{ ...OTHER_WATCH, isBound: false }]);
});

it.each([
  ['the cloud', false],
  ['the phone', true],
])('connects the watch although %s lists others that have no address', async (_, isStored) => {
  await addDisconnectedWatch(WATCH);
  const invalidWatches = [null, {}, { mac: null }, { mac: '' }];
  const watch = { ...WATCH, pid: Number(WATCH.pid), type: 'WATCH_BAND' };
  const listRequest = jest
    .spyOn(mockWatchCloud.cloudAccess, '_onGetDeviceListUrl')
    .mockImplementation((_, onSuccess) => {
      onSuccess({ code: 2000, data: [...invalidWatches, watch] });
    });
  if (isStored) {
    DataCache.getInstance().saveAccountWatches({ userId: 7, watches: [...invalidWatches, watch] as never });
    listRequest.mockRestore();
  }
  startSession(presence);
  await advanceTime(5000);
  expect([await getConnectedMacs(), presence.accountDeviceLists]).toMatchObject([[WATCH.mac], [WATCH]]);
  expect(DataCache.getInstance().accountWatches.watches).toMatchObject([{ mac: WATCH.mac }]);
});

it('hardly asks the cloud while the watch is away', async () => {
  await addAndConnect(WATCH);
  const cloudRequests = [
    jest.spyOn(mockWatchCloud.cloudAccess, '_isDeviceBound'),
    jest.spyOn(mockWatchCloud.cloudAccess, '_onGetDeviceListUrl'),
  ];
  const reconnectSpy = jest.spyOn(native, 'reConnectDevicePresence');
  const permissionRequest = jest.spyOn(systemServices, 'requestPermissions');
  pressOnWatch(WATCH, 'In reach', 'off');
  await advanceTime(3_600_000);
  expect(reconnectSpy.mock.calls.length).toBeGreaterThan(200);
  expect(cloudRequests.flatMap(({ mock }) => mock.calls).length).toBeLessThan(10);
  expect(permissionRequest).not.toHaveBeenCalled();
});

it('keeps the list of watches while the cloud tells none, and not once the account has none', async () => {
  await addAndConnect(WATCH);
  mockWatchCloud.isReachable = false;
  presence._startConnect(false);
  await advanceTime(100);
  expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  mockWatchCloud.isReachable = true;
  mockWatchCloud.owners.clear();
  const onDone = jest.fn();
  presence._startConnect(false, onDone);
  await advanceTime(100);
  expect(presence.accountDeviceLists).toEqual([]);
  expect(onDone).toHaveBeenCalledWith([], '');
});

it('connects the watch of the next list when the cloud has told an empty one', async () => {
  startSession(presence);
  await advanceTime(3000);
  await addDisconnectedWatch(WATCH);
  presence._getSortDeviceList(0, () => {});
  await advanceTime(3000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

describe('of several watches', () => {
  it('the one connected last is chosen, put first, and connected after the caller knows it', async () => {
    await addDisconnectedWatch(WATCH);
    await addDisconnectedWatch(OTHER_WATCH);
    DataCache.getInstance().saveLastConnectDeviceInfo({
      deviceId: OTHER_WATCH.mac.toUpperCase(),
      totalNumber: 1,
      pid: OTHER_WATCH.pid,
    });
    presence.initConnectPrescnce({ userVO: { userId: 7 } } as never, {}, 'en');
    const onDone = jest.fn(() => expect(presence.connectState).toBe(ConnectState.disConnect));
    presence._startConnect(true, onDone);
    await advanceTime(3000);
    expect(onDone).toHaveBeenCalledWith(
      [expect.objectContaining(OTHER_WATCH), expect.objectContaining(WATCH)],
      OTHER_WATCH.mac,
    );
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  });

  it('only the one that was connected just now stays linked', async () => {
    await addAndConnect(WATCH, OTHER_WATCH);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    expect(presence.currentWatch).toEqual(OTHER_WATCH);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('a linked one of somebody else keeps no caller waiting', async () => {
    await addAndConnect(OTHER_WATCH);
    await addDisconnectedWatch(WATCH);
    mockWatchCloud.owners.delete(OTHER_WATCH.mac);
    const onDone = jest.fn();
    presence._startConnect(false, onDone);
    await advanceTime(100);
    expect(onDone).toHaveBeenCalledWith([expect.objectContaining(WATCH)], WATCH.mac);
  });
});

it('forgets a watch that the silent cloud did not place, as long as the old one stays linked', async () => {
  await addAndConnect(WATCH);
  mockWatchCloud.isReachable = false;
  void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  await advanceTime(2 * RETRY_DELAY_MS);
  mockWatchCloud.isReachable = true;
  pressOnWatch(WATCH, 'In reach', 'off');
  pressOnWatch(WATCH, 'In reach', 'on');
  await advanceTime(RETRY_DELAY_MS + 2000);
  expect(getAddScreenEvents()).toEqual([]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('lets go of no watch because the phone does not tell what is linked', async () => {
  await addAndConnect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove the pairing');
  pressControl('Phone settings', 'It fails', 'without an answer');
  pressControl('Phone settings', 'Fails to do', 'getAllConnectedDevice');
  presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  await advanceTime(5000);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  const disconnectSpy = jest.spyOn(native, 'disConnectDevice');
  await advanceTime(20_000);
  expect([disconnectSpy.mock.calls, await getConnectedMacs()]).toEqual([[], [WATCH.mac]]);
});

it.each([
  ['from the list', true],
  ['by its code', false],
])('goes back to the old watch when the phone has to forget the one picked %s', async (_, isFromList) => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  await addAndConnect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove the pairing');
  if (isFromList) {
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  } else {
    void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  }
  await advanceTime(5000);
  expect(getFailureReasons()).toEqual([PEER_REMOVED]);
  expect(onToast).toHaveBeenCalledWith('Please go to the Bluetooth settings and forget this device');
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.connectState).toBe(ConnectState.connected);
});

it('connects nothing once the user has signed out', async () => {
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await advanceTime(300);
  expect(presence.connectState).toBe(ConnectState.connecting);
  presence._connectPresenceRelease();
  // A screen that closes may still have been waiting for something.
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(3 * RETRY_DELAY_MS);
  expect(await getConnectedMacs()).toEqual([]);
  expect(presenceEvents.at(-1)?.event).toEqual({ mac: '', deviceState: ConnectState.disConnect });
  expect(presence).toMatchObject({ currentMac: '', pid: WATCH.pid, accountDeviceLists: [] });
  expect(presence.userInfo).toBeUndefined();
});

it.each([
  ['its code', () => presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac.toUpperCase()}&p=34f72851&t=w&c=02`)],
  [
    'the list',
    async () => {
      presence.isActiveDisConnnect = true;
      await native.disConnectAllDevice();
      presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
    },
  ],
])('holds the old watch back while a new one is added by %s', async (_, selectNewWatch) => {
  await addAndConnect(WATCH);
  void selectNewWatch();
  await advanceTime(1000);
  const { mac, pid, color } = OTHER_WATCH;
  expect(getAddScreenEvents()).toEqual([
    { mac: expect.stringMatching(new RegExp(mac, 'i')), pid, color, isBound: false },
  ]);
  presence.onBindingStarted(OTHER_WATCH.mac);
  await advanceTime(3 * RETRY_DELAY_MS);
  expect(await getConnectedMacs()).toEqual([]);
  presence.onBindingEnded(false);
  await advanceTime(2000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('tells why a code leads to no watch', async () => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  await addAndConnect(WATCH);
  const code = `?m=${WATCH.mac}&p=82d5bb72&t=w&c=01`;
  void presence._onQrcodeAddDevice('?m=1');
  void presence._onQrcodeAddDevice(code);
  await advanceTime(1000);
  switchBluetooth('off');
  void presence._onQrcodeAddDevice(code);
  await advanceTime(1000);
  expect(getFailureReasons()).toEqual([
    'qr_code_illegal',
    'device_has_connected',
    'turnon_bluetooth',
    'qr_code_illegal',
  ]);
  expect(onToast.mock.calls).toEqual([
    ['Unable to recognise QR code'],
    ['Device connected'],
    ["Please turn on your phone's Bluetooth"],
  ]);
});

it('does not call it a search without result when the phone is not allowed to look', async () => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  switchBluetooth('off');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(1000);
  expect(onToast.mock.calls).toEqual([["Please turn on your phone's Bluetooth"]]);
});

it('lists the watches nearby', async () => {
  await addAndConnect(WATCH);
  const onFound = jest.fn();
  presence._onStartScanDeviceList(1, onFound);
  await advanceTime(7000);
  const { mac, pid, color } = OTHER_WATCH;
  expect(onFound.mock.calls).toEqual([
    [expect.objectContaining({ mac, pid, color, title: 'Watch Kesto 2_b3c2', isConnect: false })],
  ]);
  expect(presence.pid).toBe(WATCH.pid);
});

it("does not end an iPhone user's search to try his own watch again", async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  await addAndConnect(WATCH);
  pressOnWatch(WATCH, 'In reach', 'off');
  await advanceTime(RETRY_DELAY_MS - 1000);
  const scans = jest.spyOn(native, 'scanBLEDevice');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(3000);
  expect(scans.mock.calls).toEqual([['']]);
});

it('ends a search that finds nothing as disconnected, but not the connection that there is', async () => {
  await addAndConnect(WATCH);
  pressOnWatch(OTHER_WATCH, 'In reach', 'off');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(7000);
  expect(presenceEvents.map(({ event }) => event)).toEqual([
    { mac: '', deviceState: ConnectState.disConnect },
    { mac: WATCH.mac, deviceState: ConnectState.connected },
  ]);
});
