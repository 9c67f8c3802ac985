/*
 * Runs the device tab against a fake cloud, a simulated phone and two simulated watches, on fake
 * timers. Before each test, `WATCH` is the current, connected watch, `OTHER_WATCH` is also in the
 * account, and a `DeviceScreen` without a view is mounted as `tab`. Some tests call its parts
 * directly and read `tab.state`; others call `renderTab`, which replaces it with a rendered view,
 * and read the screen text. Time passes only through `advanceTime`, so the waits form a timeline
 * together with the delays set on the cloud and the phone. The presence object, the toast mock and
 * `navigation` are shared by the tests, so setup and teardown have to bring them back to a known
 * state.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { pressBackKey } from '../../../../sim/phone/backKey';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../../app/navigation/screenTesting';
import { createTestNavigation } from '../../../app/navigation/testing';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { startUserSession } from '../../../cloud/UserSession';
import {
  ConnectDevicePresence,
  ConnectListerType,
  ConnectState,
  PEER_REMOVED,
} from '../../../device/ConnectDevicePresence';
import type { WatchIdentity } from '../../../device/presence/connectTypes';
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
} from '../../../device/testing';
import { createFaceRecord } from '../../../dials/testing';
import { Strings } from '../../../i18n/lookup';
import { DataCache } from '../../../platform/DataCache';
import { appEvents } from '../../../platform/events';
import { Iot } from '../../../platform/native/Iot';
import { Router } from '../../../platform/native/Router';
import { phone } from '../../../platform/phone';
import { StorageUtils } from '../../../platform/StorageUtils';
import { setToastHandler } from '../../../platform/showToast';
import { MSGTOGGLE, USER_INFO } from '../../../platform/storageKeys';
import { systemServices } from '../../../platform/systemServices';
import { setAppState } from '../../../platform/testing';
import type { FirmwareUpdateParams } from '../firmware/openUpdateScreen';
import { DeviceScreen } from './DeviceScreen';
import { DeviceScreenView } from './DeviceScreenView';
import { settingRows } from './settingRows';

jest.mock('../../../cloud/VmWatchFetchAccess');
jest.mock('../../../platform/clock');
// The token request never settles, so its outcome cannot influence a test.
mockRequest('_onRefreshToken', () => new Promise(() => {}));
mockRequest('_onGetCustomDial', () => ({ list: [] }));
// The request passes its ids as one comma-separated string: "201,206" gives the records for 201
// and 206, in that order.
mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .map((id) => createFaceRecord(Number(id))),
);
/**
 * Jest moves `jest.mock` calls above the other code and lets a factory refer to outer variables
 * only if their names start with `mock`. The arrow function in the factory reads `mockToast` when
 * a toast is shown, not when the module is mocked, so the constant is initialized by then.
 */
const mockToast = jest.fn();
jest.mock('../../../app/widgets/toast', () => ({ toastShort: (text: string) => mockToast(text) }));
// Toasts from the platform module go to the same mock. Tests that compare all of its calls
// therefore cover both ways of showing a toast.
setToastHandler(mockToast);

/**
 * This instance outlives a single test, which is why `afterEach` releases it.
 */
const presence = ConnectDevicePresence.getInstance();

let mockCloud: FakeWatchCloud;
let tab: DeviceScreen;
const navigation = createTestNavigation<object>();
const scrollToTop = jest.fn();

/**
 * Without a current item, both values are undefined. `toEqual({})` ignores undefined properties,
 * so it matches an empty tab.
 */
const getShownWatch = () => {
  const { mac, isConnect } = tab.state.currentItem ?? {};
  return { mac, isConnect };
};
/**
 * Calls the handler of the settings list directly, so no view is needed. An unknown type does
 * nothing except let the time pass.
 */
const tapRow = async (type: string) => {
  const row = settingRows.find((settingRow) => settingRow.type === type);
  if (row) tab.settings._onItemClickPress(row);
  await advanceTime(500);
};

/**
 * Selects a watch in the tab without connecting it; tests that need the connection call
 * `_onClickTopWatchView` afterwards. A watch that is not in the loaded list is ignored, so the
 * list must have arrived before.
 */
function switchTo({ mac }: WatchIdentity): void {
  const watch = tab.state.listData.find((item) => item.mac === mac);
  if (watch) tab.watches._switchDevice(watch);
}

beforeEach(async () => {
  // The cache must be loaded before the fake timers are installed, because from then on nothing
  // that depends on a timer proceeds until a test advances the time.
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  mockCloud = new FakeWatchCloud();
  mockCloud.mockRequests();
  globalThis.fetch = mockCloud.fetch as never;
  await resetWatches();
  // Both watches start disconnected but have different battery levels, so 50% or 100% in the
  // screen text also tells which watch is shown.
  for (const watch of [WATCH, OTHER_WATCH]) await addDisconnectedWatch(watch);
  pressOnWatch(WATCH, 'Battery (%)', '50');
  pressOnWatch(OTHER_WATCH, 'Battery (%)', '100');
  await StorageUtils.getInstance()._sava3(USER_INFO, LOGIN_INFO, null);
  const { mac: deviceId, pid } = WATCH;
  // The saved connection names `WATCH`, in line with the tests, which expect it to be the current
  // one at the start. The user id 7 returns in later expectations about requests to the cloud.
  DataCache.getInstance().saveLastConnectDeviceInfo({ deviceId, pid, totalNumber: 1, userId: 7 });
  // The user has already accepted the explanations of all permissions.
  DataCache.getInstance().savePermissionsConfirmInfo({
    locationAndNearby: true,
    callLogs: true,
    contacts: true,
    sms: true,
  });
  // The session gets ten seconds to connect before the tab is mounted, so that tests start from a
  // settled connection and not in the middle of connecting.
  startSession(presence);
  await advanceTime(10_000);
  tab = new DeviceScreen(navigation, scrollToTop);
  tab.onMount();
  // The tab must count as focused, since `ConnectionEventHandler` shows no errors otherwise.
  navigation.emit('didFocus');
  await advanceTime(1000);
  // The mocks are reset after mounting, so that toasts, navigation and scrolling during the setup
  // do not count in the tests.
  mockToast.mockReset();
  // This map is shared between tests. Entries from the taps of an earlier test must not affect the
  // first taps of the next one.
  TouchFilter.timeMap.clear();
  navigation.navigate.mockReset();
  scrollToTop.mockReset();
});

