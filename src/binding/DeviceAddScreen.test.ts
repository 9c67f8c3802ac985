/*
 * Runs the screen that adds a watch against a fake cloud and a fake watch, with fake timers. A
 * typical test opens the screen, advances the time until the watch asks for confirmation, then
 * confirms or interrupts, and finally compares what the screen reported with what the phone, the
 * account and the presence object hold. The presence object is a singleton and the mocks are
 * shared, so the setup and teardown around each test have to reset them. Attempts that fail matter
 * as much as those that succeed: they must leave nothing behind that hinders the next one.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import { advanceTime, findElement, getScreenText, renderScreen } from '../app/navigation/screenTesting';
import { toastShort } from '../app/widgets/toast';
import { CloudFailure } from '../cloud/http';
import { saveCatalogue } from '../cloud/productCatalogue';
import { mockRequest } from '../cloud/testing';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from '../device/ConnectDevicePresence';
import {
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
import { getCommonSportCodes } from './commonSports';
import { DeviceAddScreenView } from './DeviceAddScreenView';

jest.mock('../cloud/VmWatchFetchAccess');
jest.mock('../platform/clock');
// Replaces toasts by mocks, so that tests can compare the messages as calls and no toast timers
// run.
jest.mock('../app/widgets/toast', () => ({ toastHidden: jest.fn(), toastShort: jest.fn() }));

let mockAccount: FakeWatchCloud;
const presence = ConnectDevicePresence.getInstance();
const noNetwork = new CloudFailure({ message: 'no network' });
/**
 * Receives the MAC address, the `isBound` parameter of the screen, the product ID, whether the
 * watch was added, and an error code or undefined.
 */
const connectCallback = jest.fn();
const pop = jest.fn();
/** The navigator removes the screen only after this time. */
const CLOSING_ANIMATION_MS = 500;

/** Called when the app requests the screen that adds a watch. */
const onAddScreenRequest = jest.fn();
// Registered once for all tests and never removed, so the mock has to be cleared before each test.
// It only records the request: tests open the screen themselves.
appEvents.addListener(
  'ConnectPresenceEvent',
  ({ category }) => category === 'pushAddScreen' && onAddScreenRequest(),
);

beforeEach(async () => {
  jest.useFakeTimers();
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
  mockAccount = new FakeWatchCloud();
  mockAccount.mockRequests();
  globalThis.fetch = mockAccount.fetch as never;
  // The catalogue contains only the model of `WATCH`. The test of a model that the catalogue lacks
  // relies on `OTHER_WATCH` not being in it.
  await saveCatalogue(JSON.stringify({ productions: [{ pid: Number(WATCH.pid), type: 'WATCH_BAND' }] }));
  await resetWatches();
  startSession(presence);
  await advanceTime(100);
  // Cleared only after the session has started, so that calls made during the setup don't count in
  // the tests.
  jest.mocked(toastShort).mockClear();
  connectCallback.mockClear();
  pop.mockClear();
  onAddScreenRequest.mockClear();
});

afterEach(() => {
  cleanup();
  // The next test gets the same instance, so its session has to be released here.
  presence._connectPresenceRelease();
  setAppState('active');
});

function openScreen(watch = WATCH, isBound = false): void {
  const params = { ...watch, isBound, loginInfo: LOGIN_INFO, connectCallback };
  const navigation = renderScreen(DeviceAddScreenView, params);
  // Like the navigator, this keeps the screen mounted for a while after `pop`. Whatever the screen
  // still does during the closing animation is therefore part of the test.
  navigation.pop.mockImplementation(() => {
    pop();
    setTimeout(cleanup, CLOSING_ANIMATION_MS);
  });
}

async function press(button: 'BACK' | 'Try it out'): Promise<void> {
  fireEvent.click(findElement(button));
  // As long as the delay after which `pop` unmounts the screen, so that a following `openScreen`
  // doesn't meet the old one.
  await advanceTime(CLOSING_ANIMATION_MS);
}

const TIPS =
  'Note | 1. Keep your phone close to your watch during this process. | 2. Do not exit the current page. | ' +
  "3. Do not disconnect the phone's Bluetooth.";

/**
 * Goes through a whole successful attempt, from opening the screen to closing it. It checks the
 * texts at 65% and 100% on the way, so tests that use it for a second attempt also prove that this
 * one starts afresh.
 */
