/*
 * Plays random stories on the app's connection code, in which taps, network failures, slow answers
 * and vanishing watches overlap, and then examines what is left of them. Time moves only through
 * the wait helper, so a story decides how much of one action is done when the next begins. The
 * told map follows what the user has learned of each watch and is compared with the owners in the
 * fake account. Stories share one presence, so each goes from startAnew to signOut in a fixed
 * order. A second test looks only at quick changes between two watches.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { storeCatalogue } from '../cloud/productCatalogue';
import { AddDeviceType, ConnectDevicePresence, ConnectState } from '../device/ConnectDevicePresence';
import type { WatchIdentity } from '../device/presence/connectTypes';
import {
  addDisconnectedWatch,
  FakeAccount,
  getConnectedMacs,
  LOGIN,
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
import { createRandom } from '../platform/testing';
import { DeviceScreen } from '../settings/device/tab/DeviceScreen';
import { DeviceAddScreen } from './DeviceAddScreen';

let mockAccount: FakeAccount;
// Jest lifts this call above the imports and lets the factory use an outer variable only if its
// name begins with "mock". The variable is read at each property access, so requests reach the
// account of the current story.
jest.mock('../cloud/VmWatchFetchAccess', () => ({
  // A plain function can be called with new, unlike an arrow function, and the object it returns
  // takes the place of the new instance.
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    // A request that the fake account doesn't know gets a function that returns undefined, so
    // calling it doesn't throw.
    const ask = (name: string) => mockAccount.access[name as keyof FakeAccount['access']] ?? (() => {});
    return new Proxy({}, { get: (_, name: string) => ask(name) });
  },
}));

const SEQUENCES = 200;
const STEPS = 15;
const SWITCHING_SEQUENCES = 60;
const SWITCHES = 6;
/**
 * Retry timers are told from all others by this number alone. It must be the delay that the
 * presence passes to its clock for a retry, or nothing is counted.
 */
const RETRY = 8000;

const native = Iot.devicesManager;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

const retryTimers = new Set<unknown>();

const countingClock: Clock = {
  ...systemClock,
  setTimeout: (action, ms) => {
    // The callback can use the timer constant although it's still being assigned, because it runs
    // only later, when the time has come. It takes itself out before the action, which may set the
    // next retry.
    const timer = systemClock.setTimeout(() => {
      retryTimers.delete(timer);
      action();
    }, ms);
    if (ms === RETRY) retryTimers.add(timer);
    return timer;
  },
  clearTimeout: (timer) => {
    // Without this, a cancelled retry would stay in the set and look like a second timer as soon
    // as another one is set.
    retryTimers.delete(timer);
    systemClock.clearTimeout(timer);
  },
};

const presence = new ConnectDevicePresence(countingClock);
// This takes effect before a screen is created, so whatever the screens get from getInstance is
// the presence with the counting clock.
jest.spyOn(ConnectDevicePresence, 'getInstance').mockReturnValue(presence);

/** What the user was told last of each watch. It holds until he picks the watch anew. */
const told = new Map<string, 'added' | 'removed'>();
jest.spyOn(presence, 'forgetOwn').mockImplementation(function (this: ConnectDevicePresence, mac) {
  // Every removal that goes through forgetOwn is noted, whoever started it. The real method then
  // runs through the prototype, as the instance now has the spy in its place.
  told.set(mac.toLowerCase(), 'removed');
  ConnectDevicePresence.prototype.forgetOwn.call(this, mac);
});

/** The home tab opens the add screen when the presence asks for it. */
let addScreen: DeviceAddScreen | undefined;
let openedByItself: string[] = [];
appEvents.addListener('ConnectPresenceEvent', ({ category, event }) => {
  // Requests are dropped while an add screen is open, so two can't exist at once.
  if (category !== 'pushAddScreen' || addScreen) return;
  const { mac = '' } = event;
  if (told.get(mac.toLowerCase()) === 'removed') openedByItself.push(mac);
  const navigation = {
    setParams: () => {},
    pop: () => {
      const model = addScreen;
      addScreen = undefined;
      // By now addScreen is empty, so a request that comes up during the unmounting isn't dropped
      // by the listener.
      model?.onUnmount();
      void comeToHomeTab();
    },
  };
  const connectCallback = (_mac: string, _isBound: boolean, _pid: string, isAdded: boolean) => {
    if (isAdded) told.set(mac.toLowerCase(), 'added');
  };
  const params = { ...event, loginInfo: LOGIN, connectCallback };
  addScreen = new DeviceAddScreen(navigation as never, params as never);
  addScreen.onMount();
});