/** Opens the tab again, with its view. */
async function renderTab() {
  // Otherwise two screens would react to the same events. From here on, `tab` is an unmounted
  // screen, so tests that use the view check the screen text instead of `tab.state`. `afterEach`
  // unmounts `tab` once more, so `onUnmount` has to tolerate a second call.
  tab.onUnmount();
  const tabNavigation = renderScreen(DeviceScreenView);
  act(() => tabNavigation.emit('didFocus'));
  await advanceTime();
  return tabNavigation;
}

/**
 * Simulates a finger that moves down by 200 pixels, from 100 to 300, and then waits for the
 * refresh that this starts.
 */
async function pullDown(): Promise<void> {
  const row = findElement('About device');
  const createTouch = (pageY: number) => {
    const touches = [{ identifier: 0, force: 1, pageY }];
    return { touches, changedTouches: touches };
  };
  fireEvent.touchStart(row, createTouch(100));
  fireEvent.touchMove(row, createTouch(300));
  // When the finger is lifted, it is no longer among the current touches but is still listed as
  // changed, as in a real touch event.
  fireEvent.touchEnd(row, { ...createTouch(300), touches: [] });
  await advanceTime(2000);
}

// After the release, the remaining timers and delayed responses get 20 seconds to run out, so that
// they do not fire during the next test.
afterEach(async () => {
  tab.onUnmount();
  presence._connectPresenceRelease();
  await advanceTime(20_000);
});

it('shows the connected watch at first and after a refresh, and the other one if the user selects it', async () => {
  const { navigate } = await renderTab();
  // The loop ends with "off", so the text that is captured next does not contain the charging
  // state.
  for (const option of ['on', 'off'] as const) {
    act(() => pressOnWatch(WATCH, 'Charging', option));
    expect(getScreenText().includes('50% | Charging')).toBe(option === 'on');
  }
  const connectedText = getScreenText();
  expect(connectedText).toBe(
    'Device | QIV Watch Kesto | 50% | Switch | Dial gallery | More | Dial + Activity | Widgets | Type | ' +
      'Common sports | Health monitoring | Contacts | Notifications | Call reminder | Alarm | More | ' +
      'User guide | Update device | About device | Reset | Unbind device',
  );
  await tap('About device');
  expect(navigate).toHaveBeenLastCalledWith('aboutDeviceScreen', {
    mac: WATCH.mac,
    pid: WATCH.pid,
    version: '1.0.12.0',
  });

  // A tap beside the sheet closes it and must leave the shown watch as it was.
  await tap('Switch');
  fireEvent.click(screen.getByTestId('backdrop'));
  await advanceTime();
  expect(getScreenText()).toBe(connectedText);
  await tap('Switch');
  expect(getScreenText()).toBe('QIV Watch Kesto_a2b1 | Watch Kesto 2_b3c2');
  expect(screen.getByRole('radio', { checked: true }).textContent).toBe('QIV Watch Kesto_a2b1');
  // Selecting a watch only changes what the tab shows. The presence object keeps `WATCH` as its
  // current watch until the user taps to reconnect.
  await tap('Watch Kesto 2_b3c2');
  expect(getScreenText()).toBe(
    'Device | Watch Kesto 2 | RECONNECT | Switch | User guide | About device | Unbind device',
  );
  expect(presence.currentMac).toBe(WATCH.mac);
  await tap('About device');
  expect(navigate).toHaveBeenLastCalledWith('aboutDeviceScreen', {
    mac: OTHER_WATCH.mac,
    pid: OTHER_WATCH.pid,
    version: '',
  });

  // A refresh drops the selection of a disconnected watch and goes back to the connected one.
  await pullDown();
  expect(getScreenText()).toBe(connectedText);
});

// The list is requested at 0 s and takes 12 s, and the user selects the other watch at 2 s. The
// tab is still loading at 12 s and has finished by 14 s. Unlike a selection made before a refresh,
// one made during it must survive the arriving list.
it('keeps showing the watch that the user selects while the list is loading', async () => {
  mockCloud.delayMs = 12_000;
  tab.refresh();
  await advanceTime(2000);
  switchTo(OTHER_WATCH);
  await advanceTime(10_000);
  expect(tab.state.loading).toBe(true);
  await advanceTime(2000);
  expect(tab.state.loading).toBe(false);
  expect(getShownWatch()).toEqual({ mac: OTHER_WATCH.mac, isConnect: false });
});

// The refresh would normally lead back to the connected watch. Because the user has tapped the
// other one to connect it, the arriving list must change neither the shown watch nor the target of
// the connection.
it('keeps showing and connecting the tapped watch when a list arrives', async () => {
  switchTo(OTHER_WATCH);
  tab.refresh();
  void tab.connector._onClickTopWatchView();
  await advanceTime(1050);
  expect(tab.state).toMatchObject({ loading: false, deviceConnectState: ConnectState.connecting });
  expect([getShownWatch().mac, presence.currentMac]).toEqual([OTHER_WATCH.mac, OTHER_WATCH.mac]);
});

// The first list is due at 8 s. At 5 s, `boundSuccess` makes the handler request another one,
// which is due at 13 s. At 10 s the tab must already show the first list, so a newer request must
// not discard an older one that is still on its way.
it('shows the first list that arrives, even if a newer one is still loading', async () => {
  mockCloud.delayMs = 8000;
  mockCloud.owners.delete(OTHER_WATCH.mac);
  tab.refresh();
  await advanceTime(5000);
  presence.emit(ConnectListerType.boundSuccess, { mac: WATCH.mac });
  await advanceTime(5000);
  expect(tab.state).toMatchObject({ loading: false, listData: [{ mac: WATCH.mac, isConnect: true }] });
});

it('still shows a watch as connected after its QR code was scanned again', async () => {
  // The code carries the MAC address in `m` and the product id in `p` as a hexadecimal number,
  // hence the conversion with `toString(16)`.
  void presence._onQrcodeAddDevice(`?m=${WATCH.mac}&p=${Number(WATCH.pid).toString(16)}&t=w&c=01`);
  await advanceTime(1000);
  expect(mockToast).toHaveBeenCalledWith(Strings('device_has_connected'));
  expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect: true });
});

