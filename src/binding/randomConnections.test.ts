/*
 * Drives the app's connection logic through random sequences of user taps and outside events, then
 * checks that links, account and screens agree. Steps start their actions without waiting for
 * them, so the random pauses decide how far the actions overlap. The app's own events open and
 * close the add screen, while shownOutcomes keeps what the user last saw, for comparison with the
 * owners in the fake cloud. Each sequence starts with resetAll and ends with signOut, because a
 * single presence object serves them all. The seed determines the random choices, so a reported
 * seed can be replayed.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { saveCatalogue } from '../cloud/productCatalogue';
import { AddDeviceType, ConnectDevicePresence, ConnectState } from '../device/ConnectDevicePresence';
import type { WatchIdentity } from '../device/presence/connectTypes';
import {
  addDisconnectedWatch,
  FakeWatchCloud,
  getConnectedMacs,
  LOGIN_INFO,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
  startSession,
  switchBluetooth,
  WATCH,
} from '../device/testing';
import { type Clock, systemClock } from '../platform/clock';
import { DataCache } from '../platform/DataCache';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { Router } from '../platform/native/Router';
import { StorageUtils } from '../platform/StorageUtils';
import { USER_INFO } from '../platform/storageKeys';
import { createRandomGenerator } from '../platform/testing';
import { DeviceScreen } from '../settings/device/tab/DeviceScreen';
import { DeviceAddScreen } from './DeviceAddScreen';

jest.mock('../cloud/VmWatchFetchAccess');
let mockAccount: FakeWatchCloud;

const SEQUENCE_COUNT = 200;
const STEP_COUNT = 15;
const SWITCH_SEQUENCE_COUNT = 60;
const SWITCH_COUNT = 6;
/**
 * The clock below recognizes a retry timer by this delay alone, so it has to equal the delay that
 * the presence uses for its retries. Otherwise retryTimers would stay empty, and the checks on its
 * size would pass without testing anything.
 */
const RETRY_DELAY_MS = 8000;

const devicesManager = Iot.devicesManager;
/**
 * The async variant also lets pending promises continue between the timers. App code behind an
 * await couldn't keep pace with the fake time without it.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

/**
 * Holds the retry timers that have neither fired nor been cleared. One is normal while a watch
 * can't be reached, but two mean that two retry loops run side by side.
 */
const retryTimers = new Set<unknown>();

const retryCountingClock: Clock = {
  ...systemClock,
  setTimeout: (action, ms) => {
    const timer = systemClock.setTimeout(() => {
      // The timer leaves the set before its action runs, because the action may set the next
      // retry. In the other order, the set would hold both for a moment.
      retryTimers.delete(timer);
      action();
    }, ms);
    if (ms === RETRY_DELAY_MS) retryTimers.add(timer);
    return timer;
  },
  clearTimeout: (timer) => {
    // Deleting a timer that isn't in the set has no effect, so timers with other delays can pass
    // through here too.
    retryTimers.delete(timer);
    systemClock.clearTimeout(timer);
  },
};

/**
 * Both tests use this instance, and beforeEach makes getInstance return it. The screens therefore
 * share its state, and its retry timers are counted.
 */
const presence = new ConnectDevicePresence(retryCountingClock);

/** The last result that the user saw for each watch. It counts until the user selects the watch again. */
const shownOutcomes = new Map<string, 'added' | 'removed'>();

