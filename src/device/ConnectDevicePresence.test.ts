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
  FakeAccount,
  getConnectedMacs,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  startSession,
  switchBluetooth,
  WATCH,
} from './testing';

let mockAccount: FakeAccount;
jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    return mockAccount.access;
  },
}));

const RETRY = 8000;
const native = Iot.devicesManager;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let presence: ConnectDevicePresence;
let heard: ConnectPresenceEvent[];
let listener: EventSubscription;

const reasons = () =>
  heard.filter(({ category }) => category === 'boundFail').map(({ event }) => event.errorInfo);
const handedOver = () =>
  heard.filter(({ category }) => category === 'pushAddScreen').map(({ event }) => event);

beforeEach(async () => {
  jest.useFakeTimers();
  mockAccount = new FakeAccount();
  globalThis.fetch = mockAccount.fetch as never;
  DataCache.getInstance().saveLastConnectDeviceInfo({ deviceId: '', totalNumber: 0, pid: '' });
  await resetWatches();
  presence = new ConnectDevicePresence();
  heard = [];
  listener = appEvents.addListener('ConnectPresenceEvent', (event) => heard.push(event));
});

afterEach(() => {
  presence._connectPresenceRelease();
  listener.remove();
  jest.restoreAllMocks();
});

async function connect(...watches: (typeof WATCH)[]): Promise<void> {
  for (const watch of watches) await addDisconnectedWatch(watch);
  startSession(presence);
  await wait(3000);
  expect(await getConnectedMacs()).toEqual([watches[0]?.mac]);
  heard.length = 0;
}