it('connects only the watch that was tapped', async () => {
  const reconnectSpy = jest.spyOn(Iot.devicesManager, 'reConnectDevicePresence');
  await renderTab();
  // The three taps open the sheet, select the other watch and start connecting it. RECONNECT
  // disappears from the text while the connection is being made.
  await tap('Switch', 'Watch Kesto 2_b3c2', 'RECONNECT');
  expect(getScreenText()).toBe('Device | Watch Kesto 2 | Switch | User guide | About device | Unbind device');
  // A tap during the attempt shows a toast and must not start a second attempt. The spy confirms
  // this at the end, as it has recorded a single request, for the other watch.
  await tap('Watch Kesto 2');
  expect(mockToast.mock.calls).toEqual([[Strings('device_connecting')]]);
  await advanceTime(19_000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  expect(getScreenText()).toContain('Device | Watch Kesto 2 | 100%');
  expect(reconnectSpy.mock.calls.map(([mac]) => mac)).toEqual([OTHER_WATCH.mac]);
});

it('opens the screen of each setting for the shown watch', async () => {
  // This watch has other rows than `WATCH`, such as the world clock, quick replies and reminders,
  // so more settings can be tested with it. It must be connected first, because most of these rows
  // appear only then.
  switchTo(OTHER_WATCH);
  void tab.connector._onClickTopWatchView();
  await advanceTime(20_000);
  const { navigate } = await renderTab();
  expect(getScreenText()).toBe(
    'Device | Watch Kesto 2 | 100% | Switch | Dial gallery | More | Face 201 | Face 206 | Face 211 | ' +
      'Common sports | Health monitoring | Contacts | Widgets | Notifications | Call reminder | ' +
      'World clock | Alarm | Quick reply | Reminder | More | User guide | Update device | About device | ' +
      'Reset | Unbind device',
  );
  const { mac, pid } = OTHER_WATCH;
  // Maps the title to tap to the expected route and parameters. Where no parameters are given, the
  // loop expects the MAC address and product id of the shown watch. "Dial gallery: More" stands
  // for the first of the two rows called "More".
  const expectedScreens: Record<string, [route: string, params?: object]> = {
    'Dial gallery: More': ['dialScreen'],
    'Common sports': ['sportsListScreen'],
    'Health monitoring': ['healthKeepMonitor'],
    Contacts: ['contactsListScreen'],
    Widgets: ['quickCardScreen'],
    Notifications: ['notifyMsgScreen'],
    'Call reminder': ['callRemindScreen', { mac, type: 'incall_remind' }],
    'World clock': ['worldClockScreen'],
    Alarm: ['alarmListScreen'],
    'Quick reply': ['quickReplyScreen'],
    Reminder: ['taskRemindersScreen'],
    More: ['moreSettingScreen'],
    'User guide': ['userGuideScreen', { pid }],
    'Update device': [
      'otaScreen',
      { mac, pid, swVersion: '2.1.4.0', battery: 100, otaCallback: expect.any(Function) },
    ],
    'About device': ['aboutDeviceScreen', { mac, pid, version: '2.1.4.0' }],
  };
  // The spy is installed after rendering, so requests made while the tab is mounted are not
  // recorded.
  const requestSpy = jest.spyOn(systemServices, 'requestPermissions');
  for (const [title, [route, params = { mac, pid }]] of Object.entries(expectedScreens)) {
    await tap(title);
    expect(navigate).toHaveBeenLastCalledWith(route, expect.objectContaining(params));
  }
  // Contacts, notifications and call reminders need permissions.
  const requestedPermissions = requestSpy.mock.calls.map(([[permission]]) => permission);
  expect(requestedPermissions).toEqual(['READ_CONTACTS', 'READ_SMS', 'READ_CALL_LOG']);

  // The tab loads the watch faces again when the user returns from the store or pulls the tab down.
  const readFacesSpy = jest.spyOn(Iot.devicesManager, 'commandDialsOrder');
  // The first tap in the loop opened the dial gallery, so the first recorded navigation holds the
  // callback that the gallery calls on return.
  const storeParams = navigate.mock.calls[0]?.[1] as { callback: () => void };
  await act(async () => storeParams.callback());
  expect(readFacesSpy).toHaveBeenCalledTimes(1);
  await pullDown();
  expect(readFacesSpy).toHaveBeenCalledTimes(2);
});

// Resetting calls the watch but keeps it in the account. Unbinding takes it out of the account and
// must not call `resetDevice`, which is why the expected argument is undefined in that case.
it.each([
  {
    title: 'Reset',
    question: 'All data and settings will be cleared. Are you sure to restore to factory settings?',
    expectedToast: 'Resetting device. Please wait.',
    resetWatch: WATCH.mac,
    remainingWatches: [WATCH.mac, OTHER_WATCH.mac],
  },
  {
    title: 'Unbind device',
    question: 'Are you sure you want to unbind the current device?',
    expectedToast: 'Unpairing successful',
    resetWatch: undefined,
    remainingWatches: [OTHER_WATCH.mac],
  },
])('asks for confirmation after a tap on "$title"', async ({ title, question, ...expected }) => {
  const resetSpy = jest.spyOn(Iot.devicesManager, 'resetDevice');
  await renderTab();
  await tap(title);
  expect(getScreenText()).toBe(`QIV Watch Kesto_a2b1 | ${question} | YES | NO`);
  // Both ways of declining, a tap beside the dialog and NO, must leave the watch and the account
  // untouched. The check after them covers both at once.
  fireEvent.click(screen.getByTestId('backdrop'));
  await advanceTime();
  await tap(title, 'NO');
  expect([resetSpy.mock.calls, mockCloud.owners.size]).toEqual([[], 2]);
  await tap(title, 'YES');
  expect(getScreenText()).toContain('Device | ');
  expect(resetSpy.mock.lastCall?.[0]).toBe(expected.resetWatch);
  expect([...mockCloud.owners.keys()]).toEqual(expected.remainingWatches);
  expect(mockToast.mock.calls).toEqual([[expected.expectedToast]]);
});

it('shows an error if the watch could not be reset', async () => {
  jest.spyOn(Iot.devicesManager, 'resetDevice').mockRejectedValue(new Error('busy'));
  await renderTab();
  await tap('Reset', 'YES');
  expect(mockToast.mock.calls).toEqual([[Strings('device_gallery_error')]]);
});

it.each([
  [
    'adding a watch has failed',
    () => {
      // The first case reports the removed pairing through the event that ends the adding of a
      // watch, the second through the event for a failed connection. Both carry `PEER_REMOVED`,
      // which leads to a dialog instead of a toast.
      const result = { ...OTHER_WATCH, isBound: false, isConnected: false, message: PEER_REMOVED };
      appEvents.emit('AddDeviceFinish', result);
    },
  ],
  [
    'connecting a watch has failed',
    () => {
      const event = { mac: WATCH.mac, errorInfo: PEER_REMOVED };
      appEvents.emit('ConnectPresenceEvent', { category: 'boundFail', event });
    },
  ],
  [
    'the watch was removed from the account',
    async () => {
      // In the third case nothing has failed: the iPhone still reports the watch as paired after
      // it has left the account, so the user has to remove the pairing by hand.
      jest.replaceProperty(phone, 'os', 'ios');
      const pairedState = { isPaired: true, ancsState: true };
      jest.spyOn(Iot.devicesManager, 'getDevicePairedState').mockResolvedValue(pairedState);
      await tap('Unbind device', 'YES');
    },
  ],
])('asks the user to remove the pairing in the system settings after %s', async (_, simulateCause) => {
  await renderTab();
  await act(async () => simulateCause());
  // For a failed connection, the handler opens the dialog only after 800 ms, so the time has to
  // advance before the text is checked.
  await advanceTime();
  expect(getScreenText()).toBe(
    'Please go to the Bluetooth settings and forget this device | GOT IT | GO TO SETTINGS',
  );
  await tap('GOT IT');
  expect(getScreenText()).toContain('Device | ');
});

it('minimizes the app on the back key, even while the dialog about resetting the watch is open', async () => {
  const launchSpy = jest.spyOn(Router, 'launchHome').mockImplementation();
  await renderTab();
  act(() => void pressBackKey());
  expect(launchSpy).toHaveBeenCalledTimes(1);
  await tap('Reset');
  // With the dialog open, the same key press minimizes the app and also closes the dialog, so the
  // tab is visible again.
  act(() => void pressBackKey());
  await advanceTime();
  expect(launchSpy).toHaveBeenCalledTimes(2);
  expect(getScreenText()).toContain('Device | ');
  // Once the view is gone, nothing may handle the key any more. `pressBackKey` then returns false.
  cleanup();
  expect(pressBackKey()).toBe(false);
});

it('connects the tapped watch even if the phone does not report the current connection', async () => {
  switchTo(OTHER_WATCH);
  // The command that asks for the current connection gets no answer at all, which is harder to
  // handle than an error: the code has to stop waiting by itself before it can connect.
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', 'isDeviceConnecting');
  void tab.connector._onClickTopWatchView();
  await advanceTime(20_000);
  pressControl('Phone settings', 'Command that fails', 'none');
  expect(getShownWatch()).toEqual({ mac: OTHER_WATCH.mac, isConnect: true });
});

// The watch must be connected after 5 s, although the cloud needs 12 s for a response. Connecting
// may therefore not wait for a new list.
it('connects the tapped watch without waiting for a slow cloud', async () => {
  mockCloud.delayMs = 12_000;
  switchTo(OTHER_WATCH);
  void tab.connector._onClickTopWatchView();
  await advanceTime(5000);
  expect(getShownWatch()).toEqual({ mac: OTHER_WATCH.mac, isConnect: true });
});

it('returns to the previous watch if the tapped one is no longer in the account', async () => {
  switchTo(OTHER_WATCH);
  // The watch is taken out of the account after it was selected, so the tab still has it in its
  // list and learns about the removal only while connecting.
  mockCloud.owners.delete(OTHER_WATCH.mac);
  void tab.connector._onClickTopWatchView();
  await advanceTime(20_000);
  expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect: true });
  expect(tab.state.listData).toHaveLength(1);
});