/** Opens the screen that adds a watch whenever the app requests it, as the home tab does. */
let addScreen: DeviceAddScreen | undefined;
let unexpectedMacs: string[] = [];
appEvents.addListener('ConnectPresenceEvent', ({ category, event }) => {
  if (category !== 'pushAddScreen' || addScreen) return;
  const { mac = '' } = event;
  // The keys of shownOutcomes are in lower case. A request to add a watch counts as unexpected if
  // a removal was the last thing the user saw of it. Selecting the watch again deletes the entry,
  // so the same request is then fine.
  if (shownOutcomes.get(mac.toLowerCase()) === 'removed') unexpectedMacs.push(mac);
  const navigation = {
    setParams: () => {},
    pop: () => {
      const model = addScreen;
      // The variable is cleared first, since the listener ignores requests while it's set. A
      // request that comes from the unmounting or from the home tab can then open a new screen.
      addScreen = undefined;
      model?.onUnmount();
      void openHomeTab();
    },
  };
  const connectCallback = (_mac: string, _isBound: boolean, _pid: string, isAdded: boolean) => {
    // Only a success is recorded here. Removals are recorded by the spy on removeAccountWatch, so
    // a failed attempt leaves the previous outcome as it was.
    if (isAdded) shownOutcomes.set(mac.toLowerCase(), 'added');
  };
  const params = { ...event, loginInfo: LOGIN_INFO, connectCallback };
  addScreen = new DeviceAddScreen(navigation as never, params as never);
  addScreen.onMount();
});

/** Reconnects a watch of the account if none is connected, as the home tab does when it's opened. */
async function openHomeTab(): Promise<void> {
  const connectedMacs = await getConnectedMacs();
  // The flag is read after the await, because the user may have signed out while the phone was
  // still answering.
  if (isSignedIn && connectedMacs.length === 0)
    presence._startConnect(presence.accountDeviceLists.length === 0);
}

let isSignedIn = false;
let deviceTab: DeviceScreen | undefined;

function signIn(): void {
  if (isSignedIn) return;
  startSession(presence);
  isSignedIn = true;
  deviceTab = new DeviceScreen(createTestNavigation(), () => {});
  deviceTab.onMount();
}

/**
 * Ends the session but doesn't disconnect the watches, which is what signOut adds. The flag is
 * reset first, so an openHomeTab that still waits for the phone won't connect anything afterwards.
 */
function closeApp(): void {
  isSignedIn = false;
  deviceTab?.onUnmount();
  addScreen?.onUnmount();
  addScreen = undefined;
  presence._connectPresenceRelease();
}

function signOut(): void {
  closeApp();
  void devicesManager.disConnectAllDevice();
  void devicesManager.onDestory();
}

function restartApp(close: () => void): void {
  if (!isSignedIn) return;
  // The account's watches are read before closing and saved again before signing in, so the new
  // session starts with the list of the old one, whatever closing does to the cache.
  const { accountWatches } = DataCache.getInstance();
  close();
  DataCache.getInstance().saveAccountWatches(accountWatches);
  signIn();
}

/** The watch that the app was last told to connect. This happens a moment after the tap. */
let lastPickedMac = '';

function rememberPickedWatch(mac: string): void {
  lastPickedMac = mac;
  // Until the user sees a new result, the final comparison with the cloud skips this watch.
  shownOutcomes.delete(mac);
}

let isScanning = false;

const setResponseDelay = (ms: string) => pressControl('Phone settings', 'Response delay (ms)', ms);
/** Whether phone and watch take seconds for each response during the whole run. */
let isPhoneSlow = false;

/**
 * Keeps the real method before beforeEach replaces it. The replacement calls this one, and would
 * call itself if it looked the method up again.
 */
const { bindDevicePresence } = devicesManager;
/** Whether the phone adds watches, but doesn't report the result. */
let isBindingResponseLost = false;

type WatchAction = (watch: WatchIdentity) => unknown;

/**
 * These can also happen while nobody is signed in, which is how a sequence gets back to a session.
 * If the whole run is slow, "slow phone" and "fast phone" change nothing: a delay of 5000 ms stays
 * at 5000 ms.
 */
