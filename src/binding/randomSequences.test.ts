import { storeCatalogue } from '../cloud/productCatalogue';
import { AddDeviceType, ConnectDevicePresence, ConnectState } from '../device/ConnectDevicePresence';
import type { WatchIdentity } from '../device/presence/connectTypes';
import {
  clearTable,
  FakeAccount,
  LOGIN,
  linkedNow,
  OTHER_WATCH,
  ownWatch,
  press,
  pressOnWatch,
  startSession,
  switchBluetooth,
  WATCH,
} from '../device/testing';
import { type Clock, systemClock } from '../platform/clock';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import { Router } from '../platform/native/Router';
import { randomFrom } from '../platform/testing';
import { DeviceAddScreen } from './DeviceAddScreen';

let mockAccount: FakeAccount;
jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: function VmWatchFetchAccess() {
    return mockAccount.access;
  },
}));

const SEQUENCES = 200;
const STEPS = 15;
const SWITCHING_SEQUENCES = 60;
const SWITCHES = 6;
const RETRY = 8000;

const native = Iot.devicesManager;
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

const retryTimers = new Set<unknown>();

const countingClock: Clock = {
  ...systemClock,
  setTimeout: (action, ms) => {
    const timer = systemClock.setTimeout(() => {
      retryTimers.delete(timer);
      action();
    }, ms);
    if (ms === RETRY) retryTimers.add(timer);
    return timer;
  },
  clearTimeout: (timer) => {
    retryTimers.delete(timer);
    systemClock.clearTimeout(timer);
  },
};

const presence = new ConnectDevicePresence(countingClock);
jest.spyOn(ConnectDevicePresence, 'getInstance').mockReturnValue(presence);

/** The home tab opens the add screen when the presence asks for it. */
let addScreen: DeviceAddScreen | undefined;
appEvents.addListener('ConnectPresenceEvent', ({ category, event }) => {
  if (category !== 'pushAddScreen' || addScreen) return;
  const navigation = {
    setParams: () => {},
    pop: () => {
      const model = addScreen;
      addScreen = undefined;
      model?.close();
      void comeToHomeTab();
    },
  };
  const params = { ...event, loginInfo: LOGIN, connectCallback: () => {} };
  addScreen = new DeviceAddScreen(navigation as never, params as never);
  addScreen.open();
});

/** It looks for the account's watch, and connects one where it has not known any. */
async function comeToHomeTab(): Promise<void> {
  const links = await linkedNow();
  if (isSignedIn && links.length === 0) presence._startConnect(presence.accountDeviceLists.length === 0);
}

async function letGo(): Promise<void> {
  if (!(await native.isDeviceConnecting())) return;
  presence.isActiveDisConnnect = true;
  void native.disConnectAllDevice();
}

let isSignedIn = false;

function signIn(): void {
  if (!isSignedIn) startSession(presence);
  isSignedIn = true;
}

function signOut(): void {
  isSignedIn = false;
  addScreen?.close();
  addScreen = undefined;
  presence._connectPresenceRelease();
  void native.disConnectAllDevice();
  void native.onDestory();
}

/** The watch that was named last to the presence. Taps take their time to get there. */
let lastPicked = '';

type Happening = (watch: WatchIdentity) => unknown;

const around: Record<string, Happening> = {
  'goes away': (watch) => pressOnWatch(watch, 'In reach', 'off'),
  'comes back': (watch) => pressOnWatch(watch, 'In reach', 'on'),
  'Bluetooth off': () => switchBluetooth('off'),
  'Bluetooth on': () => switchBluetooth('on'),
  'slow phone': () => press('Phone settings', 'Answers after (ms)', '1000'),
  'other forms': () => press('Phone settings', 'Answers', 'in other forms'),
  'usual forms': () => press('Phone settings', 'Answers', 'as usual'),
  'fast phone': () => press('Phone settings', 'Answers after (ms)', '0'),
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
};

