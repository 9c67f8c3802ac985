import { createTestNavigation } from '../app/navigation/testing';
import { toastShort } from '../app/widgets/toast';
import { CloudFailure } from '../cloud/http';
import type { LoginInfo } from '../cloud/loginInfo';
import { saveCatalogue } from '../cloud/productCatalogue';
import { mockRequest } from '../cloud/testing';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from '../device/ConnectDevicePresence';
import type { WatchIdentity } from '../device/presence/connectTypes';
import {
  addConnectedWatch,
  addDisconnectedWatch,
  FakeWatchCloud,
  getConnectedMacs,
  LOGIN_INFO,
  OTHER_WATCH,
  pressOnWatch,
  resetWatches,
  startSession,
  switchBluetooth,
  WATCH,
} from '../device/testing';
import { WatchSportTypeUtil } from '../device/WatchSportTypeUtil';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { setAppState } from '../platform/testing';
import { DEFAULT_TIMEOUT_MS } from '../platform/withTimeout';
import { SportsListScreen } from '../workout/sports/SportsListScreen';
import { getCommonSportCodes } from './commonSports';
import { DeviceAddScreen } from './DeviceAddScreen';

jest.mock('../cloud/VmWatchFetchAccess');
jest.mock('../platform/clock');
jest.mock('../app/widgets/toast', () => ({ toastHidden: jest.fn(), toastShort: jest.fn() }));

let mockAccount: FakeWatchCloud;
const presence = ConnectDevicePresence.getInstance();
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const noNetwork = new CloudFailure({ message: 'no network' });
const connectCallback = jest.fn();
const pop = jest.fn();

/** Called when the app requests the screen that adds a watch. */
const onAddScreenRequest = jest.fn();
appEvents.addListener(
  'ConnectPresenceEvent',
  ({ category }) => category === 'pushAddScreen' && onAddScreenRequest(),
);

beforeEach(async () => {
  jest.useFakeTimers();
  mockAccount = new FakeWatchCloud();
  mockAccount.mockRequests();
  globalThis.fetch = mockAccount.fetch as never;
  await saveCatalogue(JSON.stringify({ productions: [{ pid: Number(WATCH.pid), type: 'WATCH_BAND' }] }));
  await resetWatches();
  startSession(presence);
  await advanceTime(100);
  jest.mocked(toastShort).mockClear();
  connectCallback.mockClear();
  pop.mockClear();
  onAddScreenRequest.mockClear();
});

afterEach(() => {
  presence._connectPresenceRelease();
  setAppState('active');
});

function openScreen(watch = WATCH, isBound = false): DeviceAddScreen {
  const navigation = {
    setParams: () => {},
    pop: () => {
      pop();
      model.onUnmount();
    },
  };
  const params = { ...watch, isBound, loginInfo: LOGIN_INFO, connectCallback };
  const model = new DeviceAddScreen(navigation as never, params);
  model.onMount();
  return model;
}

function restartApp(): void {
  presence._connectPresenceRelease();
  startSession(presence);
}

async function addWatch(): Promise<void> {
  const model = openScreen();
  await advanceTime(3500);
  expect(model.state).toEqual({ real_progress: 65, addFlag: false });
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(2000);
  expect(model.state).toEqual({ real_progress: 100, addFlag: true });
  model._editBack();
}

it('adds the watch to the account after the user has confirmed it on the watch', async () => {
  const sendSports = jest.spyOn(Iot.devicesManager, 'setCommonSportsType');
  await addWatch();
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, false, WATCH.pid, true, undefined]]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.connectState).toBe(ConnectState.connected);
  expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  expect(sendSports).toHaveBeenCalledWith(WATCH.mac, expect.arrayContaining([2, 3]));
});