const outsideEvents: Record<string, WatchAction> = {
  'is out of range': (watch) => pressOnWatch(watch, 'In range', 'off'),
  'is in range': (watch) => pressOnWatch(watch, 'In range', 'on'),
  'Bluetooth off': () => switchBluetooth('off'),
  'Bluetooth on': () => switchBluetooth('on'),
  'slow phone': () => isPhoneSlow || setResponseDelay('1000'),
  'responses in other formats': () => pressControl('Phone settings', 'Data format', 'other'),
  'responses in the usual formats': () => pressControl('Phone settings', 'Data format', 'default'),
  'fast phone': () => isPhoneSlow || setResponseDelay('0'),
  'lost binding responses': () => (isBindingResponseLost = true),
  'binding responses': () => (isBindingResponseLost = false),
  'slow cloud': () => Object.assign(mockAccount, { delayMs: 12_000 }),
  'fast cloud': () => Object.assign(mockAccount, { delayMs: 50 }),
  'no network': () => Object.assign(mockAccount, { isReachable: false }),
  network: () => Object.assign(mockAccount, { isReachable: true }),
  'pairing removed': (watch) => pressOnWatch(watch, 'Remove pairing'),
  'pairing removed from the phone': () => Router.pushOpenBluetoothSetting(),
  confirm: (watch) => pressOnWatch(watch, 'Confirm pairing'),
  refuse: (watch) => pressOnWatch(watch, 'Reject pairing'),
  'sign in': signIn,
  'sign out': signOut,
  'the app restarts': () => restartApp(signOut),
  'the app restarts, but the watches stay connected': () => restartApp(closeApp),
};

/** Switches to another watch in the same way as the device tab, but without its connection check before. */
async function switchWatch({ mac, pid, color }: WatchIdentity): Promise<void> {
  const isInAccount = presence.accountDeviceLists.some((accountWatch) => accountWatch.mac === mac);
  // A watch that is connected or not in the account isn't selected, so lastPickedMac keeps its
  // value. It changes only after the phone's response, right before the reconnection starts, so
  // overlapping switches are remembered in the order in which the presence gets them.
  if (!isInAccount || (await devicesManager.isDeviceConnect(mac))) return;
  rememberPickedWatch(mac);
  presence._onReconnectWithMac(mac, color, pid);
}

const userActions: Record<string, WatchAction> = {
  'picks a found watch': ({ mac, pid, color }) => {
    presence._onScanEventEmitterRelease();
    rememberPickedWatch(mac);
    presence._onDeviceBounded(mac, pid, color);
  },
  'scans a code': async ({ mac, pid, color }) => {
    isScanning = true;
    // The code holds the pid in hexadecimal, so "255" would become "ff". The shown outcome is
    // deleted only after the code has been handled, so nothing that was shown until then counts.
    await presence._onQrcodeAddDevice(`?m=${mac.toUpperCase()}&p=${Number(pid).toString(16)}&t=w&c=${color}`);
    shownOutcomes.delete(mac);
    isScanning = false;
  },
  'searches for watches': () => presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, () => {}),
  'reconnects a watch': ({ mac }) => {
    const watch = deviceTab?.state.listData.find((item) => item.mac === mac);
    if (!deviceTab || !watch || addScreen) return;
    deviceTab.watches._switchDevice(watch);
    return deviceTab.connector._onClickTopWatchView();
  },
  'opens the home tab': openHomeTab,
  'opens the device tab': () => presence._getSortDeviceList(0.5, () => {}),
  'closes the screen that adds a watch': () => addScreen?._editBack(),
  'removes a watch': ({ mac }) => {
    // The device tab can't be used while another screen covers it.
    if (!deviceTab || addScreen || isScanning) return;
    deviceTab.openDialog('remove', mac);
    deviceTab.removal.removeWatch();
  },
};

async function runRandomSteps(seed: number): Promise<string[]> {
  const random = createRandomGenerator(seed);
  const actionLog: string[] = [];
  shownOutcomes.clear();
  unexpectedMacs = [];
  await addDisconnectedWatch(WATCH);
  if (random.nextInt(2)) await addDisconnectedWatch(OTHER_WATCH);
  const responseDelay = random.pick(['0', '5000', '14000']);
  isPhoneSlow = responseDelay !== '0';
  setResponseDelay(responseDelay);
  actionLog.push(`answers after ${responseDelay} ms`);
  signIn();
  for (let step = 0; step < STEP_COUNT; step++) {
    // While a loading dialog is shown, the user can't do anything else.
    const canUserAct = isSignedIn && !deviceTab?.state.isRemovingWatch;
    // If the user can act, nextInt(2) chooses between a tap and an outside event. Otherwise only
    // outside events are possible.
    const actions = canUserAct && !random.nextInt(2) ? userActions : outsideEvents;
    const name = random.pick(Object.keys(actions));
    const watch = random.pick([WATCH, OTHER_WATCH]);
    // With 0 ms, the next action starts while this one is still under way. 9000 ms is longer than
    // the retry delay of 8000 ms, and 30,000 ms leaves room for two responses of 14,000 ms each.
    const pauseMs = random.pick([0, 50, 500, 3000, isPhoneSlow ? 30_000 : 9000]);
    actionLog.push(`${name} (${watch.color}), ${pauseMs} ms`);
    // Awaiting the action here could block the test, since the fake time advances only in the next
    // line.
    void actions[name]?.(watch);
    await advanceTime(pauseMs);
    if (retryTimers.size > 1) throw new Error(`A second timer: ${actionLog.join('; ')}`);
  }
  return actionLog;
}