it.each([
  ['connected', 'on', true],
  ['disconnected since the request', 'off', false],
] as const)(
  'shows the right connection state even if the phone does not respond: %s',
  async (_, inReach, isConnect) => {
    // The refresh asks for the connected watches and gets no answer. At 5 s the phone works again
    // and the watch stays in range or leaves it; at 17 s the tab must show the present state. A
    // state remembered from the time of the request would be wrong in the second case.
    pressControl('Phone settings', 'Type of failure', 'no response');
    pressControl('Phone settings', 'Command that fails', 'getAllConnectedDevice');
    tab.refresh();
    await advanceTime(5000);
    pressControl('Phone settings', 'Command that fails', 'none');
    pressOnWatch(WATCH, 'In range', inReach);
    await advanceTime(12_000);
    expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect });
  },
);

it('without a connection, opens only settings that do not need it', async () => {
  // Makes sure that the later call really results from the disconnection. The handler scrolls up
  // only if the current watch has disconnected.
  expect(scrollToTop).not.toHaveBeenCalled();
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime(0);
  expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect: false });
  // The user sees that the watch is disconnected.
  expect(scrollToTop).toHaveBeenCalled();
  // The alarm needs a connection, so the tap shows a toast and opens nothing. The final check
  // lists all routes and would therefore reveal an alarm screen too.
  await tapRow('alarm_clock');
  expect(mockToast).toHaveBeenLastCalledWith('Please connect the device first');
  await tapRow('about_device');
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['aboutDeviceScreen']);
});

