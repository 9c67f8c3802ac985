/*
 * Feeds ConnectionObserver with presence events and results of added watches, and checks what
 * reaches the user, the home screen's state, the services and the native device manager. The
 * services are mocks, while the goals and switches are followed down to spied native calls. Each
 * test starts with a new home screen, new services and an observer that is already listening; the
 * shared presence gets its current watch and activity again. Time is faked, so a test has to
 * advance it before it can see delayed work.
 */
import { openPendingScreensAboveTabs } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from '../../device/ConnectDevicePresence';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { createMockServices, createTestHomeScreen } from '../testing';
import { ConnectionObserver } from './ConnectionObserver';

jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../platform/clock');

const presence = ConnectDevicePresence.getInstance();
let homeScreen: ReturnType<typeof createTestHomeScreen>;
let services: ReturnType<typeof createMockServices>;
let observer: ConnectionObserver;

const emitPresenceEvent = (
  category: ConnectPresenceEvent['category'],
  event: ConnectPresenceEvent['event'],
) => appEvents.emit('ConnectPresenceEvent', { category, event });

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  Object.assign(presence, { currentMac: 'aa11', isActive: true });
  // The mock services create a method when it is first used and then keep it, so the method a test
  // inspects is the one the observer has called. New services for each test also start with no
  // recorded calls.
  [homeScreen, services] = [createTestHomeScreen(), createMockServices()];
  observer = new ConnectionObserver(homeScreen, services);
  observer._devicePresenceLister();
});

afterEach(() => homeScreen.onUnmount());

// Each row changes one condition of an error that would be shown. The key network_error is
// expected as its translated text, and undefined means that no toast may appear.
it.each([
  ['the current watch', {}, 'Network error'],
  ['another watch', { mac: 'bb22' }, undefined],
  ['no watch', { mac: '' }, undefined],
  ['an error with its own dialog', { errorInfo: { stringText: 'Allow it' } }, undefined],
  ['a pairing that the watch has removed', { errorInfo: PEER_REMOVED }, undefined],
  ['the app in the background', { isActive: false }, undefined],
  ['another open tab', { homeFlag: false }, undefined],
])(
  'shows connection errors only for the current watch, and only on the home tab: %s',
  async (_, changes, expectedToast) => {
    const { isActive, homeFlag, mac, errorInfo } = {
      ...{ isActive: true, homeFlag: true, mac: 'aa11', errorInfo: 'network_error' },
      ...changes,
    };
    presence.isActive = isActive;
    homeScreen.homeFlag = homeFlag;
    emitPresenceEvent('boundFail', { mac, errorInfo });
    expect(jest.mocked(toastShort).mock.calls).toEqual(expectedToast ? [[expectedToast]] : []);
    // The request to remove the pairing appears after a delay that begins in a promise, so both
    // timers and promises have to run before the state is checked. In the other rows this proves
    // that nothing appears late.
    await jest.advanceTimersByTimeAsync(500);
    expect(homeScreen.state.showUnbindTip).toBe(errorInfo === PEER_REMOVED);
  },
);

it('syncs a watch once after it has connected, and hides the firmware notice when it disconnects', () => {
  // One connection can be reported several times in quick succession. The checks below expect one
  // sync for all three events.
  for (const _ of ['link', 'time', 'end']) {
    emitPresenceEvent('deviceConnectState', { mac: 'AA11', deviceState: ConnectState.connected });
  }
  expect(homeScreen.state).toMatchObject({ connectState: ConnectState.connected });
  jest.advanceTimersByTime(1000);
  // The firmware check expects the address in lower case, whereas the other services receive AA11
  // as it was reported.
  expect(jest.mocked(services.firmwareNotifier._onGetFirmwareVersion).mock.calls).toEqual([['aa11']]);
  for (const method of [
    services.notificationAccess._onSetUserConfig,
    services.timeSync._onSendChangedTimeZone,
    services.cycleCardSync._getFemaleConfig,
  ]) {
    expect(method.mock.calls).toEqual([['AA11']]);
  }

  // An event without a deviceState has to be treated as a disconnection.
  emitPresenceEvent('deviceConnectState', { mac: 'AA11' });
  expect(homeScreen.state).toMatchObject({ connectState: ConnectState.disConnect });
  expect(services.firmwareNotifier.cancelNotice).toHaveBeenCalledTimes(1);
});

// This work hangs on boundSuccess alone: no deviceConnectState event is emitted here.
it('requests the records and the cycle settings of a watch that has connected', () => {
  emitPresenceEvent('boundSuccess', { mac: 'AA11' });
  expect(services.recordSync.onWatchConnected).toHaveBeenCalledTimes(1);
  expect(services.cycleCardSync._getFemaleConfig.mock.calls).toEqual([['AA11']]);
});

