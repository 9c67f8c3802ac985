/*
 * Drives a `ConnectDevicePresence` through a simulated phone, simulated watches and a
 * `FakeWatchCloud`, all on a fake clock. Tests change the surroundings with helpers such as
 * `pressOnWatch` and `switchBluetooth`, or emit phone events directly, then advance the time and
 * compare the watches that are really connected with the state and the events that the presence
 * reports. `addAndConnect` is the usual start: it fills the account, starts a session and clears
 * the recorded events. The stored data and the event bus are shared between tests, so the setup
 * resets the former and the teardown releases the presence.
 */
import { mockRequest } from '../cloud/testing';
import { DataCache } from '../platform/DataCache';
import type { ConnectPresenceEvent } from '../platform/eventPayloads';
import { appEvents, type EventSubscription } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { Router } from '../platform/native/Router';
import { phone } from '../platform/phone';
import { setToastHandler } from '../platform/showToast';
import { systemServices } from '../platform/systemServices';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from './ConnectDevicePresence';
import {
  addConnectedWatch,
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

jest.mock('../cloud/VmWatchFetchAccess');

/**
 * The tests place their steps relative to this delay: half of it falls into the wait between two
 * attempts, and one second more than it falls into the next attempt. If the presence waits for a
 * different time, these steps no longer hit the intended phase.
 */
const RETRY_DELAY_MS = 8000;
const native = Iot.devicesManager;
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

let mockWatchCloud: FakeWatchCloud;
let presence: ConnectDevicePresence;
let presenceEvents: ConnectPresenceEvent[];
let listener: EventSubscription;

/**
 * Keeps order and repetitions, so comparing with a list of one reason also proves that the failure
 * was reported only once.
 */
const getFailureReasons = () =>
  presenceEvents.filter(({ category }) => category === 'boundFail').map(({ event }) => event.errorInfo);
const getAddScreenEvents = () =>
  presenceEvents.filter(({ category }) => category === 'pushAddScreen').map(({ event }) => event);

/**
 * Only the MAC address varies. The other parameters are fixed, whichever watch is passed.
 */
const createQrCode = ({ mac }: { mac: string }) => `?m=${mac}&p=34f72851&t=w&c=02`;

beforeEach(async () => {
  // The fake clock comes first, so that timers started by the cloud, the watches and the presence
  // all follow `advanceTime`.
  jest.useFakeTimers();
  mockWatchCloud = new FakeWatchCloud();
  mockWatchCloud.mockRequests();
  globalThis.fetch = mockWatchCloud.fetch as never;
  // The watch stored here is preferred when a session starts. A leftover from an earlier test
  // would change which watch `addAndConnect` connects.
  DataCache.getInstance().saveLastConnectDeviceInfo({ deviceId: '', totalNumber: 0, pid: '' });
  await resetWatches();
  // A new instance instead of the shared one, so that no pending attempt or list of watches
  // carries over from another test.
  presence = new ConnectDevicePresence();
  presenceEvents = [];
  listener = appEvents.addListener('ConnectPresenceEvent', (event) => presenceEvents.push(event));
});

afterEach(() => {
  // Ends the session, so that this presence doesn't react to events that later tests emit on the
  // shared bus.
  presence._connectPresenceRelease();
  listener.remove();
});

/**
 * Adds the watches to the account and starts a session, which must connect the first of them. The
 * others stay in the account without a connection.
 */
async function addAndConnect(...watches: (typeof WATCH)[]): Promise<void> {
  for (const watch of watches) await addDisconnectedWatch(watch);
  startSession(presence);
  await advanceTime(3000);
  expect(await getConnectedMacs()).toEqual([watches[0]?.mac]);
  // Drops the events of this first connection, so that a test sees only what its own steps cause.
  presenceEvents.length = 0;
}

describe('reconnects a watch', () => {
  it.each([false, true])(
    'after the connection was lost (MAC address in upper case: %s)',
    async (usesUppercaseMacs) => {
      // With `true`, the cloud writes the address differently from the phone's events, so
      // comparing the two must ignore case.
      mockWatchCloud.usesUppercaseMacs = usesUppercaseMacs;
      await addAndConnect(WATCH);
      pressOnWatch(WATCH, 'In range', 'off');
      // A slow phone may report a step of the previous connection only now.
      appEvents.emit('ExtendEvent', { category: 'syncTime' });
      // This is one second into the first new attempt. The late step above must not have made the
      // presence believe that it is connected.
      await advanceTime(RETRY_DELAY_MS + 1000);
      expect(presence.connectState).toBe(ConnectState.connecting);
      // The app must try again even after another watch was removed, and after the phone has not responded.
      presence.removeAccountWatch(OTHER_WATCH.mac);
      jest.spyOn(native, 'getAllConnectedDevice').mockRejectedValueOnce(new Error('no answer'));
      await advanceTime(2 * RETRY_DELAY_MS);
      expect(await getConnectedMacs()).toEqual([]);
      pressOnWatch(WATCH, 'In range', 'on');
      // Two delays are enough for a complete attempt, wherever in its cycle the presence was when
      // the watch came back.
      await advanceTime(2 * RETRY_DELAY_MS);
      expect(await getConnectedMacs()).toEqual([WATCH.mac]);
      expect(presence.connectState).toBe(ConnectState.connected);
      // One more event follows `boundSuccess`, which is why this looks at the second to last.
      expect(presenceEvents.at(-2)?.category).toBe('boundSuccess');
    },
  );

  it('as soon as Bluetooth is on again', async () => {
    await addAndConnect(WATCH);
    switchBluetooth('off');
    // Some phones report the end of the connection only after that.
    appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false });
    await advanceTime(3 * RETRY_DELAY_MS);
    // Three delays pass with Bluetooth off, but the user is asked to turn it on only once.
    expect(getFailureReasons()).toEqual(['turnon_bluetooth']);
    // The user tries to connect the watch before turning Bluetooth on.
    reconnectWatch();
    await advanceTime(1000);
    switchBluetooth('on');
    // Two seconds are shorter than the retry delay, so the connection must come from Bluetooth
    // being switched on, not from the regular next attempt.
    await advanceTime(2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['is waiting for the next attempt', RETRY_DELAY_MS / 2],
    ['is trying to connect', RETRY_DELAY_MS + 1000],
  ])('but not if the user removes the watch while the app %s', async (_, time) => {
    // The two cases remove the watch after 4 s, while the presence only waits, and after 9 s,
    // while an attempt is running. Both the timer and the running attempt have to be abandoned.
    await addAndConnect(WATCH);
    pressOnWatch(WATCH, 'In range', 'off');
    await advanceTime(time);
    presence.removeAccountWatch(WATCH.mac);
    // A slow phone may report an earlier connection only now.
    appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: true });
    expect(presence).toMatchObject({ currentMac: '', connectState: ConnectState.disConnect });
    // After a restart without a network, the app uses this stored list.
    expect(DataCache.getInstance().accountWatches.watches).toEqual([]);
    // The watch must be reachable again for the last check to mean anything. Out of range, it
    // would stay disconnected even if the presence kept trying.
    pressOnWatch(WATCH, 'In range', 'on');
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('once the cloud responds, after a start without a network', async () => {
    await addDisconnectedWatch(WATCH);
    const previousUserWatch = { ...OTHER_WATCH, pid: 1, type: '' };
    // The stored list belongs to user 8, not to the user of this session, so it must not be shown
    // while the cloud is unreachable.
    DataCache.getInstance().saveAccountWatches({ userId: 8, watches: [previousUserWatch] });
    mockWatchCloud.isReachable = false;
    startSession(presence);
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(presence.accountDeviceLists).toEqual([]);
    mockWatchCloud.isReachable = true;
    // One delay for the next attempt to load the list, and two seconds to connect the watch from
    // it.
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('if the user selects the connected watch in an outdated list', async () => {
    await addAndConnect(WATCH);
    presence.isActiveDisConnnect = true;
    // Not awaited, so that the selection below overlaps with the disconnection. The watch must end
    // up connected whichever finishes first.
    void native.disConnectAllDevice();
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('but not after the user has disconnected it', async () => {
    await addAndConnect(WATCH);
    // Marks the disconnection as the user's wish. Without the mark, the presence would treat it as
    // a lost connection and try again after the delay.
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
  });

  it('but not if the watch has removed the pairing', async () => {
    await addAndConnect(WATCH);
    const reconnect = jest.spyOn(native, 'reConnectDevicePresence');
    pressOnWatch(WATCH, 'Remove pairing');
    await advanceTime(5 * RETRY_DELAY_MS);
    expect(getFailureReasons()).toEqual([PEER_REMOVED]);
    // One attempt is needed to find out that the pairing is gone. In the 40 seconds that pass, no
    // other may follow, because it could not succeed either.
    expect(reconnect).toHaveBeenCalledTimes(1);
    expect(presence.connectState).toBe(ConnectState.disConnect);
  });
});

it.each(['isDeviceConnecting', 'getAllConnectedDevice', 'getBleSwitchStatus', 'reConnectDevicePresence'])(
  'connects the watch eventually even if the phone has not responded to %s',
  async (method) => {
    await addDisconnectedWatch(WATCH);
    pressControl('Phone settings', 'Type of failure', 'no response');
    pressControl('Phone settings', 'Command that fails', method);
    startSession(presence);
    await advanceTime(3000);
    // Later commands get a response again, but the one that was sent before stays unanswered. The
    // presence has to stop waiting for it by itself, and the time below leaves room for that.
    pressControl('Phone settings', 'Command that fails', 'none');
    await advanceTime(150_000);
    expect([await getConnectedMacs(), presence.connectState]).toEqual([[WATCH.mac], ConnectState.connected]);
  },
);

it('waits for a watch that responds slowly', async () => {
  await addDisconnectedWatch(WATCH);
  // Takes the real method before the spy replaces it. Calling `native.reConnectDevicePresence`
  // inside the mock would call the mock again.
  const { reConnectDevicePresence } = native;
  const reconnectSpy = jest
    .spyOn(native, 'reConnectDevicePresence')
    .mockImplementation(async (mac, params) => {
      // The watch needs 98 s, and the test ends after 110 s. A single call shows that the presence
      // did not give up and start a second attempt in between.
      await new Promise((resolve) => setTimeout(resolve, 7 * 14_000));
      return reConnectDevicePresence(mac, params);
    });
  startSession(presence);
  await advanceTime(110_000);
  expect([reconnectSpy.mock.calls.length, await getConnectedMacs()]).toEqual([1, [WATCH.mac]]);
});

it('connects in the background without waiting for permissions that are optional', async () => {
  await systemServices.requestPermissions([
    'BLUETOOTH_CONNECT',
    'BLUETOOTH_SCAN',
    'ACCESS_FINE_LOCATION',
    'ACCESS_COARSE_LOCATION',
  ]);
  // The four permissions above are granted before this. From here on, any request stays open
  // forever, so the connection succeeds only if the presence doesn't wait for one.
  jest.spyOn(systemServices, 'requestPermissions').mockReturnValue(new Promise(() => {}));
  await addDisconnectedWatch(WATCH);
  presence.isActive = false;
  startSession(presence);
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it.each([
  ['syncTime', 'boundSuccess', ConnectState.connected],
  ['pushAddScreen', 'pushAddScreen', ConnectState.disConnect],
] as const)(
  'handles the step "%s" before the phone reports a connection',
  async (category, eventType, state) => {
    await addDisconnectedWatch(WATCH);
    // The step arrives while the command is still running, and no `ConnectEvent` is emitted. The
    // presence must therefore derive the state from the step alone: `syncTime` means connected,
    // while `pushAddScreen` doesn't.
    jest.spyOn(native, 'reConnectDevicePresence').mockImplementation(async () => {
      appEvents.emit('ExtendEvent', { category });
    });
    startSession(presence);
    await advanceTime(1000);
    expect(presenceEvents.map((event) => event.category)).toContain(eventType);
    expect(presence.connectState).toBe(state);
  },
);

it('opens the add screen if the watch requests it after a rejected connection', async () => {
  await addDisconnectedWatch(WATCH);
  jest.spyOn(native, 'reConnectDevicePresence').mockRejectedValueOnce({ code: '0', message: 'not bound' });
  startSession(presence);
  await advanceTime(1000);
  // The event contains no MAC address, so the presence has to add that of the watch it tried to
  // connect. `isBound` is true because the watch is already in the user's account.
  appEvents.emit('ExtendEvent', { category: 'pushAddScreen', pid: WATCH.pid, color: WATCH.color });
  expect(getAddScreenEvents()).toEqual([{ ...WATCH, isBound: true }]);
});

it('reports that the watch has removed the pairing, even if the error comes only after connecting', async () => {
  await addDisconnectedWatch(WATCH);
  // The phone reports the connection at once, the error after 300 ms and the end of the connection
  // after 500 ms. The last event must neither start another attempt nor replace the reason already
  // reported.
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

it('shows the watch as connected even if the phone cannot tell whether any watch is connected', async () => {
  await addAndConnect(WATCH);
  jest.spyOn(native, 'isDeviceConnecting').mockRejectedValue(new Error('no answer'));
  // Sets a wrong state on purpose. The event below makes the presence check the connection again,
  // and it must find the watch although one of the phone's answers fails.
  presence.refreshConnectState(ConnectState.disConnect, WATCH.mac);
  appEvents.emit('BlueToothEvent', { stateCode: 12 });
  await advanceTime(1000);
  expect(presence.connectState).toBe(ConnectState.connected);
});

/**
 * Tests further up use this too. That works because their bodies run only after the whole file has
 * been evaluated.
 */
const reconnectWatch = () => presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);

// Each row gives the preparation, the wait after it and the number of attempts expected in total.
// "Already connecting" expects 1: the preparation starts an attempt, and the call 100 ms later
// must not add another.
it.each<[string, () => unknown, number, number]>([
  ['disconnected by the user', () => {}, 0, 1],
  ['already connecting', reconnectWatch, 100, 1],
  ['already connected', reconnectWatch, 3000, 1],
  ['Bluetooth is off', () => switchBluetooth('off'), 0, 0],
  ["not the user's watch", () => presence.accountWatches.remove(WATCH.mac), 0, 0],
])(
  'reconnects the watch at most once when its latest data is needed (%s)',
  async (_, prepare, time, attemptCount) => {
    await addAndConnect(WATCH);
    // Keeps the presence from reconnecting by itself, so that the spy counts only attempts caused
    // by the preparation or by `reconnectCurrentWatch`.
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    const reconnectSpy = jest.spyOn(native, 'reConnectDevicePresence');
    prepare();
    await advanceTime(time);
    presence.reconnectCurrentWatch();
    await advanceTime(3000);
    expect(reconnectSpy).toHaveBeenCalledTimes(attemptCount);
    // Each expected attempt also has to succeed, so the same number serves as the count of
    // connected watches.
    expect(await getConnectedMacs()).toHaveLength(attemptCount);
  },
);

it('reports nothing if the watch to reconnect is already connected', async () => {
  await addAndConnect(WATCH);
  presence.reconnectCurrentWatch();
  await advanceTime(3000);
  expect(presenceEvents).toEqual([]);
});

describe('if the cloud does not respond', () => {
  // The watches are connected before the cloud goes offline, so the presence already knows the
  // user's list in these tests.
  const connectAndGoOffline = async (...watches: (typeof WATCH)[]) => {
    await addAndConnect(...watches);
    mockWatchCloud.isReachable = false;
  };

  it('connects the watch again, and after a restart the one that was connected last', async () => {
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    pressOnWatch(WATCH, 'In range', 'off');
    await advanceTime(2 * RETRY_DELAY_MS);
    pressOnWatch(WATCH, 'In range', 'on');
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);

    // The app is closed without a logout, so the stored data stays.
    const { accountWatches } = DataCache.getInstance();
    // The release works like a logout, so the list is read before it and saved again afterwards.
    // Together with the disconnection, this imitates an app that was simply closed.
    presence._connectPresenceRelease();
    await native.disConnectAllDevice();
    DataCache.getInstance().saveAccountWatches(accountWatches);
    startSession(presence);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    // The watch connected last comes first, although `WATCH` was added to the account before it.
    expect(presence.accountDeviceLists).toMatchObject([OTHER_WATCH, WATCH]);
    expect(getFailureReasons()).toEqual([]);
  });

  it('adds no watch, and connects the previous one again', async () => {
    const onToast = jest.fn();
    setToastHandler(onToast);
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
    await advanceTime(3 * RETRY_DELAY_MS);
    // The cloud can't confirm the selected watch, so adding it is given up. The user gets one
    // message, even though three retry delays pass.
    expect(getFailureReasons()).toEqual(['network_error']);
    expect(onToast.mock.calls).toEqual([['Network error']]);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it("connects the user's watch even if it was selected in the search results", async () => {
    await connectAndGoOffline(WATCH);
    pressOnWatch(WATCH, 'In range', 'off');
    // Long enough for the connection to be lost, but far shorter than the retry delay, so the
    // selection comes before the next attempt.
    await advanceTime(100);
    pressOnWatch(WATCH, 'In range', 'on');
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await advanceTime(RETRY_DELAY_MS + 2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it.each([
    ['this watch', WATCH],
    ['a new watch', OTHER_WATCH],
  ])(
    "connects the user's watch once the cloud responds, even if %s was selected in the search results before",
    async (_, watch) => {
      await addDisconnectedWatch(WATCH);
      mockWatchCloud.isReachable = false;
      // The session starts offline, so the presence has no list yet when the user selects a watch.
      // That failed selection must not displace the user's own watch once the list arrives.
      startSession(presence);
      await advanceTime(1000);
      presence._onDeviceBounded(watch.mac, watch.pid, watch.color);
      await advanceTime(1000);
      mockWatchCloud.isReachable = true;
      await advanceTime(RETRY_DELAY_MS + 2000);
      expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    },
  );

  it('uses watches of another account until the cloud responds, and then disconnects them', async () => {
    await connectAndGoOffline(WATCH, OTHER_WATCH);
    // Gives both watches to another account. While the cloud is offline the presence can't learn
    // this, so the connection has to survive the first call below and end after the second.
    for (const { mac } of [WATCH, OTHER_WATCH]) mockWatchCloud.owners.set(mac, 8);
    presence._getSortDeviceList(0, () => {});
    await advanceTime(RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    mockWatchCloud.isReachable = true;
    presence._getSortDeviceList(0, () => {});
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
    expect(presence.accountDeviceLists).toEqual([]);
    expect(getAddScreenEvents()).toEqual([]);
    // A slow phone may report an earlier connection only now.
    appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: true });
    expect(presence.currentMac).not.toBe(WATCH.mac);
  });
});

it('connects the watch although the cloud returns others without a MAC address', async () => {
  await addDisconnectedWatch(WATCH);
  // None of these entries has a usable address. They must be dropped from both the shown and the
  // stored list without losing the valid watch after them.
  const invalidWatches = [null, {}, { mac: null }, { mac: '' }];
  const watch = { ...WATCH, pid: Number(WATCH.pid), type: 'WATCH_BAND' };
  mockRequest('_onGetDeviceListUrl', () => [...invalidWatches, watch] as never);
  startSession(presence);
  await advanceTime(5000);
  expect([await getConnectedMacs(), presence.accountDeviceLists]).toMatchObject([[WATCH.mac], [WATCH]]);
  expect(DataCache.getInstance().accountWatches.watches).toMatchObject([{ mac: WATCH.mac }]);
});

it('sends few requests to the cloud while the watch is out of range', async () => {
  await addAndConnect(WATCH);
  const ownerRequest = mockRequest('_isDeviceBound', () => 1);
  const listRequest = mockRequest('_onGetDeviceListUrl', () => mockWatchCloud.getWatchList());
  const reconnectSpy = jest.spyOn(native, 'reConnectDevicePresence');
  const permissionRequest = jest.spyOn(systemServices, 'requestPermissions');
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime(3_600_000);
  // An hour has room for at most 450 delays of 8 s. More than 200 attempts means one at least
  // every 18 s on average, while the cloud gets no more than two requests in total.
  expect(reconnectSpy.mock.calls.length).toBeGreaterThan(200);
  expect(ownerRequest.mock.calls.length + listRequest.mock.calls.length).toBeLessThan(3);
  expect(permissionRequest).not.toHaveBeenCalled();
});

it('keeps the list of watches until the cloud returns another one', async () => {
  await addAndConnect(WATCH);
  mockWatchCloud.isReachable = false;
  // A failed request must not be confused with an empty answer: this one leaves the list as it is,
  // whereas the empty list returned below clears it.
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

describe('with several watches', () => {
  it('selects the one that was connected last, and connects it after the caller has been notified', async () => {
    await addDisconnectedWatch(WATCH);
    await addDisconnectedWatch(OTHER_WATCH);
    DataCache.getInstance().saveLastConnectDeviceInfo({
      deviceId: OTHER_WATCH.mac.toUpperCase(),
      totalNumber: 1,
      pid: OTHER_WATCH.pid,
    });
    presence.initConnectPrescnce({ userVO: { userId: 7 } } as never, {}, 'en');
    // The check runs inside the callback, because the state matters at that moment: connecting may
    // begin only after the caller has the list.
    const onDone = jest.fn(() => expect(presence.connectState).toBe(ConnectState.disConnect));
    presence._startConnect(true, onDone);
    await advanceTime(3000);
    expect(onDone).toHaveBeenCalledWith(
      [
        expect.objectContaining({ ...OTHER_WATCH, title: 'Watch Kesto 2_b3c2', nickName: 'mine' }),
        expect.objectContaining({ ...WATCH, title: 'QIV Watch Kesto_a2b1', nickName: 'mine' }),
      ],
      OTHER_WATCH.mac,
    );
    // The stored address is in upper case, so finding the last watch must ignore case as well.
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  });

  it('disconnects the others when one is connected', async () => {
    await addAndConnect(WATCH, OTHER_WATCH);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
    expect(presence.currentWatch).toEqual(OTHER_WATCH);
    expect(presence.connectState).toBe(ConnectState.connected);
  });

  it('uses the model and the colour of the one that the phone has connected by itself', async () => {
    await addAndConnect(WATCH, OTHER_WATCH);
    appEvents.emit('ConnectEvent', { mac: OTHER_WATCH.mac, connected: true });
    // The phone's events contain only the MAC address. The presence must take `pid` and `color`
    // from the account's list instead of keeping those of the previous watch.
    appEvents.emit('ExtendEvent', { category: 'syncTime' });
    expect(presence.currentWatch).toEqual(OTHER_WATCH);
  });

  it('does not connect one that has a new owner, even if the user selects it in an outdated list', async () => {
    await addAndConnect(WATCH, OTHER_WATCH);
    mockWatchCloud.owners.set(OTHER_WATCH.mac, 8);
    // Reloads the list, which no longer contains the watch. The call below then imitates a screen
    // that still shows the old list.
    presence._startConnect(false);
    await advanceTime(100);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it("calls back even if somebody else's watch is connected", async () => {
    await addAndConnect(OTHER_WATCH);
    await addDisconnectedWatch(WATCH);
    // The connected watch loses its owner, so the returned list and the selected address must both
    // refer to `WATCH`, which is not connected yet.
    mockWatchCloud.owners.delete(OTHER_WATCH.mac);
    const onDone = jest.fn();
    presence._startConnect(false, onDone);
    await advanceTime(100);
    expect(onDone).toHaveBeenCalledWith([expect.objectContaining(WATCH)], WATCH.mac);
  });
});

it('no longer tries to add a watch if the cloud did not respond and the previous one is connected', async () => {
  await addAndConnect(WATCH);
  mockWatchCloud.isReachable = false;
  void presence._onQrcodeAddDevice(createQrCode(OTHER_WATCH));
  // By now the attempt to add the watch has failed and the previous one is in use again. The new
  // watch must be forgotten, or the next reconnection would resume adding it.
  await advanceTime(2 * RETRY_DELAY_MS);
  mockWatchCloud.isReachable = true;
  pressOnWatch(WATCH, 'In range', 'off');
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(RETRY_DELAY_MS + 2000);
  expect(getAddScreenEvents()).toEqual([]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('disconnects no watch if the phone does not return the connected ones', async () => {
  await addAndConnect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove pairing');
  pressControl('Phone settings', 'Type of failure', 'no response');
  // Without this answer, the presence can't tell which watches it would have to disconnect, so it
  // must not disconnect any.
  pressControl('Phone settings', 'Command that fails', 'getAllConnectedDevice');
  presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  await advanceTime(5000);
  pressControl('Phone settings', 'Command that fails', 'none');
  const disconnectSpy = jest.spyOn(native, 'disConnectDevice');
  await advanceTime(20_000);
  expect([disconnectSpy.mock.calls, await getConnectedMacs()]).toEqual([[], [WATCH.mac]]);
});

it.each([
  ['in the search results', true],
  ['by its QR code', false],
])('connects the previous watch if the one selected %s has removed the pairing', async (_, isFromList) => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  await addAndConnect(WATCH, OTHER_WATCH);
  pressOnWatch(OTHER_WATCH, 'Remove pairing');
  // From the search results, the user's watch has been disconnected before the selection. With a
  // QR code, it is still connected when the scan happens. Both ways have to end with the previous
  // watch.
  if (isFromList) {
    presence.isActiveDisConnnect = true;
    await native.disConnectAllDevice();
    presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
  } else {
    void presence._onQrcodeAddDevice(createQrCode(OTHER_WATCH));
  }
  // Five seconds are shorter than the retry delay, so the previous watch must be connected right
  // after the failure.
  await advanceTime(5000);
  expect(getFailureReasons()).toEqual([PEER_REMOVED]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.connectState).toBe(ConnectState.connected);
});

it('tries again after a failure, even if the watch had removed the pairing before', async () => {
  await addAndConnect(WATCH);
  pressOnWatch(WATCH, 'Remove pairing');
  await advanceTime(RETRY_DELAY_MS + 3000);
  expect(getFailureReasons()).toEqual([PEER_REMOVED]);
  Router.pushOpenBluetoothSetting();
  pressOnWatch(WATCH, 'In range', 'off');
  // This attempt fails because the watch is out of range. The earlier removal of the pairing had
  // stopped all attempts, and that must not carry over to this failure.
  reconnectWatch();
  await advanceTime(RETRY_DELAY_MS);
  // Some phones report the end of a failed connection only after the failure.
  appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false });
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(2 * RETRY_DELAY_MS);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('reconnects the current watch if the phone disconnects it late, after the user has selected another one', async () => {
  await addAndConnect(WATCH);
  // Marks the disconnection as one that the app has caused. Since the watch is the current one,
  // the presence must still reconnect it after the delay.
  presence.expectedDisconnects.add(WATCH.mac);
  await native.disConnectDevice(WATCH.mac);
  await advanceTime(RETRY_DELAY_MS + 2000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('connects no watch after the logout', async () => {
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await advanceTime(300);
  expect(presence.connectState).toBe(ConnectState.connecting);
  presence._connectPresenceRelease();
  // A closing screen may still make this call.
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(3 * RETRY_DELAY_MS);
  expect(await getConnectedMacs()).toEqual([]);
  expect(presenceEvents.at(-1)?.event).toEqual({ mac: '', deviceState: ConnectState.disConnect });
  // The logout clears the address and the list, but `pid` keeps its value.
  expect(presence).toMatchObject({ currentMac: '', pid: WATCH.pid, accountDeviceLists: [] });
  expect(presence.userInfo).toBeUndefined();
});

// The number is the time of the logout. Phone and cloud each take 1000 ms to respond, so 500 falls
// into a task's first request and 1500 into a later one. `_startConnect` appears twice to cover
// both.
it.each<[string, number, () => void]>([
  [
    'waits for the next attempt to connect',
    500,
    () => appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false }),
  ],
  ['checks the connection', 500, () => appEvents.emit('BlueToothEvent', { stateCode: 12 })],
  ['selects a watch', 500, () => presence._startConnect(true)],
  ['loads the list of watches', 1500, () => presence._startConnect(true)],
  ['sorts the list of watches', 1500, () => presence._getSortDeviceList(0, () => {})],
  ['requests the owner of a new watch', 500, () => presence._onDeviceBounded(OTHER_WATCH.mac, '1', '02')],
  [
    'checks whether a scanned watch is connected',
    500,
    () => void presence._onQrcodeAddDevice(createQrCode(WATCH)),
  ],
  ['closes the scanner', 1500, () => void presence._onQrcodeAddDevice(createQrCode(OTHER_WATCH))],
])(
  'does not show or connect the watches of a user who logs out while the app %s',
  async (_, logoutTime, startTask) => {
    await addAndConnect(WATCH);
    pressControl('Phone settings', 'Response delay (ms)', '1000');
    mockWatchCloud.delayMs = 1000;
    startTask();
    await advanceTime(logoutTime);
    presence._connectPresenceRelease();
    // The next user has no watches, so whatever appears from here on can only come from the
    // unfinished task of the previous user.
    mockRequest('_onGetDeviceListUrl', () => []);
    presence.initConnectPrescnce({ userVO: { userId: 8 } } as never, {}, 'en');
    // The logout itself reports events. They are dropped, so that only late ones can make the test
    // fail.
    presenceEvents.length = 0;
    await advanceTime(2 * RETRY_DELAY_MS);
    expect(presenceEvents).toEqual([]);
    expect(presence).toMatchObject({ currentMac: '', accountDeviceLists: [] });
    expect(DataCache.getInstance().accountWatches.watches).toEqual([]);
  },
);

it.each([
  [
    'its QR code',
    () => presence._onQrcodeAddDevice(`?m=${OTHER_WATCH.mac.toUpperCase()}&p=34f72851&t=w&c=02`),
  ],
  [
    'the search results',
    async () => {
      presence.isActiveDisConnnect = true;
      await native.disConnectAllDevice();
      // The phone responds to this only after the user has selected the new watch.
      presence.reconnectCurrentWatch();
      presence._onDeviceBounded(OTHER_WATCH.mac, OTHER_WATCH.pid, OTHER_WATCH.color);
    },
  ],
])(
  'does not connect the previous watch while a new one is being added from %s',
  async (_, selectNewWatch) => {
    await addAndConnect(WATCH);
    // Not awaited, because the selection may depend on timers that run only while the test
    // advances the clock.
    void selectNewWatch();
    await advanceTime(1000);
    const { mac, pid, color } = OTHER_WATCH;
    expect(getAddScreenEvents()).toEqual([
      { mac: expect.stringMatching(new RegExp(mac, 'i')), pid, color, isBound: false },
    ]);
    // Until `onBindingEnded`, the previous watch must stay disconnected, even though
    // `reconnectCurrentWatch` is called and three retry delays pass.
    presence.onBindingStarted(OTHER_WATCH.mac);
    presence.reconnectCurrentWatch();
    await advanceTime(3 * RETRY_DELAY_MS);
    expect(await getConnectedMacs()).toEqual([]);
    // With `false`, no watch was added, so the presence returns to the previous one without
    // waiting for a full delay.
    presence.onBindingEnded(false);
    await advanceTime(2000);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  },
);

it('adds a watch although the phone reports in the meantime that an older connection to it has ended', async () => {
  await addDisconnectedWatch(WATCH);
  startSession(presence);
  await advanceTime(600);
  presence.onBindingStarted(WATCH.mac);
  // Scheduled before the watch is added, so that the report arrives in the meantime. It concerns
  // the same address, but must not end the new connection.
  setTimeout(() => appEvents.emit('ConnectEvent', { mac: WATCH.mac, connected: false }), 1000);
  await addConnectedWatch(WATCH);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('shows why a QR code is rejected', async () => {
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
  // Three scans lead to four reasons, because switching Bluetooth off reports `turnon_bluetooth`
  // by itself. The last scan is reported as `qr_code_illegal`, while its toast asks for Bluetooth.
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

it('asks for Bluetooth instead of reporting "no watch found" while Bluetooth is off', async () => {
  const onToast = jest.fn();
  setToastHandler(onToast);
  switchBluetooth('off');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(1000);
  expect(onToast.mock.calls).toEqual([["Please turn on your phone's Bluetooth"]]);
});

it('reports the watches nearby', async () => {
  // The icon is chosen by colour: the image whose `tag` equals the colour of the watch that was
  // found.
  mockRequest('_onGetProductImage', () => [
    { tag: WATCH.color, img: 'first.png' },
    { tag: OTHER_WATCH.color, img: 'second.png' },
  ]);
  await addAndConnect(WATCH);
  const onFound = jest.fn();
  presence._onStartScanDeviceList(1, onFound);
  await advanceTime(7000);
  const { mac, pid, color } = OTHER_WATCH;
  const title = 'Watch Kesto 2_b3c2';
  // One call only: the watch that is already connected isn't reported as found.
  expect(onFound.mock.calls).toEqual([
    [
      expect.objectContaining({
        mac,
        pid,
        color,
        title,
        icon: 'second.png',
        nickName: 'Watch Kesto 2_B3C2',
        isConnect: false,
      }),
    ],
  ]);
  // A search must not change the current watch, and it reports no connection events if it finds
  // something.
  expect(presence.pid).toBe(WATCH.pid);
  expect(presenceEvents).toEqual([]);
});

it("ends the user's search after a minute if the phone does not respond, and reconnects the watch on an iPhone", async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  await addAndConnect(WATCH);
  pressOnWatch(WATCH, 'In range', 'off');
  // Only the first scan stays unanswered. Later ones work again, so the reconnection after the
  // search isn't blocked.
  jest.spyOn(native, 'scanBLEDevice').mockReturnValueOnce(new Promise(() => {}));
  const onEnd = jest.fn();
  presence._onStartScanDeviceList(1, () => {}, onEnd);
  await advanceTime(60_000);
  expect(onEnd).toHaveBeenCalledTimes(1);
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(20_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it("does not interrupt the user's search to reconnect a watch on an iPhone", async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  await addAndConnect(WATCH);
  pressOnWatch(WATCH, 'In range', 'off');
  // One second before the next attempt is due. It would fall into the three seconds after the
  // user's search begins, and the single scan below shows that it was held back.
  await advanceTime(RETRY_DELAY_MS - 1000);
  const scans = jest.spyOn(native, 'scanBLEDevice');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(3000);
  expect(scans.mock.calls).toEqual([['']]);
});

it('reports a search without results as "disconnected", and then the existing connection again', async () => {
  await addAndConnect(WATCH);
  // Puts the only other watch out of range, so that the search finds nothing.
  pressOnWatch(OTHER_WATCH, 'In range', 'off');
  presence._onStartScanDeviceList(1, () => {});
  await advanceTime(7000);
  expect(presenceEvents.map(({ event }) => event)).toEqual([
    { mac: '', deviceState: ConnectState.disConnect },
    { mac: WATCH.mac, deviceState: ConnectState.connected },
  ]);
});