async function addWatch(): Promise<void> {
  openScreen();
  await advanceTime(3500);
  expect(getScreenText()).toBe(
    `Add device | 65% | Please confirm the pairing on the watch to continue | ${TIPS}`,
  );
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(2000);
  expect(getScreenText()).toBe(`Add device | 100% | Adding complete | ${TIPS} | Try it out`);
  await press('Try it out');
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

it('reconnects a new watch, even if the user has not closed the screen yet', async () => {
  openScreen();
  await advanceTime(3500);
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(2000);
  // The screen is still open here, because "Try it out" was not pressed. Losing the watch now must
  // not be treated as a failed attempt.
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime(1000);
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(10_000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

describe('when a new watch is added and the user has common sports of their own', () => {
  const YOGA = 15;

  // The second column is the watch's response. If it's undefined, the cloud's request fails
  // instead, and nothing can be sent. The last row never settles, which shows that adding the
  // watch doesn't wait for the response.
  it.each([
    ['the cloud did not return them', undefined, []],
    ['the watch rejected them', () => Promise.reject(new Error()), [[WATCH.mac, [YOGA]]]],
    ['the watch did not respond', () => new Promise(() => {}), [[WATCH.mac, [YOGA]]]],
  ])(
    'sends the common sports to the watch, and adds it even if %s',
    async (_, respondOnWatch, sentWhenAdded) => {
      const sports = [{ sportType: 'yoga', sectionIndex: 1, listIndex: 9, selectStyle: 2 }];
      const requestSports = mockRequest('_onGetSportsListSequence', () => sports);
      const sendSports = jest.spyOn(Iot.devicesManager, 'setCommonSportsType');
      if (respondOnWatch) sendSports.mockImplementationOnce(respondOnWatch);
      else requestSports.mockRejectedValueOnce(noNetwork);
      await addWatch();
      expect(sendSports.mock.calls).toEqual(sentWhenAdded);
      expect(presence.accountDeviceLists).toMatchObject([WATCH]);
    },
  );
});

it('shows and connects a watch that was removed and added again', async () => {
  await addWatch();
  // The watch has to disappear from the app's list, from the phone and from the cloud. If one of
  // them still knew it, this wouldn't be a new start.
  presence.removeAccountWatch(WATCH.mac);
  await Iot.devicesManager.unBindDevice(WATCH.mac);
  mockAccount.owners.clear();
  await advanceTime(3000);
  presence._onDeviceBounded(WATCH.mac, WATCH.pid, WATCH.color);
  await advanceTime(1000);
  expect(onAddScreenRequest).toHaveBeenCalledTimes(1);
  await addWatch();
  await advanceTime(3000);
  expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it('reconnects the previous watch if adding a reset one fails', async () => {
  await addDisconnectedWatch(OTHER_WATCH);
  presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
  await advanceTime(3000);
  const failure = { code: '0', message: 'no network' };
  // Fails only once and with a plain object instead of an `Error`. The previous watch was
  // connected before, so it must be back after 5 seconds without any action by the user.
  jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockRejectedValueOnce(failure);
  openScreen(WATCH, true);
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
});

/**
 * Each entry has a name and an action. Another test below looks up some of the actions by name, so
 * a renamed entry has to be renamed there, too.
 */
const interruptions: [string, () => unknown][] = [
  ['the user declines on the watch', () => pressOnWatch(WATCH, 'Reject pairing')],
  ['Bluetooth is turned off', () => switchBluetooth('off')],
  ['the watch goes out of range', () => pressOnWatch(WATCH, 'In range', 'off')],
  ['the user closes the screen', () => press('BACK')],
  [
    'the cloud stops responding',
    () => {
      // Has to precede the confirmation, so that the requests which follow it get no response.
      mockAccount.isReachable = false;
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  [
    'the watch belongs to another account',
    () => {
      // The map assigns the owner's user ID to each MAC address. Any ID other than that of
      // `LOGIN_INFO` is another account.
      mockAccount.owners.set(WATCH.mac, 8);
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
  ['the session ends', cleanup],
];

it.each(interruptions)('lets the user add the watch on a second attempt if %s', async (_, interrupt) => {
  openScreen();
  await advanceTime(3500);
  await interrupt();
  await advanceTime(3000);
  // Exactly one report and one `pop` are expected for every interruption, even if the user closed
  // the screen or the session unmounted it. A failure that arrives during closing must not be
  // reported again.
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, false, WATCH.pid, false, undefined]]);
  expect(pop).toHaveBeenCalledTimes(1);
  expect(await getConnectedMacs()).toEqual([]);
  expect(presence.connectState).toBe(ConnectState.disConnect);
  // Holds both if the watch has no owner and if it belongs to another account.
  expect(mockAccount.owners.get(WATCH.mac)).not.toBe(LOGIN_INFO.userVO.userId);
  // Waits longer to catch a late request for the add screen, which would disturb a user who has
  // just given up.
  await advanceTime(10_000);
  expect(onAddScreenRequest).not.toHaveBeenCalled();

  // Reverts whichever interruption this row has caused, so that the same steps serve the whole
  // table.
  mockAccount.isReachable = true;
  mockAccount.owners.clear();
  switchBluetooth('on');
  pressOnWatch(WATCH, 'In range', 'on');
  connectCallback.mockClear();
  await addWatch();
  expect(connectCallback).toHaveBeenCalledWith(WATCH.mac, false, WATCH.pid, true, undefined);
});

it('does not add the watch if the user closes the screen at once', async () => {
  openScreen();
  // Much earlier than the 3500 ms after which the other tests confirm on the watch. The
  // confirmation below comes after the screen has closed and must have no effect.
  await advanceTime(300);
  await press('BACK');
  await advanceTime(3500);
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(2000);
  expect(mockAccount.owners.size).toBe(0);
});

it('opens the add screen again if the cloud has added the watch, but its response was lost', async () => {
  openScreen();
  await advanceTime(3500);
  // Passes the request on before it throws. The fake cloud therefore stores the watch, while the
  // app sees only a failure.
  globalThis.fetch = (async (...request: Parameters<FakeWatchCloud['fetch']>) => {
    await mockAccount.fetch(...request);
    throw new Error('no answer');
  }) as never;
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(3000);
  expect(connectCallback).toHaveBeenCalledWith(WATCH.mac, false, WATCH.pid, false, undefined);
  globalThis.fetch = mockAccount.fetch as never;
  // The home tab is shown again.
  presence._startConnect(true);
  await advanceTime(5000);
  // The account owns the watch, but the app has reported a failure. The app resolves this by
  // requesting the add screen once, and the second attempt then succeeds.
  expect(onAddScreenRequest).toHaveBeenCalledTimes(1);
  await addWatch();
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
});

it.each<[string, () => unknown]>([
  [
    'the user closes the screen at that moment',
    async () => {
      pressOnWatch(WATCH, 'Confirm pairing');
      await advanceTime(100);
      await press('BACK');
    },
  ],
  [
    'the phone keeps connecting after the user has closed the screen',
    async () => {
      // The phone refuses to cancel, so the confirmation still leads to a watch in the account
      // after the screen has gone.
      jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockRejectedValueOnce(new Error('too late'));
      await press('BACK');
      pressOnWatch(WATCH, 'Confirm pairing');
    },
  ],
])('shows and connects a watch that the cloud has added, although %s', async (_, interrupt) => {
  openScreen();
  await advanceTime(3500);
  await interrupt();
  await advanceTime(3000);
  // The screen reports a failure because the user left it. That the watch was added after all only
  // shows at the next start, which connects it without requesting the add screen.
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, false, WATCH.pid, false, undefined]]);
  // The home tab is shown again, but has no watch yet.
  presence._startConnect(true);
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(presence.accountDeviceLists).toMatchObject([WATCH]);
  expect(onAddScreenRequest).not.toHaveBeenCalled();
});

it.each([
  ['the user declines on the watch', 'The binding was declined on the watch'],
  ['the watch belongs to another account', 'The device is already paired to another user'],
  ['the watch goes out of range', 'Device connection failed. Please try again.'],
])('tells the user why no watch was added if %s', async (interruption, message) => {
  openScreen();
  await advanceTime(3500);
  // Finds the action by its exact name. With an unknown name nothing would be interrupted, and the
  // expected message would be missing.
  await interruptions.find(([name]) => name === interruption)?.[1]();
  await advanceTime(3000);
  // Compares all calls, so a second, more general message after the specific one would fail.
  expect(jest.mocked(toastShort).mock.calls).toEqual([[message]]);
});

/** Starts to add the watch. The phone responds only when the test calls `reportFailure`. */
async function openScreenWithoutResponse() {
  // The promise below runs its executor at once and replaces this empty function by its `reject`.
  // Only the first call of `bindDevicePresence` hangs: a second attempt gets the normal response.
  let reportFailure = (_failure: object) => {};
  jest
    .spyOn(Iot.devicesManager, 'bindDevicePresence')
    .mockReturnValueOnce(new Promise((_, reject) => (reportFailure = reject)));
  openScreen();
  await advanceTime(60_000);
  return reportFailure;
}

it('keeps a watch that was added on the second attempt if the phone reports only then that the first was cancelled', async () => {
  const reportFailure = await openScreenWithoutResponse();
  await press('BACK');
  await addWatch();
  // The first attempt's promise is still pending all this time. Its late rejection must affect
  // neither the watch of the second attempt nor the user, who should see no message.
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
  openScreen(WATCH, true);
  // The phone responds after 600 seconds, which leaves 10 seconds for the remaining steps. A time
  // limit on the attempt would make this fail.
  await advanceTime(610_000);
  expect(getScreenText()).toContain('| Adding complete |');
  expect(pop).not.toHaveBeenCalled();
});

it('adds the watch even if the phone needs two minutes for each step, and stays open until the user closes it', async () => {
  jest.spyOn(Iot.devicesManager, 'bindDevicePresence').mockImplementationOnce(async () => {
    // Four steps of 120 seconds take 8 minutes. The test advances 12, so the finished screen also
    // has to stay open for the rest of the time.
    for (const progress of [10, 40, 65, 90]) {
      appEvents.emit('BindDeviceProgressEvent', { progress });
      await new Promise((resolve) => setTimeout(resolve, 120_000));
    }
  });
  openScreen();
  await advanceTime(12 * 60_000);
  expect(getScreenText()).toContain('| 100% | Adding complete |');
  expect(pop).not.toHaveBeenCalled();
});

it('reconnects the previous watch if the phone has connected a new one that the user no longer wants', async () => {
  await addDisconnectedWatch(OTHER_WATCH);
  presence._onReconnectWithMac(OTHER_WATCH.mac, OTHER_WATCH.color, OTHER_WATCH.pid);
  await advanceTime(3000);
  openScreen();
  await advanceTime(3500);
  // Set before BACK is pressed, because closing the screen is what makes the app cancel. With
  // another watch connected before, that one must win, although the new one was confirmed.
  jest.spyOn(Iot.devicesManager, 'cancelAddTask').mockRejectedValueOnce(new Error('too late'));
  pressOnWatch(WATCH, 'Confirm pairing');
  await advanceTime(200);
  await press('BACK');
  await advanceTime(5000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  expect(presence.currentWatch).toEqual(OTHER_WATCH);
});

it.each([
  ["connects the account's other watch", OTHER_WATCH, [OTHER_WATCH.mac]],
  ['does not connect the same watch again', WATCH, []],
])('%s after the user has cancelled adding a watch', async (_, accountWatch, expectedMacs) => {
  // The setup has already started a session without watches. Starting it again after adding the
  // watch lets the session begin with this watch in the account.
  presence._connectPresenceRelease();
  await addDisconnectedWatch(accountWatch);
  startSession(presence);
  // True only in the second row, where the account already has the watch that is being added.
  openScreen(WATCH, accountWatch === WATCH);
  await advanceTime(1000);
  await press('BACK');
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
  // The order counts: the watch that was added last comes first.
  expect(presence.accountDeviceLists).toMatchObject([WATCH, OTHER_WATCH]);
});

it('reports that the user has to remove an old pairing from the phone first', async () => {
  await addDisconnectedWatch(WATCH);
  pressOnWatch(WATCH, 'Remove pairing');
  openScreen(WATCH, true);
  await advanceTime(3000);
  // The only case here with an error code as the last argument. It distinguishes an old pairing on
  // the phone from an ordinary failure, for which the argument is undefined.
  expect(connectCallback.mock.calls).toEqual([[WATCH.mac, true, WATCH.pid, false, PEER_REMOVED]]);
});

it('keeps the current connection if the product catalogue lacks the new watch model', async () => {
  await addDisconnectedWatch(WATCH);
  presence._onReconnectWithMac(WATCH.mac, WATCH.color, WATCH.pid);
  await advanceTime(2000);
  openScreen(OTHER_WATCH);
  // The message appears at once, but the failure is reported only between 1900 and 2100 ms after
  // opening. The existing connection must survive both.
  await advanceTime(1900);
  expect(connectCallback).not.toHaveBeenCalled();
  expect(toastShort).toHaveBeenCalledWith('Product information not found');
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
  // The unknown type "nothing" is dropped for both models, and the order of the list is kept. The
  // codes are 2 for running, 143 for the racing car and 15 for yoga, and the first model doesn't
  // get 143.
  expect(getCommonSportCodes(sports, WATCH.pid)).toEqual([2, 15]);
  expect(getCommonSportCodes(sports, OTHER_WATCH.pid)).toEqual([2, 143, 15]);
});