it("sends the account's goals to each watch that connects", async () => {
  jest.spyOn(Iot.devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  const setDailyTarget = jest.spyOn(Iot.devicesManager, 'setDailyTarget').mockResolvedValue(undefined);
  // The step goal is stored encrypted, and the watch must receive it as plain 12000. The plan has
  // no other goals, so 4.0 and 400 in the expected calls don't come from it.
  presence.userInfo = { exercisePlan: { step: await Iot.appManager.aesEncrypt('12000') } };
  for (const mac of ['AA11', 'BB22']) {
    emitPresenceEvent('deviceConnectState', { mac, deviceState: ConnectState.connected });
    // Events that follow each other closely lead to one sync, so the first watch gets a full
    // second before the second one connects.
    await jest.advanceTimersByTimeAsync(1000);
  }
  // The goals are the same for both watches, but they have to be sent again, because the second
  // watch hasn't received them yet.
  expect(setDailyTarget.mock.calls).toEqual([
    ['12000', '4.0', '400'],
    ['12000', '4.0', '400'],
  ]);
});

it("sends the user's switches only to a watch that was added successfully", async () => {
  jest.spyOn(Iot.devicesManager, 'getUserConfig').mockResolvedValue('{"callRemind":true}');
  const setCallSwitch = jest.spyOn(Iot.devicesManager, 'setCallSwitch').mockResolvedValue(undefined);
  jest.spyOn(Iot.devicesManager, 'setAllMsgSwitch').mockResolvedValue(undefined);
  // Both results say isBound, so isConnected is what separates the failed watch from the added
  // one. The failed one comes first, and must not cause a call.
  for (const [mac, isConnected] of [
    ['AA11', false],
    ['BB22', true],
  ] as const)
    appEvents.emit('AddDeviceFinish', { mac, pid: '1', isBound: true, isConnected });
  // Advancing by 0 ms lets the pending promises finish, such as reading the user's switches,
  // without moving the clock forward.
  await jest.advanceTimersByTimeAsync(0);
  expect(setCallSwitch.mock.calls).toEqual([['BB22', true]]);
});

// The device manager returns the connected watches as JSON text. One address in the list is enough
// for the connected state, and an empty list means disconnected.
it.each([
  ['["aa11"]', ConnectState.connected],
  ['[]', ConnectState.disConnect],
])('reads the state of the connection from the connected watches %s', async (connectedMacsJson, state) => {
  jest.spyOn(Iot.devicesManager, 'getAllConnectedDevice').mockResolvedValue(connectedMacsJson);
  await observer._onGetDeviceConnectState();
  expect(homeScreen.state.connectState).toBe(state);
});

it('asks the user on the home tab to remove the pairing, and tries to connect once when they return', async () => {
  const reconnect = jest.spyOn(presence, 'reconnectCurrentWatch').mockImplementation();
  // The failure arrives while another tab is open, so the request must be held back until the home
  // tab is showing, and must not get lost.
  homeScreen.homeFlag = false;
  emitPresenceEvent('boundFail', { mac: 'aa11', errorInfo: PEER_REMOVED });
  await jest.advanceTimersByTimeAsync(500);
  expect(homeScreen.state.showUnbindTip).toBe(false);
  homeScreen.homeFlag = true;
  await jest.advanceTimersByTimeAsync(500);
  expect(homeScreen.state.showUnbindTip).toBe(true);
  observer.onAppResume();
  // A second return without a new failure must not start another attempt.
  observer.onAppResume();
  expect(reconnect).toHaveBeenCalledTimes(1);
});

it('opens the screen that adds a new watch, and reports the result', () => {
  const onAddDeviceFinish = jest.fn();
  const listener = appEvents.addListener('AddDeviceFinish', onAddDeviceFinish);
  const dispatch = jest.fn();
  // Stands in for the navigation above the tabs. It reports that it is focused, so the screen is
  // dispatched at once and its parameters can be read from the mock.
  const closeNavigation = openPendingScreensAboveTabs({
    dispatch,
    isFocused: () => true,
    addListener: () => () => {},
  });
  const watch = { mac: 'cc33', pid: '1', color: '02', isBound: true };
  emitPresenceEvent('pushAddScreen', watch);
  const [[{ payload }]] = dispatch.mock.calls;
  const { name, params } = payload;
  expect([name, params]).toEqual(['deviceAddScreen', expect.objectContaining(watch)]);
  // The watch was announced with isBound true, but the callback reports false. The event has to
  // carry the callback's value, not the earlier one.
  params.connectCallback('cc33', false, '1', true);
  expect(onAddDeviceFinish).toHaveBeenCalledWith(
    expect.objectContaining({ mac: 'cc33', isBound: false, isConnected: true }),
  );
  // The event emitter and the registered navigation outlive this test, so both are released here.
  listener.remove();
  closeNavigation();
});