/** Waits until all actions have ended. Conditions such as "Bluetooth off" or "out of range" remain. */
async function waitUntilIdle(): Promise<void> {
  Object.assign(mockAccount, { isReachable: true, delayMs: 50 });
  // Responses that are already on their way keep their long delay, so they get time to arrive
  // before the delay is set to 0.
  if (isPhoneSlow) await advanceTime(60_000);
  setResponseDelay('0');
  await advanceTime(40_000);
  addScreen?._editBack();
  // Closing the add screen can lead to the home tab, which may start a new connection. That one
  // needs time to end as well.
  await advanceTime(40_000);
  // The app tries again and again to connect a watch that is out of range, but each attempt ends.
  for (let second = 0; second < 10 && presence.connectState === ConnectState.connecting; second++)
    await advanceTime(1000);
}

/** Checks that each watch of the account is listed and can be connected without being added again. */
async function checkAccountWatches(): Promise<void> {
  Router.pushOpenBluetoothSetting();
  for (const watch of [WATCH, OTHER_WATCH]) pressOnWatch(watch, 'In range', 'on');
  await advanceTime(20_000);
  // By now, the app has also tried to add a watch that was selected while the cloud was unreachable.
  addScreen?._editBack();
  await advanceTime(20_000);
  presence._getSortDeviceList(0, () => {});
  await advanceTime(1000);
  const shownMacs = presence.accountDeviceLists.map(({ mac }) => mac);
  expect(shownMacs.sort()).toEqual([...mockAccount.owners.keys()].sort());
  for (const watch of [WATCH, OTHER_WATCH]) {
    if (!mockAccount.owners.has(watch.mac)) continue;
    if (!(await getConnectedMacs()).includes(watch.mac)) {
      presence._onReconnectWithMac(watch.mac, watch.color, watch.pid);
    }
    await advanceTime(10_000);
    const state = { links: await getConnectedMacs(), state: presence.connectState, addScreen };
    // When the second watch has its turn, the first may still be connected. Expecting exactly one
    // address therefore also checks that the old link has ended, and the undefined addScreen that
    // the watch didn't have to be added again.
    expect(state).toEqual({ links: [watch.mac], state: ConnectState.connected, addScreen: undefined });
  }
}

beforeAll(async () => {
  await StorageUtils.getInstance()._sava3(USER_INFO, LOGIN_INFO, null);
  await saveCatalogue(
    JSON.stringify({ productions: [WATCH, OTHER_WATCH].map(({ pid }) => ({ pid: Number(pid), type: 'W' })) }),
  );
});

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(ConnectDevicePresence, 'getInstance').mockReturnValue(presence);
  jest.spyOn(presence, 'removeAccountWatch').mockImplementation(function (this: ConnectDevicePresence, mac) {
    shownOutcomes.set(mac.toLowerCase(), 'removed');
    // The spy hides the method on the instance, so the real one is called through the prototype.
    // Calling it on the instance would lead back to this function.
    ConnectDevicePresence.prototype.removeAccountWatch.call(this, mac);
  });
  jest.spyOn(devicesManager, 'bindDevicePresence').mockImplementation(async (...args) => {
    const resultPromise = bindDevicePresence(...args);
    // The phone finishes the binding in any case, and only then is the flag read. With a lost
    // response, the watch may thus be bound while the app waits for a promise that never settles.
    // An error is swallowed only for this wait: the returned promise still rejects.
    await resultPromise.catch(() => {});
    if (!isBindingResponseLost) return resultPromise;
    return new Promise(() => {});
  });
});