describe('when a new watch is added and the user has common sports of their own', () => {
  const YOGA = 15;
  const sendSports = jest.spyOn(Iot.devicesManager, 'setCommonSportsType');

  it.each([
    ['the cloud did not return them', undefined, []],
    ['the watch rejected them', () => Promise.reject(new Error()), [[WATCH.mac, [YOGA]]]],
    ['the watch did not respond', () => new Promise(() => {}), [[WATCH.mac, [YOGA]]]],
  ])(
    'sends the common sports to the watch when the sports screen opens if %s',
    async (_, respondOnWatch, sentWhenAdded) => {
      const sports = [{ sportType: 'yoga', sectionIndex: 1, listIndex: 9, selectStyle: 2 }];
      const requestSports = mockRequest('_onGetSportsListSequence', () => sports);
      if (respondOnWatch) sendSports.mockImplementationOnce(respondOnWatch);
      else requestSports.mockRejectedValueOnce(noNetwork);
      sendSports.mockClear();
      await addWatch();
      expect(sendSports.mock.calls).toEqual(sentWhenAdded);
      await advanceTime(DEFAULT_TIMEOUT_MS);

      sendSports.mockClear();
      const sportsScreen = new SportsListScreen(createTestNavigation({ ...WATCH, loginInfo: LOGIN_INFO }));
      sportsScreen.onMount();
      await advanceTime(1000);
      expect(sendSports.mock.calls).toEqual([[WATCH.mac, [YOGA]]]);
      sportsScreen.onUnmount();
    },
  );
});