const taps: Record<string, Happening> = {
  'picks a found watch': ({ mac, pid, color }) => {
    presence._onScanEventEmitterRelease();
    lastPicked = mac;
    presence._onDeviceBounded(mac, pid, color);
  },
  'shows a code': ({ mac, pid, color }) =>
    presence._onQrcodeAddDevice(`?m=${mac.toUpperCase()}&p=${Number(pid).toString(16)}&t=w&c=${color}`),
  'looks around': () => presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, () => {}),
  'changes watches': async ({ mac, pid, color }) => {
    const isOwn = presence.accountDeviceLists.some((own) => own.mac === mac);
    if (!isOwn || (await native.isDeviceConnect(mac))) return;
    presence._onCloseConnectInterval();
    presence._onCloseConnectIntervalStart();
    void letGo();
    await new Promise((resolve) => setTimeout(resolve, 100));
    lastPicked = mac;
    presence._onReconnectWithMac(mac, color, pid);
  },
  'comes to the home tab': comeToHomeTab,
  'comes to the device tab': () => presence._getSortDeviceList(0.5, () => {}),
  'leaves the add screen': () => addScreen?._editBack(),
};

async function live(seed: number): Promise<string[]> {
  const random = randomFrom(seed);
  const story: string[] = [];
  await ownWatch(WATCH);
  if (random.below(2)) await ownWatch(OTHER_WATCH);
  signIn();
  for (let step = 0; step < STEPS; step++) {
    const choices = isSignedIn && !random.below(2) ? taps : around;
    const name = random.pick(Object.keys(choices));
    const watch = random.pick([WATCH, OTHER_WATCH]);
    const pause = random.pick([0, 50, 500, 3000, 9000]);
    story.push(`${name} (${watch.color}), ${pause} ms`);
    void choices[name]?.(watch);
    await wait(pause);
    if (retryTimers.size > 1) throw new Error(`A second timer: ${story.join('; ')}`);
  }
  return story;
}

/** Nothing happens any more, but nothing gets better by itself, either. */
async function calmDown(): Promise<void> {
  Object.assign(mockAccount, { isReachable: true, delay: 50 });
  press('Phone settings', 'Answers after (ms)', '0');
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
    if (!(await linkedNow()).includes(watch.mac)) {
      presence._onReconnectWithMac(watch.mac, watch.color, watch.pid);
    }
    await wait(10_000);
    const state = { links: await linkedNow(), state: presence.connectState, addScreen };
    expect(state).toEqual({ links: [watch.mac], state: ConnectState.connected, addScreen: undefined });
  }
}

beforeAll(async () => {
  jest.useFakeTimers();
  await storeCatalogue(
    JSON.stringify({ productions: [WATCH, OTHER_WATCH].map(({ pid }) => ({ pid: Number(pid), type: 'W' })) }),
  );
});

async function startAnew(): Promise<void> {
  mockAccount = new FakeAccount();
  globalThis.fetch = mockAccount.fetch as never;
  await clearTable();
}

it('never ends with two links, a second timer, a half-bound watch or a connection on its way for ever', async () => {
  for (let seed = 1; seed <= SEQUENCES; seed++) {
    await startAnew();
    const story = await live(seed);
    await calmDown();

    const links = await linkedNow();
    const state = ConnectState[presence.connectState];
    const isSound =
      links.length < 2 && state !== 'connecting' && (state !== 'connected' || links.length === 1);
    if (!isSound) throw new Error(JSON.stringify({ seed, story, state, links }, null, 2));

    if (isSignedIn) {
      await connectEachOwn().catch((error) => {
        throw new Error(`${JSON.stringify({ seed, story }, null, 2)}\n${error.message}`);
      });
    }
    signOut();
    await wait(20_000);
    expect({ seed, links: await linkedNow(), retries: retryTimers.size }).toEqual({
      seed,
      links: [],
      retries: 0,
    });
  }
}, 120_000);

it('connects the watch that was picked last, also on a phone that takes a second for every answer', async () => {
  for (let seed = 1; seed <= SWITCHING_SEQUENCES; seed++) {
    const random = randomFrom(seed);
    await startAnew();
    for (const watch of [WATCH, OTHER_WATCH]) await ownWatch(watch);
    signIn();
    await wait(random.pick([500, 3000]));
    press('Phone settings', 'Answers after (ms)', '1000');
    lastPicked = presence.currentMac;
    const story: string[] = [];
    for (let step = 0; step < SWITCHES; step++) {
      const name = random.pick(['picks a found watch', 'changes watches']);
      const watch = random.pick([WATCH, OTHER_WATCH]);
      const pause = random.pick([0, 200, 700, 1500]);
      story.push(`${name} (${watch.color}), ${pause} ms`);
      void taps[name]?.(watch);
      await wait(pause);
    }
    await wait(30_000);
    press('Phone settings', 'Answers after (ms)', '0');
    expect({ seed, story, links: await linkedNow() }).toEqual({ seed, story, links: [lastPicked] });
    signOut();
    await wait(1000);
  }
}, 120_000);