/** It looks for the account's watch, and connects one where it has not known any. */
async function comeToHomeTab(): Promise<void> {
  const links = await getConnectedMacs();
  // Signing out may have happened during the question to the phone, so the flag is looked at only
  // after the answer.
  if (isSignedIn && links.length === 0) presence._startConnect(presence.accountDeviceLists.length === 0);
}

async function letGo(): Promise<void> {
  if (!(await native.isDeviceConnecting())) return;
  // The flag is set before the disconnection is ordered, so it already holds when the presence
  // hears of the lost link.
  presence.isActiveDisConnnect = true;
  void native.disConnectAllDevice();
}

let isSignedIn = false;
let tab: DeviceScreen | undefined;

function signIn(): void {
  if (isSignedIn) return;
  startSession(presence);
  isSignedIn = true;
  tab = new DeviceScreen(createTestNavigation(), () => {});
  tab.onMount();
}

/**
 * The session is marked as over before anything is torn down, which keeps a waiting comeToHomeTab
 * from connecting a watch again. The native calls aren't awaited: they end as the story's time
 * goes on.
 */
function signOut(): void {
  isSignedIn = false;
  tab?.onUnmount();
  addScreen?.onUnmount();
  addScreen = undefined;
  presence._connectPresenceRelease();
  void native.disConnectAllDevice();
  void native.onDestory();
}

/** The watch that was named last to the presence. Taps take their time to get there. */
let lastPicked = '';

function pick(mac: string): void {
  lastPicked = mac;
  told.delete(mac);
}

let isScanning = false;

const setDelay = (ms: string) => pressControl('Phone settings', 'Answers after (ms)', ms);
/** Some phones and watches take seconds for each answer, all day long. */
let isSlow = false;

type Happening = (watch: WatchIdentity) => unknown;

/**
 * These need no signed-in user, so a story that has signed out can go on and sign in again. A
 * phone that is slow all day ignores the two entries for its speed.
 */
const around: Record<string, Happening> = {
  'goes away': (watch) => pressOnWatch(watch, 'In reach', 'off'),
  'comes back': (watch) => pressOnWatch(watch, 'In reach', 'on'),
  'Bluetooth off': () => switchBluetooth('off'),
  'Bluetooth on': () => switchBluetooth('on'),
  'slow phone': () => isSlow || setDelay('1000'),
  'other forms': () => pressControl('Phone settings', 'Answers', 'in other forms'),
  'usual forms': () => pressControl('Phone settings', 'Answers', 'as usual'),
  'fast phone': () => isSlow || setDelay('0'),
  'slow cloud': () => Object.assign(mockAccount, { delay: 12_000 }),
  'fast cloud': () => Object.assign(mockAccount, { delay: 50 }),
  'no network': () => Object.assign(mockAccount, { isReachable: false }),
  network: () => Object.assign(mockAccount, { isReachable: true }),
  'pairing removed': (watch) => pressOnWatch(watch, 'Remove the pairing'),
  'forgotten by the phone': () => Router.pushOpenBluetoothSetting(),
  confirm: (watch) => pressOnWatch(watch, 'Confirm'),
  refuse: (watch) => pressOnWatch(watch, 'Refuse'),
  'sign in': signIn,
  'sign out': signOut,
  'the app starts anew': () => {
    if (!isSignedIn) return;
    // The list is fetched before signing out and put back before signing in, so the app starts
    // with the watches it knew.
    const { accountWatches } = DataCache.getInstance();
    signOut();
    DataCache.getInstance().saveAccountWatches(accountWatches);
    signIn();
  },
};

/** As the device tab does it, but for its question whether the watch is linked. */
async function changeWatches({ mac, pid, color }: WatchIdentity): Promise<void> {
  const isOwn = presence.accountDeviceLists.some((own) => own.mac === mac);
  if (!isOwn || (await native.isDeviceConnect(mac))) return;
  presence._onCloseConnectInterval();
  presence._onCloseConnectIntervalStart();
  void letGo();
  // This timer runs on the fake time too. After a pause of 0 ms, the next step begins before the
  // 100 ms are over, so the pick below can come later than a tap that was made after this one.
  await new Promise((resolve) => setTimeout(resolve, 100));
  pick(mac);
  presence._onReconnectWithMac(mac, color, pid);
}

