/*
 * Emits presence events as the device layer would, and checks what ConnectionFollower makes of
 * them: toasts, the state of the home tab, calls to the mocked parts and opened screens. Every
 * test gets a new home, new parts and a follower that is already listening. The presence is
 * shared, so its current watch and activity are set again each time. Fake timers stand in for the
 * follower's delays of 300 and 500 ms.
 */
import { openUnaskedAbove } from '../../app/navigation/openWhenIdle';
import { toastShort } from '../../app/widgets/toast';
import { ConnectDevicePresence, ConnectState, PEER_REMOVED } from '../../device/ConnectDevicePresence';
import type { ConnectPresenceEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { mockedParts, testHome } from '../testing';
import { ConnectionFollower } from './ConnectionFollower';

jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const presence = ConnectDevicePresence.getInstance();
let home: ReturnType<typeof testHome>;
let parts: ReturnType<typeof mockedParts>;
let follower: ConnectionFollower;

const tell = (category: ConnectPresenceEvent['category'], event: ConnectPresenceEvent['event']) =>
  appEvents.emit('ConnectPresenceEvent', { category, event });

beforeEach(() => {
  jest.useFakeTimers();
  // The toast mock is created once for the whole file, so its calls are cleared to let each test
  // count from zero.
  jest.mocked(toastShort).mockClear();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  Object.assign(presence, { currentMac: 'aa11', isActive: true });
  [home, parts] = [testHome(), mockedParts()];
  follower = new ConnectionFollower(home, parts);
  follower._devicePresenceLister();
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

// Each row changes one condition of a failure that would be told, and gives the number of toasts.
// An object as errorInfo shows none, because only strings are translated into a toast.
// PEER_REMOVED takes a branch of its own, which sets showUnbindTip.
it.each([
  ['the current watch', {}, 1],
  ['another watch', { mac: 'bb22' }, 0],
  ['no watch', { mac: '' }, 0],
  ['a tip that has its own dialog', { errorInfo: { stringText: 'Allow it' } }, 0],
  ['a pairing that only the phone still has', { errorInfo: PEER_REMOVED }, 0],
  ['the background', { isActive: false }, 0],
  ['another tab', { homeFlag: false }, 0],
])('tells why connecting failed, if it concerns the user here: %s', async (_, changes, toasts) => {
  const { isActive, homeFlag, mac, errorInfo } = {
    ...{ isActive: true, homeFlag: true, mac: 'aa11', errorInfo: 'network_error' },
    ...changes,
  };
  presence.isActive = isActive;
  home.homeFlag = homeFlag;
  tell('boundFail', { mac, errorInfo });
  expect(toastShort).toHaveBeenCalledTimes(toasts);
  // The 500 ms of the pairing tip start in a promise callback, so the timers have to be advanced
  // with the variant that also runs promises.
  await jest.advanceTimersByTimeAsync(500);
  expect(home.state.showUnbindTip).toBe(errorInfo === PEER_REMOVED);
});

it('looks after a watch that has connected, and withdraws the firmware notice with the link', () => {
  // Each connected event cancels the upkeep planned by the one before and waits another 300 ms, so
  // three events in a row lead to a single round of upkeep.
  for (const _ of ['link', 'time', 'end']) {
    tell('deviceConnectState', { mac: 'AA11', deviceState: ConnectState.connected });
  }
  expect(home.navigation.params).toMatchObject({ connectState: ConnectState.connected });
  jest.advanceTimersByTime(1000);
  // Only the firmware request gets the address in lower case. The steps below get it as the event
  // spelled it.
  expect(jest.mocked(parts.upkeep._onGetFirmwareVersion).mock.calls).toEqual([['aa11']]);
  for (const step of ['_onSetUserConfig', '_onSendChangedTimeZone', '_getFemaleConfig'] as const) {
    expect(jest.mocked(parts.upkeep[step]).mock.calls).toEqual([['AA11']]);
  }

  // Without a deviceState the event counts as a disconnection.
  tell('deviceConnectState', { mac: 'AA11' });
  expect(home.navigation.params).toMatchObject({ connectState: ConnectState.disConnect });
  expect(parts.firmware.withdraw).toHaveBeenCalledTimes(1);
});

it('says on the home tab that the phone has to forget the watch, and tries once more when the user is back', async () => {
  const tryAgain = jest.spyOn(presence, 'reconnectOwn').mockImplementation();
  home.homeFlag = false;
  tell('boundFail', { mac: 'aa11', errorInfo: PEER_REMOVED });
  await jest.advanceTimersByTimeAsync(500);
  expect(home.state.showUnbindTip).toBe(false);
  home.homeFlag = true;
  // The delay begins only after homeFlag has become true, so the 500 ms that passed on the other
  // tab don't count.
  await jest.advanceTimersByTimeAsync(500);
  expect(home.state.showUnbindTip).toBe(true);
  follower.onReturn();
  // The first return clears the note that the pairing is gone, so the second one doesn't connect
  // again.
  follower.onReturn();
  expect(tryAgain).toHaveBeenCalledTimes(1);
});

it('hands a new watch to the screen that adds it, and its outcome to whoever waits', () => {
  const outcome = jest.fn();
  const listener = appEvents.addListener('AddDeviceFinish', outcome);
  const dispatch = jest.fn();
  // A focused navigation that records what is dispatched, so the test can read the name and
  // parameters of the opened screen.
  const leave = openUnaskedAbove({ dispatch, isFocused: () => true, addListener: () => () => {} });
  tell('pushAddScreen', { mac: 'cc33', pid: '1', color: '02', isBound: false });
  const [[{ payload }]] = dispatch.mock.calls;
  const { name, params } = payload;
  expect([name, params]).toEqual(['deviceAddScreen', expect.objectContaining({ mac: 'cc33', color: '02' })]);
  // The arguments are the address, isBound, pid and isConnected. The callback passes them on as an
  // AddDeviceFinish event.
  params.connectCallback('cc33', false, '1', true);
  expect(outcome).toHaveBeenCalledWith(expect.objectContaining({ mac: 'cc33', isConnected: true }));
  listener.remove();
  leave();
});