// The watch reports the value as a JSON list with one hexadecimal string: "01" becomes `toggle:
// true` and "00" becomes `toggle: false`. If reading fails, one toast appears and the screen stays
// closed, so it never opens with an assumed value.
it.each([
  ['on', async () => '["01"]', { toggle: true }],
  ['off', async () => '["00"]', { toggle: false }],
  ['nothing', () => Promise.reject(new Error()), undefined],
])(
  'opens the call reminder only if the watch has reported its value: %s',
  async (_, readSetting, expectedParams) => {
    jest.spyOn(Iot.devicesManager, 'getParamSetting').mockImplementation(readSetting);
    const { navigate } = await renderTab();
    const requestSpy = jest.spyOn(systemServices, 'requestPermissions');
    await tap('Call reminder');
    expect(requestSpy.mock.lastCall?.[0]).toContain('READ_CALL_LOG');
    expect(navigate.mock.calls).toEqual(
      expectedParams ? [['callRemindScreen', expect.objectContaining(expectedParams)]] : [],
    );
    expect(mockToast).toHaveBeenCalledTimes(expectedParams ? 0 : 1);
  },
);

it('opens the notification settings for iPhones only if the iPhone reports whether the watch is paired', async () => {
  jest.replaceProperty(phone, 'os', 'ios');
  const pairInfo = { isPaired: true, ancsState: false };
  // The value for one call takes precedence over the general one. The first tap gets a promise
  // that never settles and ends in an error toast within 20 s; the second tap gets the pairing
  // state and passes it to the screen.
  jest
    .spyOn(Iot.devicesManager, 'getDevicePairedState')
    .mockResolvedValue(pairInfo)
    .mockReturnValueOnce(new Promise(() => {}));
  const { navigate } = await renderTab();
  await tap('Notifications');
  await advanceTime(20_000);
  expect(mockToast.mock.calls).toEqual([[Strings('device_gallery_error')]]);
  expect(navigate).not.toHaveBeenCalled();
  await tap('Notifications');
  expect(navigate.mock.calls).toEqual([['notifyMessageScreen', expect.objectContaining({ pairInfo })]]);
});

/**
 * Opens the dialog first, because the removal applies to the watch that the dialog names. The
 * function returns while the removal is still running, so callers have to advance the time before
 * they check the result.
 */
function removeWatch(): void {
  tab.openDialog('remove');
  tab.removal.removeWatch();
}

it('removes a watch from the account on the second attempt', async () => {
  await renderTab();
  await tap('Unbind device');
  // The cloud fails only after the dialog is open. After 500 ms the first attempt has not
  // succeeded: the screen is locked and both watches are still in the account. The cloud then
  // returns in time for the second attempt.
  mockCloud.isReachable = false;
  fireEvent.click(findElement('YES'));
  await advanceTime(500);
  expect([getScreenText(), mockCloud.owners.size]).toEqual(['(loading)', 2]);
  mockCloud.isReachable = true;
  await advanceTime(3000);
  expect([...mockCloud.owners.keys()]).toEqual([OTHER_WATCH.mac]);
  expect(mockToast.mock.calls).toEqual([['Unpairing successful']]);
  // There is no button for switching to another watch.
  expect(getScreenText()).toMatch(/^Device \| Watch Kesto 2 \| (?!Switch)/);
  // The remaining watch is connected without any tap by the user.
  await advanceTime(5000);
  expect(getScreenText()).toContain('Device | Watch Kesto 2 | 100% | Dial gallery');
});

it('reports a success if the cloud has removed the watch, but the first response was lost', async () => {
  mockRequest('_onWatchDeleteDeviceUrl', ({ mac }) => {
    // `delete` returns true only if the watch was still in the account. The first attempt thus
    // removes it and reports a timeout, and the second one gets a 403 because nothing is left to
    // remove. After the timeout, this refusal has to count as a success.
    const isFirstAttempt = mockCloud.owners.delete(mac);
    throw new CloudFailure(
      isFirstAttempt ? { message: 'timeout' } : { code: 403, message: 'Permission denied' },
    );
  });
  removeWatch();
  await advanceTime(10_000);
  expect(mockToast.mock.calls).toEqual([['Unpairing successful']]);
  expect(tab.state).toMatchObject({ isRemovingWatch: false, listData: [OTHER_WATCH] });
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
});

it('stops connecting if the user was logged out while removing a watch', async () => {
  // Each failed response takes 3 s, so the logout at 5 s comes after the first failure, while the
  // removal is still going on.
  Object.assign(mockCloud, { isReachable: false, delayMs: 3000 });
  removeWatch();
  await advanceTime(5000);
  tab.onUnmount();
  presence._connectPresenceRelease();
  await Iot.devicesManager.disConnectAllDevice();
  // The spy starts after the logout. In the following minute, the abandoned removal may neither
  // ask the phone for connections nor show a toast.
  const connectionRequest = jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice');
  await advanceTime(60_000);
  expect([mockToast.mock.calls, connectionRequest.mock.calls]).toEqual([[], []]);
});

it('sets neither a user nor a watch if the phone responds only after the logout', async () => {
  tab.onUnmount();
  // A new screen is mounted and unmounted again before any promise can settle, so all responses
  // arrive after the logout. They must not write the user or a MAC address into the shared
  // presence object.
  tab = new DeviceScreen(navigation, scrollToTop);
  tab.onMount();
  void tab.connector._onClickTopWatchView();
  tab.onUnmount();
  presence._connectPresenceRelease();
  await advanceTime();
  expect([presence.loginInfo, presence.currentMac]).toEqual([undefined, '']);
});

// The removal has to finish within 10 s even though one of its commands to the phone is never
// answered. The phone works again after that, and the other watch must then be connected.
it.each(['isDeviceConnect', 'unBindDevice'])(
  'removes a watch and connects the other one even if the phone does not respond to "%s"',
  async (command) => {
    pressControl('Phone settings', 'Type of failure', 'no response');
    pressControl('Phone settings', 'Command that fails', command);
    removeWatch();
    await advanceTime(10_000);
    pressControl('Phone settings', 'Command that fails', 'none');
    expect([...mockCloud.owners.keys()]).toEqual([OTHER_WATCH.mac]);
    expect(tab.state.isRemovingWatch).toBe(false);
    await advanceTime(20_000);
    expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
  },
);