it('keeps a watch that was removed and added again, even if the app is closed right after that', async () => {
  presence.watchRemovals.startRemoval(WATCH.mac);
  await addWatch();
  presence._connectPresenceRelease();
  await advanceTime(1000);
  startSession(presence);
  await advanceTime(3000);
  expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('keeps a watch in the list that was added again before the cloud responds about its removal', async () => {
  presence.watchRemovals.startRemoval(WATCH.mac);
  presence._connectPresenceRelease();
  mockRequest('_isDeviceBound', () => 1).mockImplementationOnce(async () => {
    await new Promise((resolve) => setTimeout(resolve, 14_000));
    return 0;
  });
  startSession(presence);
  await addWatch();
  await advanceTime(14_000);
  expect(presence.accountWatches.watches).toMatchObject([{ mac: WATCH.mac }]);
});

describe('if adding a reset watch fails in the background', () => {
  async function failToAddWatch(currentWatch: WatchIdentity, message: string): Promise<DeviceAddScreen> {
    await addDisconnectedWatch(currentWatch);
    presence._onReconnectWithMac(currentWatch.mac, currentWatch.color, currentWatch.pid);
    await advanceTime(3000);
    jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockRejectedValueOnce({ code: '0', message });
    setAppState('background');
    const model = openScreen(WATCH, true);
    await advanceTime(60_000);
    return model;
  }

  it('adds it when the user returns', async () => {
    const model = await failToAddWatch(WATCH, 'no network');
    setAppState('active');
    await advanceTime(3000);
    pressOnWatch(WATCH, 'Confirm pairing');
    await advanceTime(2000);
    expect([model.state.addFlag, jest.mocked(toastShort).mock.calls]).toEqual([true, []]);
  });

  it('reconnects the watch that was in use before, if it was another one', async () => {
    await failToAddWatch(OTHER_WATCH, 'no network');
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  });

  it('does not try again if the wearer has declined', async () => {
    await failToAddWatch(WATCH, 'user_disagreen');
    expect(jest.mocked(toastShort).mock.calls).toEqual([['The binding was declined on the watch']]);
  });
});

const interruptions: [string, (model: DeviceAddScreen) => unknown][] = [
  ['the user declines on the watch', () => pressOnWatch(WATCH, 'Reject pairing')],
  ['Bluetooth is turned off', () => switchBluetooth('off')],
  ['the watch goes out of range', () => pressOnWatch(WATCH, 'In range', 'off')],
  ['the user closes the screen', (model) => model._editBack()],
  [
    'the cloud stops responding',
    () => {
      mockAccount.isReachable = false;
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  [
    'the cloud adds the watch, but its response is lost',
    () => {
      globalThis.fetch = (async (...request: Parameters<FakeWatchCloud['fetch']>) => {
        const response = await mockAccount.fetch(...request);
        if (!mockAccount.owners.has(WATCH.mac)) return response;
        globalThis.fetch = mockAccount.fetch as never;
        throw new Error('no answer');
      }) as never;
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  [
    'the watch belongs to another account',
    () => {
      mockAccount.owners.set(WATCH.mac, 8);
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  [
    'the user closes the screen while the cloud adds the watch',
    async (model) => {
      pressOnWatch(WATCH, 'Confirm pairing');
      await advanceTime(100);
      model._editBack();
      // The home tab is shown again, but has no watch yet.
      presence._startConnect(true);
    },
  ],
  [
    'the phone keeps connecting after the user has closed the screen',
    (model) => {
      jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockRejectedValueOnce(new Error('too late'));
      model._editBack();
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  ['the session ends', (model) => model.onUnmount()],
];

it.each(interruptions)('lets the user add the watch on a second attempt if %s', async (_, interrupt) => {
  const model = openScreen();
  await advanceTime(3500);
  await interrupt(model);
  await advanceTime(3000);
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, false, WATCH.pid, false, undefined]]);
  expect(pop).toHaveBeenCalledTimes(1);
  expect(await getConnectedMacs()).toEqual([]);
  expect(presence.connectState).toBe(ConnectState.disConnect);
  expect(mockAccount.owners.get(WATCH.mac)).not.toBe(LOGIN_INFO.userVO.userId);
  await advanceTime(10_000);
  expect(onAddScreenRequest).not.toHaveBeenCalled();

  mockAccount.isReachable = true;
  mockAccount.owners.clear();
  switchBluetooth('on');
  pressOnWatch(WATCH, 'In range', 'on');
  connectCallback.mockClear();
  await addWatch();
  expect(connectCallback).toHaveBeenCalledWith(WATCH.mac, false, WATCH.pid, true, undefined);
});

it.each([
  ['the user declines on the watch', 'The binding was declined on the watch'],
  ['the watch belongs to another account', 'The device is already paired to another user'],
  ['the watch goes out of range', 'Device connection failed. Please try again.'],
])('tells the user why no watch was added if %s', async (interruption, message) => {
  const model = openScreen();
  await advanceTime(3500);
  await interruptions.find(([name]) => name === interruption)?.[1](model);
  await advanceTime(3000);
  expect(jest.mocked(toastShort).mock.calls).toEqual([[message]]);
});

describe('if the phone does not respond while it adds a watch', () => {
  const bindWatch = Iot.devicesManager.bindDevicePresence;
  const bindSpy = jest.spyOn(Iot.devicesManager, 'bindDevicePresence');
  let respond: (result?: unknown) => void;

  beforeEach(async () => {
    await addDisconnectedWatch(OTHER_WATCH);
    presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
    await advanceTime(3000);
    bindSpy.mockClear();
    bindSpy.mockReturnValueOnce(new Promise((resolve) => (respond = resolve)));
    openScreen();
    await advanceTime(170_000);
    expect(connectCallback).not.toHaveBeenCalled();
    await advanceTime(20_000);
  });

  it('gives up, tells the user and reconnects the previous watch', async () => {
    expect(connectCallback.mock.calls).toEqual([[WATCH.mac, false, WATCH.pid, false, undefined]]);
    const message = 'Device connection failed. Please try again.';
    expect([pop.mock.calls.length, jest.mocked(toastShort).mock.calls]).toEqual([1, [[message]]]);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  });

  it('removes the watch again if the phone adds it later', async () => {
    const [params] = bindSpy.mock.calls;
    if (params) respond(bindWatch(...params));
    await advanceTime(3000);
    pressOnWatch(WATCH, 'Confirm pairing');
    await advanceTime(200);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    await advanceTime(10_000);
    expect([mockAccount.owners.has(WATCH.mac), await getConnectedMacs()]).toEqual([false, [OTHER_WATCH.mac]]);
  });

  it('keeps the watch if the phone responds while the cloud adds it on the second attempt', async () => {
    openScreen();
    await advanceTime(3500);
    pressOnWatch(WATCH, 'Confirm pairing');
    await advanceTime(200);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    respond();
    await advanceTime(10_000);
    expect([mockAccount.owners.has(WATCH.mac), await getConnectedMacs()]).toEqual([true, [WATCH.mac]]);
  });
});

describe('if the cloud has added the watch, but the phone does not respond', () => {
  let model: DeviceAddScreen;

  beforeEach(async () => {
    jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockReturnValueOnce(new Promise(() => {}));
    model = openScreen();
    await advanceTime(60_000);
    mockAccount.owners.set(WATCH.mac, LOGIN_INFO.userVO.userId);
  });

  it.each<[string, () => unknown, number]>([
    ['after 3 minutes', () => {}, 130_000],
    ['after 3 minutes, even if the user has closed the screen', () => model._editBack(), 130_000],
    ['at the next start', restartApp, 1000],
  ])('removes it from the account %s', async (_, act, time) => {
    act();
    await advanceTime(time);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(false);
  });

  it.each<[string, () => Promise<unknown>]>([
    [
      'after the user has closed the screen',
      () => {
        model._editBack();
        return addConnectedWatch(WATCH);
      },
    ],
    [
      'while the app is closed',
      async () => {
        presence._connectPresenceRelease();
        await addConnectedWatch(WATCH);
        startSession(presence);
      },
    ],
    [
      'before the app is closed',
      async () => {
        await addConnectedWatch(WATCH);
        await Iot.devicesManager.disConnectAllDevice();
        restartApp();
      },
    ],
  ])('keeps it if the phone connects it %s', async (_, connectWatch) => {
    await connectWatch();
    await advanceTime(180_000);
    expect([mockAccount.owners.has(WATCH.mac), await getConnectedMacs()]).toEqual([true, [WATCH.mac]]);
    expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  });
});

/** Starts to add the watch. The phone responds only when the test calls `reportFailure`. */
async function openScreenWithoutResponse() {
  let reportFailure = (_failure: object) => {};
  jest
    .spyOn(Iot.devicesManager, 'bindDevicePresence')
    .mockReturnValueOnce(new Promise((_, reject) => (reportFailure = reject)));
  const model = openScreen();
  await advanceTime(60_000);
  return { model, reportFailure };
}

it('keeps a watch that was added on the second attempt if the phone reports only then that the first was cancelled', async () => {
  const { model, reportFailure } = await openScreenWithoutResponse();
  model._editBack();
  await addWatch();
  await advanceTime(180_000);
  reportFailure({ code: '0', message: 'Cancelled' });
  await advanceTime(10_000);
  expect([mockAccount.owners.has(WATCH.mac), await getConnectedMacs()]).toEqual([true, [WATCH.mac]]);
  expect(toastShort).not.toHaveBeenCalled();
});

it('adds a reset watch even if the wearer confirms this only after 10 minutes', async () => {
  jest
    .spyOn(Iot.devicesManager, 'bindDevicePresence')
    .mockReturnValueOnce(new Promise((resolve) => setTimeout(resolve, 600_000)));
  const model = openScreen(WATCH, true);
  await advanceTime(610_000);
  expect([model.state.addFlag, pop.mock.calls]).toEqual([true, []]);
});

it('adds the watch even if the phone needs two minutes for each step, and stays open until the user closes it', async () => {
  jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockImplementationOnce(async () => {
    for (const progress of [10, 40, 65, 90]) {
      appEvents.emit('BindDeviceProgressEvent', { progress });
      await new Promise((resolve) => setTimeout(resolve, 120_000));
    }
  });
  const model = openScreen();
  await advanceTime(12 * 60_000);
  expect(model.state).toEqual({ real_progress: 100, addFlag: true });
  expect(pop).not.toHaveBeenCalled();
});

describe('if the cloud has added the watch, but its response was lost', () => {
  beforeEach(async () => {
    openScreen();
    await advanceTime(3500);
    globalThis.fetch = (async (...request: Parameters<FakeWatchCloud['fetch']>) => {
      await mockAccount.fetch(...request);
      mockAccount.isReachable = false;
      throw new Error('no answer');
    }) as never;
    pressOnWatch(WATCH, 'Confirm pairing');
    await advanceTime(3000);
    expect(connectCallback).toHaveBeenCalledWith(WATCH.mac, false, WATCH.pid, false, undefined);
    globalThis.fetch = mockAccount.fetch as never;
    mockAccount.isReachable = true;
  });

  it('removes the watch from the account as soon as the cloud responds', async () => {
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    await advanceTime(10_000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(false);
  });

  it('does not repeat the request while the app is in the background', async () => {
    mockAccount.isReachable = false;
    setAppState('background');
    const ownerRequest = mockRequest('_isDeviceBound', () => Promise.reject(noNetwork));
    await advanceTime(3_600_000);
    expect(ownerRequest).not.toHaveBeenCalled();
    mockAccount.mockRequests();
    mockAccount.isReachable = true;
    setAppState('active');
    await advanceTime(1000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(false);
  });

  it('removes the watch from the account at the next start if the app has ended meanwhile', async () => {
    presence._connectPresenceRelease();
    await advanceTime(30_000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    startSession(presence);
    await advanceTime(1000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(false);
  });

  it.each<[string, () => unknown]>([
    [
      'is still signed in on the other phone',
      () => Object.assign(mockAccount, { isLoggedInElsewhere: true }),
    ],
    [
      'has signed in again on this phone',
      () => Object.assign(DataCache.getInstance().autoLoginCache, { signedInAt: Date.now() }),
    ],
  ])('keeps the watch if the user may have added it with another phone and %s', async (_, simulateSignIn) => {
    presence._connectPresenceRelease();
    await advanceTime(30_000);
    await addDisconnectedWatch(WATCH);
    simulateSignIn();
    startSession(presence);
    await advanceTime(3000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    expect([DataCache.getInstance().pendingWatchRemovals, await getConnectedMacs()]).toEqual([
      [],
      [WATCH.mac],
    ]);
  });

  it('keeps the watch if the user has added it on the second attempt', async () => {
    await addWatch();
    await advanceTime(30_000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });

  it('does not remove the watch while the phone adds it on the second attempt', async () => {
    jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockImplementationOnce(async () => {
      await new Promise((resolve) => setTimeout(resolve, 60_000));
    });
    const model = openScreen();
    await advanceTime(62_000);
    expect([model.state.addFlag, mockAccount.owners.has(WATCH.mac)]).toEqual([true, true]);
  });

  it('keeps the watch even if the app ends right after the second attempt', async () => {
    await addWatch();
    presence._connectPresenceRelease();
    await advanceTime(30_000);
    startSession(presence);
    await advanceTime(3000);
    expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  });
});

describe('if the user has cancelled adding a watch too late, and then selects it again', () => {
  beforeEach(async () => {
    const model = openScreen();
    await advanceTime(3500);
    jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockRejectedValueOnce(new Error('too late'));
    pressOnWatch(WATCH, 'Confirm pairing');
    model._editBack();
    mockRequest('_isDeviceBound', () => Promise.reject(noNetwork));
    await advanceTime(3000);
    mockAccount.mockRequests();
    presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
    await advanceTime(5000);
  });

  it('connects the watch and shows it in the list', async () => {
    expect(await getConnectedMacs()).toEqual([WATCH.mac]);
    expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  });

  it('can remove the watch again, even if the app is closed before that has finished', async () => {
    presence.watchRemovals.startRemoval(WATCH.mac);
    await advanceTime(10_000);
    restartApp();
    await advanceTime(1000);
    expect([mockAccount.owners.has(WATCH.mac), await getConnectedMacs()]).toEqual([false, []]);
  });
});

it('reconnects the previous watch if the phone has connected a new one that the user no longer wants', async () => {
  await addDisconnectedWatch(OTHER_WATCH);
  presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
  await advanceTime(3000);
  const model = openScreen();
  await advanceTime(3500);
  jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockRejectedValueOnce(new Error('too late'));
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(200);
  model._editBack();
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  expect(presence.currentWatch).toEqual(OTHER_WATCH);
});

it.each([
  ["connects the account's other watch", OTHER_WATCH, [OTHER_WATCH.mac]],
  ['does not connect the same watch again', WATCH, []],
])('%s after the user has cancelled adding a watch', async (_, accountWatch, expectedMacs) => {
  presence._connectPresenceRelease();
  await addDisconnectedWatch(accountWatch);
  startSession(presence);
  const model = openScreen(WATCH, accountWatch === WATCH);
  await advanceTime(1000);
  model._editBack();
  await advanceTime(10_000);
  expect(await getConnectedMacs()).toEqual(expectedMacs);
});

it('connects the most recently added watch at the next start, even if the list of watches could not be loaded', async () => {
  await addDisconnectedWatch(OTHER_WATCH);
  presence._startConnect(true);
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  mockRequest('_onGetDeviceListUrl', () => Promise.reject(noNetwork));
  await addWatch();
  await advanceTime(5000);
  expect(presence.currentWatch).toEqual(WATCH);

  // Simulate that the system ends the app: what is stored on the phone remains.
  const { accountWatches } = DataCache.getInstance();
  presence._connectPresenceRelease();
  await Iot.devicesManager.disConnectAllDevice();
  DataCache.getInstance().saveAccountWatches(accountWatches);
  mockAccount.mockRequests();
  startSession(presence);
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.accountDeviceLists).toMatchObject([WATCH, OTHER_WATCH]);
});

it('sends no more requests once the session has ended', async () => {
  const model = openScreen();
  await advanceTime(3500);
  mockAccount.isReachable = false;
  presence._connectPresenceRelease();
  model.onUnmount();
  await advanceTime(1000);
  const ownerRequest = mockRequest('_isDeviceBound', () => 0);
  await advanceTime(60_000);
  expect(ownerRequest).not.toHaveBeenCalled();
});

it('repeats the removal of a watch only once every 10 seconds, even if the user has just logged in again', async () => {
  presence.watchRemovals.startRemoval(WATCH.mac);
  const ownerRequest = mockRequest('_isDeviceBound', () => Promise.reject(noNetwork));
  for (let login = 0; login < 3; login++) {
    restartApp();
    await advanceTime(1000);
  }
  ownerRequest.mockClear();
  await advanceTime(10_000);
  expect(ownerRequest).toHaveBeenCalledTimes(1);
});

it('keeps the watch of the next user if the phone reports only then that the previous one could not add it', async () => {
  const { model, reportFailure } = await openScreenWithoutResponse();
  presence._connectPresenceRelease();
  model.onUnmount();
  mockAccount.owners.set(WATCH.mac, LOGIN_INFO.userVO.userId);
  presence.initConnectPrescnce({ userVO: { ...LOGIN_INFO.userVO, userId: 8 } } as LoginInfo, {}, 'en');
  reportFailure({ code: '0', message: 'Cancelled' });
  await advanceTime(200_000);
  expect(mockAccount.owners.has(WATCH.mac)).toBe(true);
});

it('reports that the user has to remove an old pairing from the phone first', async () => {
  await addDisconnectedWatch(WATCH);
  pressOnWatch(WATCH, 'Remove pairing');
  openScreen(WATCH, true);
  await advanceTime(3000);
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, true, WATCH.pid, false, PEER_REMOVED]]);
});

it('keeps the current connection if the product catalogue lacks the new watch model', async () => {
  await addDisconnectedWatch(WATCH);
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(2000);
  openScreen(OTHER_WATCH);
  await advanceTime(1900);
  expect(connectCallback).not.toHaveBeenCalled();
  await advanceTime(200);
  expect(connectCallback.mock.calls).toEqual([[OTHER_WATCH.mac, false, OTHER_WATCH.pid, false, undefined]]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.connectState).toBe(ConnectState.connected);
});

it('sends the first watch model only the sports that it supports', () => {
  const sports = new WatchSportTypeUtil()._handleSportList(
    ['outdoor_running', 'racing_car', 'nothing', 'yoga'].map((sportType) => ({
      sportType,
      sectionIndex: 0,
      listIndex: 0,
      selectStyle: 0,
    })),
  );
  expect(getCommonSportCodes(sports, WATCH.pid)).toEqual([2, 15]);
  expect(getCommonSportCodes(sports, OTHER_WATCH.pid)).toEqual([2, 143, 15]);
});