const taps: Record<string, Happening> = {
  'picks a found watch': ({ mac, pid, color }) => {
    presence._onScanEventEmitterRelease();
    pick(mac);
    presence._onDeviceBounded(mac, pid, color);
  },
  'shows a code': async ({ mac, pid, color }) => {
    isScanning = true;
    // The pid is written in base 16, for example 4096 as 1000, and the address in capitals.
    await presence._onQrcodeAddDevice(`?m=${mac.toUpperCase()}&p=${Number(pid).toString(16)}&t=w&c=${color}`);
    told.delete(mac);
    isScanning = false;
  },
  'looks around': () => presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, () => {}),
  'reconnects a watch': ({ mac }) => {
    const watch = tab?.state.listData.find((item) => item.mac === mac);
    // The tap does nothing if the watch isn't in the tab's list or an add screen covers the tab.
    if (!tab || !watch || addScreen) return;
    tab.watches._switchDevice(watch);
    return tab.reconnecting._onClickTopWatchView();
  },
  'comes to the home tab': comeToHomeTab,
  'comes to the device tab': () => presence._getSortDeviceList(0.5, () => {}),
  'leaves the add screen': () => addScreen?._editBack(),
  'removes a watch': ({ mac }) => {
    // The tab can't be reached behind another page.
    if (!tab || addScreen || isScanning) return;
    tab.ask('unbind', mac);
    tab.unbinding.confirm();
  },
};

async function live(seed: number): Promise<string[]> {
  // All choices of the story come from this generator, so the same seed tells the same story
  // again.
  const random = createRandom(seed);
  const story: string[] = [];
  told.clear();
  openedByItself = [];
  await addDisconnectedWatch(WATCH);
  if (random.nextInt(2)) await addDisconnectedWatch(OTHER_WATCH);
  const delay = random.pick(['0', '5000', '14000']);
  // This also selects the longest pause below: 30 seconds instead of 9, so that slow answers
  // sometimes arrive before the next step.
  isSlow = delay !== '0';
  setDelay(delay);
  story.push(`answers after ${delay} ms`);
  signIn();
  for (let step = 0; step < STEPS; step++) {
    // A waiting card keeps the user from everything else.
    const canTap = isSignedIn && !tab?.state.isUnbinding;
    const choices = canTap && !random.nextInt(2) ? taps : around;
    const name = random.pick(Object.keys(choices));
    const watch = random.pick([WATCH, OTHER_WATCH]);
    const pause = random.pick([0, 50, 500, 3000, isSlow ? 30_000 : 9000]);
    story.push(`${name} (${watch.color}), ${pause} ms`);
    // The result is dropped rather than awaited, as many actions can end only while the next line
    // moves the time.
    void choices[name]?.(watch);
    await wait(pause);
    // This is checked after every step, because a second timer could be gone again by the end of
    // the story.
    if (retryTimers.size > 1) throw new Error(`A second timer: ${story.join('; ')}`);
  }
  return story;
}

/** Nothing happens any more, but nothing gets better by itself, either. */
async function calmDown(): Promise<void> {
  Object.assign(mockAccount, { isReachable: true, delay: 50 });
  // Answers that were asked for under the old delay, up to 14 seconds each, come in before the
  // phone gets fast.
  if (isSlow) await wait(60_000);
  setDelay('0');
  await wait(40_000);
  addScreen?._editBack();
  await wait(40_000);
  // A watch that is away is tried again and again, but each try ends.
  for (let second = 0; second < 10 && presence.connectState === ConnectState.connecting; second++)
    await wait(1000);
}

/** None is left half-bound: nothing stands in the way of the account's watches, or asks to be added. */
async function connectEachOwn(): Promise<void> {
  Router.pushOpenBluetoothSetting();
  for (const watch of [WATCH, OTHER_WATCH]) pressOnWatch(watch, 'In reach', 'on');
  await wait(20_000);
  // A watch that was picked while the cloud was away has had its turn now.
  addScreen?._editBack();
  await wait(20_000);
  for (const watch of [WATCH, OTHER_WATCH]) {
    if (!mockAccount.owners.has(watch.mac)) continue;
    // A watch that has connected by itself is left alone. Any other is asked for by hand and gets
    // ten seconds.
    if (!(await getConnectedMacs()).includes(watch.mac)) {
      presence._onReconnectWithMac(watch.mac, watch.color, watch.pid);
    }
    await wait(10_000);
    const state = { links: await getConnectedMacs(), state: presence.connectState, addScreen };
    // Only this watch may be linked, so coming from the first watch to the second also tests that
    // the first is let go.
    expect(state).toEqual({ links: [watch.mac], state: ConnectState.connected, addScreen: undefined });
  }
}