it.each(['5000', '14000'])('removes the last watch even if each response takes %s ms', async (delay) => {
  // Leaves `WATCH` as the only watch, and the refresh tells the tab about it before the phone
  // becomes slow.
  mockCloud.owners.delete(OTHER_WATCH.mac);
  tab.refresh();
  await advanceTime(2000);
  const categories: unknown[] = [];
  const listener = appEvents.addListener('ConnectPresenceEvent', ({ category }) => categories.push(category));
  pressControl('Phone settings', 'Response delay (ms)', delay);
  removeWatch();
  await advanceTime(120_000);
  listener.remove();
  expect(mockCloud.owners.size).toBe(0);
  // The user has just removed this watch on purpose, so the slow responses must not cause an event
  // that asks to add it again.
  expect(categories).not.toContain('pushAddScreen');
  pressControl('Phone settings', 'Response delay (ms)', '0');
  expect(await getConnectedMacs()).toEqual([]);
  expect([presence.connectState, presence.currentMac, tab.state.listData]).toEqual([0, '', []]);
});

/** Delays the next list of watches on its way to the phone. */
function delayNextWatchList(): void {
  const requestList = () => mockCloud.respond(() => mockCloud.getWatchList());
  // Only the next request is delayed. Its list is read from the account first and held back for 8
  // s, so it still contains a watch that is removed in the meantime. Later requests respond as
  // usual.
  mockRequest('_onGetDeviceListUrl', requestList).mockImplementationOnce(async () => {
    const watchList = await requestList();
    await new Promise((resolve) => setTimeout(resolve, 8000));
    return watchList;
  });
}

it.each([
  ['the phone is slow', () => pressControl('Phone settings', 'Response delay (ms)', '14000')],
  [
    'the phone does not respond',
    () => {
      pressControl('Phone settings', 'Type of failure', 'no response');
      pressControl('Phone settings', 'Command that fails', 'getAllConnectedDevice');
    },
  ],
  ['the cloud is slow', delayNextWatchList],
])('does not show a removed watch again when an outdated list arrives: %s', async (_, slowDown) => {
  slowDown();
  tab.refresh();
  await advanceTime(2000);
  mockCloud.delayMs = 5000;
  removeWatch();
  // Records the list of MAC addresses once per second for a minute, but only when it has changed.
  // The empty first entry serves for comparison and is cut off at the end. If the removed watch
  // came back, even for a second, the result would have a third entry.
  const shownLists = [''];
  for (let second = 0; second < 60; second++) {
    await advanceTime(1000);
    const shownList = tab.state.listData.map(({ mac }) => mac).join();
    if (shownList !== shownLists.at(-1)) shownLists.push(shownList);
  }
  pressControl('Phone settings', 'Command that fails', 'none');
  expect(shownLists.slice(1)).toEqual([`${WATCH.mac},${OTHER_WATCH.mac}`, OTHER_WATCH.mac]);
});

it('does not select a watch that was removed while the phone was not responding', async () => {
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', 'getAllConnectedDevice');
  // Starts connecting while the phone does not answer, so this run still holds the old list when
  // the watch is removed. When it goes on, it must choose from the present account and not from
  // that list.
  presence._startConnect(true);
  await advanceTime(1000);
  removeWatch();
  await advanceTime(15_000);
  pressControl('Phone settings', 'Command that fails', 'none');
  expect([presence.currentMac, presence.accountDeviceLists]).toMatchObject([
    OTHER_WATCH.mac,
    [{ mac: OTHER_WATCH.mac }],
  ]);
  // Let the removal finish while its session is active.
  await advanceTime(30_000);
});

it('does not connect a removed watch when an outdated list arrives', async () => {
  mockCloud.owners.delete(OTHER_WATCH.mac);
  tab.refresh();
  await advanceTime(5000);
  pressControl('Phone settings', 'Type of failure', 'no response');
  pressControl('Phone settings', 'Command that fails', 'getAllConnectedDevice');
  // The second refresh is held up by the phone and began while the watch was still in the account.
  // Its outdated list arrives after the only watch has been removed and must not lead to the add
  // screen.
  tab.refresh();
  await advanceTime(2000);
  removeWatch();
  await advanceTime(5000);
  pressControl('Phone settings', 'Command that fails', 'none');
  const emitSpy = jest.spyOn(presence, 'emit');
  await advanceTime(25_000);
  expect(emitSpy).not.toHaveBeenCalledWith('pushAddScreen', expect.anything());
});

it('does not connect a removed watch again if a slow phone was still connecting it', async () => {
  const emitSpy = jest.spyOn(presence, 'emit');
  switchTo(OTHER_WATCH);
  void tab.connector._onClickTopWatchView();
  // After 300 ms the connection is still being made. From then on, every answer of the phone takes
  // 14 s, so the answer about connecting arrives when the removal is already under way.
  await advanceTime(300);
  pressControl('Phone settings', 'Response delay (ms)', '14000');
  removeWatch();
  await advanceTime(16_000);
  expect([...mockCloud.owners.keys()]).toEqual([WATCH.mac]);
  // Two minutes leave room for several slow answers in a row. A late one must not bring the
  // removed watch back, and `WATCH` has to be the connected one in the end.
  await advanceTime(120_000);
  pressControl('Phone settings', 'Response delay (ms)', '0');
  expect(await getConnectedMacs()).toEqual([WATCH.mac]);
  expect(emitSpy).not.toHaveBeenCalledWith('pushAddScreen', expect.anything());
});

it('unlocks the app after the second attempt to remove a watch if the cloud does not respond', async () => {
  // Both attempts wait 15 s for the cloud, 30 s in total. At 31 s the app must be usable again,
  // with one toast for both failures.
  Object.assign(mockCloud, { isReachable: false, delayMs: 15_000 });
  removeWatch();
  await advanceTime(31_000);
  expect([tab.state.isRemovingWatch, mockToast.mock.calls]).toEqual([false, [['no network']]]);
});