describe('the link comes back', () => {
  it.each([false, true])('after a drop (MAC address in capitals: %s)', async (writesCapitals) => {
    mockAccount.writesCapitals = writesCapitals;
    await connect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(3 * RETRY);
    expect(await getConnectedMacs()).toEqual([]);
    pressOnWatch(WATCH, 'In reach', 'on');
    await wait(2 * RETRY);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
    expect(heard.at(-2)?.category).toBe('boundSuccess');
  });

  it('at once when Bluetooth is on again, and not before', async () => {
    await connect(WATCH);
    switchBluetooth('off');
    await wait(3 * RETRY);
    expect(reasons()).toEqual(['turnon_bluetooth']);
    switchBluetooth('on');
    await wait(2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('although the user has looked for other watches meanwhile', async () => {
    await connect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(RETRY / 2);
    presence._onCloseConnectInterval();
    pressOnWatch(WATCH, 'In reach', 'on');
    await wait(RETRY + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['waits for the next try', RETRY / 2],
    ['is being tried', RETRY + 1000],
  ])('but not to a watch that the user gives away while it %s', async (_, time) => {
    await connect(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(time);
    presence._onCloseConnectInterval();
    presence.isActiveDisConnnect = true;
    appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false });
    pressOnWatch(WATCH, 'In reach', 'on');
    await wait(3 * RETRY);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('once the cloud answers, after a start without a network', async () => {
    await addDisconnectedWatch(WATCH);
    mockAccount.isReachable = false;
    startSession(presence);
    await wait(3 * RETRY);
    mockAccount.isReachable = true;
    await wait(RETRY + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('also when the user picks the watch from a list that is older than the link', async () => {
    await connect(WATCH);
    presence.isActiveDisConnnect = true;
    void native.disConnectAllDevice();
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await wait(3000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('but not after a disconnect that the user asked for', async () => {
    await connect(WATCH);
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    await wait(3 * RETRY);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('but not to a watch that the phone has to forget first', async () => {
    await connect(WATCH);
    const reconnect = jest.spyOn(native, 'reConnectDevicePresence');
    pressOnWatch(WATCH, 'Remove the pairing');
    await wait(5 * RETRY);
    expect(reasons()).toEqual([PEER_REMOVED]);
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
    await wait(3000);
    pressControl('Phone settings', 'Fails to do', 'nothing');
    await wait(150_000);
    expect([await getConnectedMacs(), presence.connectState]).toEqual([[WATCH.mac], ConnectState.connected]);
  },
);

it('waits for a watch that takes its time for each step of the link', async () => {
  await addDisconnectedWatch(WATCH);
  const { reConnectDevicePresence } = native;
  const link = jest.spyOn(native, 'reConnectDevicePresence').mockImplementation(async (mac, params) => {
    await new Promise((resolve) => setTimeout(resolve, 7 * 14_000));
    return reConnectDevicePresence(mac, params);
  });
  startSession(presence);
  await wait(110_000);
  expect([link.mock.calls.length, await getConnectedMacs()]).toEqual([1, [WATCH.mac]]);
});

it('adds a watch anew that asks for it only after the phone has refused the link', async () => {
  await addDisconnectedWatch(WATCH);
  jest.spyOn(native, 'reConnectDevicePresence').mockRejectedValueOnce({ code: '0', message: 'not bound' });
  startSession(presence);
  await wait(1000);
  appEvents.emit('ExtendEvent', { category: 'pushAddScreen', pid: WATCH.pid, color: WATCH.color });
  expect(handedOver()).toEqual([{ ...WATCH, isBound: true }]);
});

it('tells of a pairing that the watch has removed also when that shows only once the link is up', async () => {
  await addDisconnectedWatch(WATCH);
  const link = jest.spyOn(native, 'reConnectDevicePresence').mockImplementation(async (mac) => {
    appEvents.emit('ConnectEvent', { mac, connected: true });
    await new Promise((resolve) => setTimeout(resolve, 300));
    setTimeout(() => appEvents.emit('ConnectEvent', { mac, connected: false }), 200);
    throw { code: '5', message: PEER_REMOVED };
  });
  startSession(presence);
  await wait(30_000);
  expect([reasons(), link.mock.calls.length]).toEqual([[PEER_REMOVED], 1]);
});

it('finds the link that stands also while the phone refuses to say whether there is one', async () => {
  await connect(WATCH);
  jest.spyOn(native, 'isDeviceConnecting').mockRejectedValue(new Error('no answer'));
  presence.refreshConnectState(ConnectState.disConnect, WATCH.mac);
  appEvents.emit('BlueToothEvent', { stateCode: 12 });
  await wait(1000);
  expect(presence.connectState).toBe(ConnectState.connected);
});

const reconnect = () => presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);

it.each<[string, () => unknown, number, number]>([
  ['that nobody tries to reach any more', () => {}, 0, 1],
  ['that is being connected', reconnect, 100, 1],
  ['that is linked', reconnect, 3000, 1],
  ['while Bluetooth is off', () => switchBluetooth('off'), 0, 0],
  ["that is not the account's own", () => Object.assign(presence, { accountDeviceLists: [] }), 0, 0],
])('connects a watch when the user asks for its news: one %s', async (_, change, time, times) => {
  await connect(WATCH);
  presence.isActiveDisConnnect = true;
  await native.disConnectAllDevice();
  const attempts = jest.spyOn(native, 'reConnectDevicePresence');
  change();
  await wait(time);
  presence.reconnectOwn();
  await wait(3000);
  expect(attempts).toHaveBeenCalledTimes(times);
  expect(await getConnectedMacs()).toHaveLength(times);
});

it('does not pass a watch that is linked for a new connection when the user asks for its news', async () => {
  await connect(WATCH);
  presence.reconnectOwn();
  await wait(3000);
  expect(heard).toEqual([]);
});

describe('without the cloud', () => {
  const away = async (...watches: (typeof WATCH)[]) => {
    await connect(...watches);
    mockAccount.isReachable = false;
  };

  it('the watch comes back, and after a new start of the app the one connected last', async () => {
    await away(WATCH, OTHER_WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(2 * RETRY);
    pressOnWatch(WATCH, 'In reach', 'on');
    await wait(RETRY + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await wait(3000);

    // The app ends without a word, and what the phone remembers stays.
    const { accountWatches } = DataCache.getInstance();
    presence._connectPresenceRelease();
    await native.disConnectAllDevice();
    DataCache.getInstance().saveAccountWatches(accountWatches);
    startSession(presence);
    await wait(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    expect(presence.accountDeviceLists).toMatchObject([OTHER_WATCH, WATCH]);
    expect(reasons()).toEqual([]);
  });

  it('nobody adds a watch, or loses the own one by trying', async () => {
    const tell = jest.fn();
    setToastHandler(tell);
    await away(WATCH, OTHER_WATCH);
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
    await wait(3 * RETRY);
    expect(reasons()).toEqual(['network_error']);
    expect(tell.mock.calls).toEqual([['Network error']]);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('the own watch comes back, too, when the user has tapped it among the found ones', async () => {
    await away(WATCH);
    pressOnWatch(WATCH, 'In reach', 'off');
    await wait(100);
    pressOnWatch(WATCH, 'In reach', 'on');
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await wait(RETRY + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['own', WATCH],
    ['new', OTHER_WATCH],
  ])(
    'a tap on a found watch, an %s one, does not end the search for those that only the cloud knows',
    async (_, watch) => {
      await addDisconnectedWatch(WATCH);
      mockAccount.isReachable = false;
      startSession(presence);
      await wait(1000);
      presence._onDeviceBounded(watch.mac, watch.pid, watch.color);
      await wait(1000);
      mockAccount.isReachable = true;
      await wait(RETRY + 2000);
      expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    },
  );

  it('watches that went to another account are used on, and let go when the cloud can tell', async () => {
    await away(WATCH, OTHER_WATCH);
    for (const { mac } of [WATCH, OTHER_WATCH]) mockAccount.owners.set(mac, 8);
    presence.confirmOwner();
    await wait(RETRY);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    mockAccount.isReachable = true;
    const endWorkout = startActivity('workout');
    presence.confirmOwner();
    await wait(RETRY);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    endWorkout();
    await wait(3 * RETRY);
    expect(await getConnectedMacs()).toEqual([]);
    expect(presence).toMatchObject({ currentMac: '', accountDeviceLists: [] });
    expect(handedOver()).toEqual([]);
  });
});

it('adds the watch that was tapped also when the network returns at that moment', async () => {
  await connect(WATCH);
  mockAccount.delay = 2000;
  presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  mockAccount.delay = 0;
  presence.confirmOwner();
  await wait(5000);
  expect(handedOver()).toEqual([{ ...OTHER_WATCH, isBound: false }]);
});

it.each([
  ['the cloud', false],
  ['the phone', true],
])('connects the watch although %s lists others that have no address', async (_, isKept) => {
  await addDisconnectedWatch(WATCH);
  const odd = [null, {}, { mac: null }, { mac: '' }];
  const watch = { ...WATCH, pid: Number(WATCH.pid), type: 'WATCH_BAND' };
  const list = jest.spyOn(mockAccount.access, '_onGetDeviceListUrl').mockImplementation((_, ok) => {
    ok({ code: 2000, data: [...odd, watch] });
  });
  if (isKept) {
    DataCache.getInstance().saveAccountWatches({ userId: 7, watches: [...odd, watch] as never });
    list.mockRestore();
  }
  startSession(presence);
  await wait(5000);
  expect([await getConnectedMacs(), presence.accountDeviceLists]).toMatchObject([[WATCH.mac], [WATCH]]);
  expect(DataCache.getInstance().accountWatches.watches).toMatchObject([{ mac: WATCH.mac }]);
});

it('hardly asks the cloud while the watch is away', async () => {
  await connect(WATCH);
  const questions = [
    jest.spyOn(mockAccount.access, '_isDeviceBound'),
    jest.spyOn(mockAccount.access, '_onGetDeviceListUrl'),
  ];
  const attempts = jest.spyOn(native, 'reConnectDevicePresence');
  const ask = jest.spyOn(systemServices, 'requestPermissions');
  pressOnWatch(WATCH, 'In reach', 'off');
  await wait(3_600_000);
  expect(attempts.mock.calls.length).toBeGreaterThan(200);
  expect(questions.flatMap(({ mock }) => mock.calls).length).toBeLessThan(10);
  expect(ask).not.toHaveBeenCalled();
});

it('keeps the list of watches while the cloud tells none, and not once the account has none', async () => {
  await connect(WATCH);
  mockAccount.isReachable = false;
  presence._startConnect(false);
  await wait(100);
  expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  mockAccount.isReachable = true;
  mockAccount.owners.clear();
  const onDone = jest.fn();
  presence._startConnect(false, onDone);
  await wait(100);
  expect(presence.accountDeviceLists).toEqual([]);
  expect(onDone).toHaveBeenCalledWith([], '');
});

it('connects the watch of the next list when the cloud has told an empty one', async () => {
  startSession(presence);
  await wait(3000);
  await addDisconnectedWatch(WATCH);
  presence._getSortDeviceList(0, () => {});
  await wait(3000);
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
    await wait(3000);
    expect(onDone).toHaveBeenCalledWith(
      [expect.objectContaining(OTHER_WATCH), expect.objectContaining(WATCH)],
      OTHER_WATCH.mac,
    );
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  });

  it('only the one that was connected just now stays linked', async () => {
    await connect(WATCH, OTHER_WATCH);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await wait(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    expect(presence.current).toEqual(OTHER_WATCH);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('a linked one of somebody else keeps no caller waiting', async () => {
    await connect(OTHER_WATCH);
    await addDisconnectedWatch(WATCH);
    mockAccount.owners.delete(OTHER_WATCH.mac);
    const onDone = jest.fn();
    presence._startConnect(false, onDone);
    await wait(100);
    expect(onDone).toHaveBeenCalledWith([expect.objectContaining(WATCH)], WATCH.mac);
  });
});

it('forgets a watch that the silent cloud did not place, as long as the old one stays linked', async () => {
  await connect(WATCH);
  mockAccount.isReachable = false;
  void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  await wait(2 * RETRY);
  mockAccount.isReachable = true;
  pressOnWatch(WATCH, 'In reach', 'off');
  pressOnWatch(WATCH, 'In reach', 'on');
  await wait(RETRY + 2000);
  expect(handedOver()).toEqual([]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('lets go of no watch because the phone does not tell what is linked', async () => {
  await connect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove the pairing');
  pressControl('Phone settings', 'It fails', 'without an answer');
  pressControl('Phone settings', 'Fails to do', 'getAllConnectedDevice');
  presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  await wait(5000);
  pressControl('Phone settings', 'Fails to do', 'nothing');
  const letGo = jest.spyOn(native, 'disConnectDevice');
  await wait(20_000);
  expect([letGo.mock.calls, await getConnectedMacs()]).toEqual([[], [WATCH.mac]]);
});

it.each([
  ['from the list', true],
  ['by its code', false],
])('goes back to the old watch when the phone has to forget the one picked %s', async (_, isFromList) => {
  const tell = jest.fn();
  setToastHandler(tell);
  await connect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove the pairing');
  if (isFromList) {
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  } else {
    void presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac}&p=34f72851&t=w&c=02`);
  }
  await wait(5000);
  expect(reasons()).toEqual([PEER_REMOVED]);
  expect(tell).toHaveBeenCalledWith('Please go to the Bluetooth settings and forget this device');
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.connectState).toBe(ConnectState.connected);
});

it('connects nothing once the user has signed out', async () => {
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await wait(300);
  expect(presence.connectState).toBe(ConnectState.connecting);
  presence._connectPresenceRelease();
  // A screen that closes may still have been waiting for something.
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await wait(3 * RETRY);
  expect(await getConnectedMacs()).toEqual([]);
  expect(heard.at(-1)?.event).toEqual({ mac: '', deviceState: ConnectState.disConnect });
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
])('holds the old watch back while a new one is added by %s', async (_, pick) => {
  await connect(WATCH);
  void pick();
  await wait(1000);
  const { mac, pid, color } = OTHER_WATCH;
  expect(handedOver()).toEqual([
    { mac: expect.stringMatching(new RegExp(mac, 'i')), pid, color, isBound: false },
  ]);
  presence.bindingBegins(OTHER_WATCH.mac);
  await wait(3 * RETRY);
  expect(await getConnectedMacs()).toEqual([]);
  presence.bindingEnds(false);
  await wait(2000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('tells why a code leads to no watch', async () => {
  const tell = jest.fn();
  setToastHandler(tell);
  await connect(WATCH);
  const code = `?m=${WATCH.mac}&p=82d5bb72&t=w&c=01`;
  void presence._onQrcodeAddDevice('?m=1');
  void presence._onQrcodeAddDevice(code);
  await wait(1000);
  switchBluetooth('off');
  void presence._onQrcodeAddDevice(code);
  await wait(1000);
  expect(reasons()).toEqual([
    'qr_code_illegal',
    'device_has_connected',
    'turnon_bluetooth',
    'qr_code_illegal',
  ]);
  expect(tell.mock.calls).toEqual([
    ['Unable to recognise QR code'],
    ['Device connected'],
    ["Please turn on your phone's Bluetooth"],
  ]);
});

it('does not call it a search without result when the phone is not allowed to look', async () => {
  const tell = jest.fn();
  setToastHandler(tell);
  switchBluetooth('off');
  presence._onStartScanDeviceList(1, () => {});
  await wait(1000);
  expect(tell.mock.calls).toEqual([["Please turn on your phone's Bluetooth"]]);
});

it('lists the watches nearby', async () => {
  await connect(WATCH);
  const found = jest.fn();
  presence._onStartScanDeviceList(1, found);
  await wait(7000);
  const { mac, pid, color } = OTHER_WATCH;
  expect(found.mock.calls).toEqual([
    [expect.objectContaining({ mac, pid, color, title: 'Watch Kesto 2_b3c2', isConnect: false })],
  ]);
  expect(presence.pid).toBe(WATCH.pid);
});

it("does not end an iPhone user's search to try his own watch again", async () => {
  jest.replaceProperty(phone, 'kind', 'ios');
  await connect(WATCH);
  pressOnWatch(WATCH, 'In reach', 'off');
  await wait(RETRY - 1000);
  const scans = jest.spyOn(native, 'scanBLEDevice');
  presence._onStartScanDeviceList(1, () => {});
  await wait(3000);
  expect(scans.mock.calls).toEqual([['']]);
});

it('ends a search that finds nothing as disconnected, but not the connection that there is', async () => {
  await connect(WATCH);
  pressOnWatch(OTHER_WATCH, 'In reach', 'off');
  presence._onStartScanDeviceList(1, () => {});
  await wait(7000);
  expect(heard.map(({ event }) => event)).toEqual([
    { mac: '', deviceState: ConnectState.disConnect },
    { mac: WATCH.mac, deviceState: ConnectState.connected },
  ]);
});