beforeAll(async () => {
  await StorageUtils.getInstance()._sava3(USER_INFO, LOGIN, null);
  // The fake timers start once and stay on for both tests.
  jest.useFakeTimers();
  await storeCatalogue(
    JSON.stringify({ productions: [WATCH, OTHER_WATCH].map(({ pid }) => ({ pid: Number(pid), type: 'W' })) }),
  );
});

async function startAnew(): Promise<void> {
  // A new account has none of the owners, delays or outages of the last story. The actions read
  // the variable when they run, so they change this new one.
  mockAccount = new FakeAccount();
  globalThis.fetch = mockAccount.fetch as never;
  await resetWatches();
}

it('never ends with two links, a second timer, a half-bound or a lost watch, or a connection on its way for ever', async () => {
  for (let seed = 1; seed <= SEQUENCES; seed++) {
    await startAnew();
    const story = await live(seed);
    await calmDown();

    const links = await getConnectedMacs();
    const state = ConnectState[presence.connectState];
    // One link is fine in any settled state, but "connected" without a link isn't, and neither is
    // a try that still goes on.
    const isSound =
      links.length < 2 && state !== 'connecting' && (state !== 'connected' || links.length === 1);
    if (!isSound) throw new Error(JSON.stringify({ seed, story, state, links }, null, 2));
    // "Added" must match an owner in the account and "removed" the lack of one. Picking a watch
    // deletes its entry, so a pick without a result isn't judged.
    const isKept = [...told].every(([mac, outcome]) => mockAccount.owners.has(mac) === (outcome === 'added'));
    if (!isKept || openedByItself.length > 0)
      throw new Error(
        JSON.stringify(
          { seed, story, told: [...told], owners: [...mockAccount.owners], openedByItself },
          null,
          2,
        ),
      );

    if (isSignedIn) {
      await connectEachOwn().catch((error) => {
        // The error is thrown anew with the seed and the story in front, since the failed
        // expectation names neither.
        throw new Error(`${JSON.stringify({ seed, story }, null, 2)}\n${error.message}`);
      });
    }
    signOut();
    // This outlasts two retry periods of 8 seconds, so a retry that outlived the session would
    // show up as a link or a timer.
    await wait(20_000);
    expect({ seed, links: await getConnectedMacs(), retries: retryTimers.size }).toEqual({
      seed,
      links: [],
      retries: 0,
    });
  }
}, 120_000);

it('connects the watch that was picked last, also on a phone that takes a second for every answer', async () => {
  for (let seed = 1; seed <= SWITCHING_SEQUENCES; seed++) {
    const random = createRandom(seed);
    await startAnew();
    for (const watch of [WATCH, OTHER_WATCH]) await addDisconnectedWatch(watch);
    signIn();
    await wait(random.pick([500, 3000]));
    setDelay('1000');
    // If no step picks a watch, the one that the presence already had is expected to stay.
    lastPicked = presence.currentMac;
    const story: string[] = [];
    for (let step = 0; step < SWITCHES; step++) {
      const [name, tap] = random.pick([
        ['picks a found watch', taps['picks a found watch']],
        ['changes watches', changeWatches],
      ] as const);
      const watch = random.pick([WATCH, OTHER_WATCH]);
      // Answers take 1000 ms here, so only the longest pause lets one arrive before the next tap.
      const pause = random.pick([0, 200, 700, 1500]);
      story.push(`${name} (${watch.color}), ${pause} ms`);
      void tap?.(watch);
      await wait(pause);
    }
    await wait(30_000);
    setDelay('0');
    // The seed and the story stand on both sides only to appear in the message when the links
    // differ.
    expect({ seed, story, links: await getConnectedMacs() }).toEqual({ seed, story, links: [lastPicked] });
    signOut();
    await wait(1000);
  }
}, 120_000);