describe('if the cloud has removed the watch, but both responses were lost', () => {
  /** Removes the current watch, and waits until the app is unlocked. */
  async function removeWithLostResponses(): Promise<void> {
    // The watch leaves the account at once, but each attempt ends in a timeout after 15 s. Unlike
    // in the test with a 403, no response ever tells the app that the removal has worked, so it
    // reports an error after 30 s.
    mockRequest('_onWatchDeleteDeviceUrl', async ({ mac }) => {
      mockCloud.owners.delete(mac);
      await new Promise((resolve) => setTimeout(resolve, 15_000));
      throw new CloudFailure({ message: 'timeout' });
    });
    removeWatch();
    await advanceTime(31_000);
    expect([tab.state.isRemovingWatch, mockToast.mock.calls]).toEqual([false, [['timeout']]]);
  }

  it.each([
    ['the only watch', []],
    ['one of two watches', [OTHER_WATCH.mac]],
  ])('no longer shows or connects it after the next list: %s', async (_, remainingMacs) => {
    if (remainingMacs.length === 0) mockCloud.owners.delete(OTHER_WATCH.mac);
    tab.refresh();
    await advanceTime(2000);
    await removeWithLostResponses();
    // The test does not refresh the tab here. The app has to load the next list by itself and
    // accept that the watch is gone.
    await advanceTime(30_000);
    expect(tab.state.listData.map(({ mac }) => mac)).toEqual(remainingMacs);
    expect(await getConnectedMacs()).toEqual(remainingMacs);
  });

  it('does not open the add screen for it if the phone responds slowly', async () => {
    await removeWithLostResponses();
    const emitSpy = jest.spyOn(presence, 'emit');
    pressOnWatch(WATCH, 'In range', 'off');
    // The next command to unbind the watch never gets an answer, so the clean-up after the removal
    // cannot rely on it.
    jest.spyOn(Iot.devicesManager, 'unBindDevice').mockReturnValueOnce(new Promise(() => {}));
    await advanceTime(30_000);
    expect(emitSpy).not.toHaveBeenCalledWith('pushAddScreen', expect.anything());
  });
});

// In both cases the removal fails for good: the cloud cannot be reached at all, or it answers with
// an error. The watch stays in the account, so the app has to restore the connection that it gave
// up for the removal.
it.each([
  ['cannot be reached', () => Object.assign(mockCloud, { isReachable: false }), 'no network'],
  [
    'refuses to remove it',
    () =>
      mockRequest('_onWatchDeleteDeviceUrl', () =>
        Promise.reject(new CloudFailure({ code: 500, message: 'server error' })),
      ),
    'server error',
  ],
])('reconnects the watch if the cloud %s', async (_, simulateFailure, expectedToast) => {
  simulateFailure();
  removeWatch();
  await advanceTime(5000);
  expect(mockToast.mock.calls).toEqual([[expectedToast]]);
  // The two empty objects match any watches, so this checks only that the list still has two
  // entries.
  expect(tab.state).toMatchObject({ isRemovingWatch: false, listData: [{}, {}] });
  mockCloud.isReachable = true;
  await advanceTime(10_000);
  expect([await getConnectedMacs(), getShownWatch()]).toEqual([
    [WATCH.mac],
    { mac: WATCH.mac, isConnect: true },
  ]);
});

it('removes the watch named in the dialog, not the current one', async () => {
  const connectionStates: unknown[] = [];
  const listener = appEvents.addListener('ConnectPresenceEvent', ({ event }) =>
    connectionStates.push(event.deviceState),
  );
  switchTo(OTHER_WATCH);
  // The dialog is opened for the other watch, and then the refresh leads the tab back to `WATCH`.
  // The removal must use the watch from the dialog; with the shown one, the wrong watch would be
  // lost.
  tab.openDialog('remove');
  tab.refresh();
  await advanceTime(2000);
  expect(getShownWatch().mac).toBe(WATCH.mac);
  tab.removal.removeWatch();
  await advanceTime(5000);
  listener.remove();
  expect([...mockCloud.owners.keys()]).toEqual([WATCH.mac]);
  // `WATCH` was connected all the time, so removing the other one must not report a disconnection.
  expect(connectionStates).not.toContain(ConnectState.disConnect);

  // The removal must also leave automatic reconnecting intact: when `WATCH` leaves the range and
  // returns, it has to be connected again.
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime(0);
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(10_000);
  expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect: true });
});

it('closes the dialog about a watch that is no longer in the account', async () => {
  tab.openDialog('reset');
  mockCloud.owners.delete(WATCH.mac);
  // The dialog would otherwise go on asking about a watch that the new list no longer contains.
  tab.refresh();
  await advanceTime(2000);
  expect(tab.state.dialog).toBeUndefined();
});

it('shows no connection after removing the only watch, even if it has reconnected before the cloud responds', async () => {
  mockCloud.owners.delete(OTHER_WATCH.mac);
  tab.refresh();
  await advanceTime(2000);
  pressOnWatch(WATCH, 'In range', 'off');
  await advanceTime(1000);
  mockCloud.delayMs = 12_000;
  // The cloud needs 12 s for the removal, and the watch comes back into range right away. The
  // check at 11 s confirms that it has reconnected before the response; after the response, this
  // new connection has to be ended as well.
  removeWatch();
  pressOnWatch(WATCH, 'In range', 'on');
  await advanceTime(11_000);
  expect(presence.connectState).toBe(ConnectState.connected);
  await advanceTime(30_000);
  expect([await getConnectedMacs(), presence.connectState]).toEqual([[], ConnectState.disConnect]);
});

it('connects the other watch, even if the removed one has reconnected before the cloud responds', async () => {
  mockCloud.delayMs = 4000;
  removeWatch();
  await advanceTime(1000);
  // Switching Bluetooth off and on 1 s after the start lets the watch reconnect during the 4 s
  // that the cloud takes. The connection must still pass to the other watch.
  switchBluetooth('off');
  switchBluetooth('on');
  await advanceTime(30_000);
  expect(await getConnectedMacs()).toEqual([OTHER_WATCH.mac]);
});

it.each([
  [true, 1],
  [false, 0],
])(
  'requests access to text messages only if notifications are on: %s',
  async (totalToggle, expectedRequests) => {
    const settings = { totalToggle, screenOnOff: false, packageName: [] };
    await StorageUtils.getInstance()._sava3(MSGTOGGLE, settings, null);
    const requestSpy = jest.spyOn(systemServices, 'requestPermissions');
    // The screen from the setup was mounted before the setting was stored, so a new one is needed.
    // The requests in question are made while it is being mounted.
    tab.onUnmount();
    tab = new DeviceScreen(navigation, scrollToTop);
    tab.onMount();
    await advanceTime();
    const requests = requestSpy.mock.calls.filter(([permissions]) => permissions.includes('READ_SMS'));
    expect(requests).toHaveLength(expectedRequests);
  },
);