async function resetAll(): Promise<void> {
  isBindingResponseLost = false;
  mockAccount = new FakeWatchCloud();
  mockAccount.mockRequests();
  globalThis.fetch = mockAccount.fetch as never;
  await resetWatches();
}

it('never has two connections, a second retry timer, a lost watch, or an endless connection attempt', async () => {
  for (let seed = 1; seed <= SEQUENCE_COUNT; seed++) {
    await resetAll();
    const actionLog = await runRandomSteps(seed);
    await waitUntilIdle();

    const connectedMacs = await getConnectedMacs();
    const state = ConnectState[presence.connectState];
    // No attempt may still be running, and the state "connected" needs exactly one link. In other
    // states, one link or none is accepted.
    const isConsistent =
      connectedMacs.length < 2 &&
      state !== 'connecting' &&
      (state !== 'connected' || connectedMacs.length === 1);
    if (!isConsistent) throw new Error(JSON.stringify({ seed, actionLog, state, connectedMacs }, null, 2));
    // A watch shown as added must have an owner in the cloud, and one shown as removed must not.
    // Watches without an outcome since their last selection aren't in the map and aren't compared.
    const areOutcomesCorrect = [...shownOutcomes].every(
      ([mac, outcome]) => mockAccount.owners.has(mac) === (outcome === 'added'),
    );
    if (!areOutcomesCorrect || unexpectedMacs.length > 0)
      throw new Error(
        JSON.stringify(
          {
            seed,
            actionLog,
            shownOutcomes: [...shownOutcomes],
            owners: [...mockAccount.owners],
            unexpectedMacs,
          },
          null,
          2,
        ),
      );

    if (isSignedIn) {
      await checkAccountWatches().catch((error) => {
        throw new Error(`${JSON.stringify({ seed, actionLog }, null, 2)}\n${error.message}`);
      });
    }
    signOut();
    // 20 seconds are more than two retry delays, so a retry that survived signing out would have
    // had time to connect a watch or set its next timer.
    await advanceTime(20_000);
    expect({ seed, links: await getConnectedMacs(), retries: retryTimers.size }).toEqual({
      seed,
      links: [],
      retries: 0,
    });
  }
}, 240_000);

it('connects the watch that was selected last, even if each response of the phone takes a second', async () => {
  for (let seed = 1; seed <= SWITCH_SEQUENCE_COUNT; seed++) {
    const random = createRandomGenerator(seed);
    await resetAll();
    for (const watch of [WATCH, OTHER_WATCH]) await addDisconnectedWatch(watch);
    signIn();
    await advanceTime(random.pick([500, 3000]));
    setResponseDelay('1000');
    // This is the expected watch if no step selects another one, for example because each switch
    // finds its watch already connected.
    lastPickedMac = presence.currentMac;
    const actionLog: string[] = [];
    for (let step = 0; step < SWITCH_COUNT; step++) {
      const [name, act] = random.pick([
        ['picks a found watch', userActions['picks a found watch']],
        ['changes watches', switchWatch],
      ] as const);
      const watch = random.pick([WATCH, OTHER_WATCH]);
      // The pauses lie on both sides of the response delay of 1000 ms, so a new selection comes
      // sometimes before and sometimes after the response to the previous one.
      const pauseMs = random.pick([0, 200, 700, 1500]);
      actionLog.push(`${name} (${watch.color}), ${pauseMs} ms`);
      void act?.(watch);
      await advanceTime(pauseMs);
    }
    await advanceTime(30_000);
    setResponseDelay('0');
    expect({ seed, actionLog, links: await getConnectedMacs() }).toEqual({
      seed,
      actionLog,
      links: [lastPickedMac],
    });
    signOut();
    await advanceTime(1000);
  }
}, 120_000);