it.each([
  ['the header', 'Dial gallery'],
  ['an empty tab', "Please turn on your phone's Bluetooth"],
])('opens the search for a new watch from %s', async (place, expectedText) => {
  if (place === 'an empty tab') {
    // Both the list in memory and the account in the cloud must be empty, because a watch left in
    // either of them could appear in the tab.
    presence.accountDeviceLists = [];
    mockCloud.owners.clear();
  }
  const { emit } = await renderTab();
  expect(getScreenText()).toContain(expectedText);
  await tap('Add device');
  expect(getScreenText()).toMatch(/^Search completed \| Select the device you are trying to set up \| /);
  // The search closes when the user leaves the tab.
  act(() => emit('didBlur'));
  await advanceTime();
  expect(getScreenText()).toContain(expectedText);
});

it('shows a watch as soon as it is added to an empty account', async () => {
  tab.onUnmount();
  presence.accountDeviceLists = [];
  mockCloud.owners.clear();
  tab = new DeviceScreen(navigation, () => {});
  tab.onMount();
  await advanceTime(1000);
  expect(getShownWatch()).toEqual({});

  mockCloud.owners.set(WATCH.mac, 7);
  // Loads the account again, so that the new watch is known before the event reports that it was
  // added.
  presence._getSortDeviceList(0, () => {});
  await advanceTime(100);
  appEvents.emit('AddDeviceFinish', { ...WATCH, isBound: false, isConnected: true });
  // No time passes between the event and this check, so the tab has to show the watch while it
  // handles the event.
  expect(getShownWatch()).toEqual({ mac: WATCH.mac, isConnect: true });
});

it('shows that a serial number could not be reported, but not if this has failed in the background', async () => {
  const sendSerialNumber = mockRequest('_setVersionAgreementUrl', () =>
    Promise.reject(new CloudFailure({ message: 'timeout' })),
  );
  for (const appState of ['background', 'active'] as const) {
    // At the start of the second round, this shows that the failure in the background caused no
    // toast. The single toast at the end thus comes from the round with the active app.
    expect(mockToast).not.toHaveBeenCalled();
    setAppState(appState);
    appEvents.emit('DeviceBaseEvent', { category: 'SerialNumber', result: 'A1B2' });
    await advanceTime(0);
  }
  expect(mockToast.mock.calls).toEqual([[Strings('network_error')]]);
  const expectedParams = { userId: 7, deviceId: WATCH.mac, sn: 'A1B2' };
  expect(sendSerialNumber).toHaveBeenLastCalledWith(expect.objectContaining(expectedParams));
});

it('reports a newly connected watch to the cloud, each time it is added', async () => {
  const sendDetails = mockRequest('_setWatchDeviceInfo', () => {});
  // The same watch is added twice. The second report shows that the first one does not suppress
  // later ones.
  for (const expectedReports of [1, 2]) {
    appEvents.emit('ConnectPresenceEvent', { category: 'boundSuccess', event: { mac: WATCH.mac } });
    await advanceTime();
    expect(sendDetails).toHaveBeenCalledTimes(expectedReports);
  }
  const { pid, color } = WATCH;
  expect(sendDetails).toHaveBeenCalledWith(expect.objectContaining({ pid, color, protocol: '1.0.12.0' }));
});

it('does not report a watch in the account of the next user if the watch responds only after the logout', async () => {
  const sendDetails = mockRequest('_setWatchDeviceInfo', () => {});
  pressControl('Phone settings', 'Response delay (ms)', '5000');
  appEvents.emit('ConnectPresenceEvent', { category: 'boundSuccess', event: { mac: WATCH.mac } });
  await advanceTime(1000);
  // The watch needs 5 s to answer, and the next session starts after 1 s. The answer belongs to
  // the old session and must be dropped, or the watch would be reported for the wrong user.
  startUserSession();
  await advanceTime(20_000);
  expect(sendDetails).not.toHaveBeenCalled();
});

it('marks the row for updates only if the cloud has newer firmware', async () => {
  const { navigate } = await renderTab();
  // Except for the mark, both rows have the same elements.
  const countElements = (title: string) =>
    findElement(title).closest('[role=button]')?.querySelectorAll('*').length ?? 0;
  // The mark has no text, so it is found by comparing the number of elements in two rows: the
  // difference is 0 without the mark and 1 with it.
  const countMarks = () => countElements('Update device') - countElements('About device');
  expect(countMarks()).toBe(0);
  mockRequest('_onCheckOtaAvailable', () => [{ newVersion: '1.0.99.0', url: '' }]);
  await pullDown();
  expect(countMarks()).toBe(1);

  await tap('Update device');
  const { otaCallback } = (navigate.mock.lastCall?.[1] ?? {}) as Partial<FirmwareUpdateParams>;
  // The cloud stops offering an update before the callback runs, as after a finished installation.
  // The callback has to trigger a new check, which removes the mark.
  mockRequest('_onCheckOtaAvailable', () => []);
  act(() => otaCallback?.(WATCH.mac, WATCH.pid, true, true));
  await advanceTime(2000);
  expect(countMarks()).toBe(0);
});

it('shows no battery level until the watch has reported it', async () => {
  // The request for the battery level never settles. The name must then be followed directly by
  // "Switch", without a placeholder or 0%.
  jest.spyOn(Iot.devicesManager, 'getBattery').mockReturnValue(new Promise(() => {}));
  await renderTab();
  expect(getScreenText()).toMatch(/^Device \| QIV Watch Kesto \| Switch \| /);
});

it('shows why the current watch could not be connected', async () => {
  // This reason differs from `PEER_REMOVED`, so the handler shows a toast instead of the dialog.
  // It treats the text as a translation key, and it reacts at once, so no time has to pass before
  // the check.
  const event = { mac: WATCH.mac, errorInfo: 'requestTimeout' };
  appEvents.emit('ConnectPresenceEvent', { category: 'boundFail', event });
  expect(mockToast.mock.calls).toEqual([[Strings('requestTimeout')]]);
});
