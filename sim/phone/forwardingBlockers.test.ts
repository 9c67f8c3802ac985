/*
 * Checks which messages and calls reach the watch and which reason is given for those that don't.
 * Each test connects a simulated phone to the same watch, changes one condition, lets a message or
 * call come in and reads the last result. The message table also looks at the notice in the
 * watch's state, so a result text alone is not enough to pass.
 */
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import { bindWatch, createTestPhone } from './testing';

/**
 * Takes the second entry. The cast only informs the compiler, so the list needs at least two
 * entries at run time.
 */
const [, watchInfo] = NEW_WATCHES as [WatchInfo, WatchInfo];
const FORWARDED = 'shown on the watch';

beforeEach(() => {
  // Months count from zero, so this is 10 March 2026, 9:30 local time.
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});

async function connectPhone(os: 'android' | 'ios') {
  const phone = createTestPhone(os);
  await bindWatch(phone, watchInfo);
  // Grants the permissions for both text messages and calls, so that a test is blocked by them
  // only if it takes them away again.
  phone.simulation.phoneState.update({
    permissions: ['READ_SMS', 'RECEIVE_SMS', 'READ_PHONE_STATE', 'READ_CALL_LOG'],
  });
  const devices = phone.modules.RNIotDevicesManager;
  // The total switch stays on; tests vary only the lock condition and the selected packages.
  const setForwarding = (screenOnOff: boolean, ...packageName: string[]) =>
    devices.setMessageSwitch('', JSON.stringify({ totalToggle: true, screenOnOff, packageName }));
  return { ...phone, devices, setForwarding };
}

// Each row holds the expected result, the app that sends the message and the step that sets up the
// condition.
it.each<[string, string, (phone: Awaited<ReturnType<typeof connectPhone>>) => unknown]>([
  [FORWARDED, 'Telegram', ({ setForwarding }) => setForwarding(false, 'sms', 'org.telegram.messenger')],
  ['not among the selected apps', 'Telegram', ({ setForwarding }) => setForwarding(false, 'sms')],
  ['not locked', 'Text messages', ({ setForwarding }) => setForwarding(true, 'sms')],
  [
    'no permission for text messages',
    'Text messages',
    ({ setForwarding, simulation }) => {
      // Has to come after `connectPhone`, which grants these permissions.
      simulation.phoneState.update({ permissions: [] });
      return setForwarding(false, 'sms');
    },
  ],
  [
    'no watch',
    'Text messages',
    ({ setForwarding, simulation }) =>
      setForwarding(false, 'sms').then(() => simulation.connections.disconnectAll()),
  ],
])(
  'reports whether a message reached the watch, or why not: "%s" (%s)',
  async (expectedResult, appName, prepare) => {
    const phone = await connectPhone('android');
    await prepare(phone);
    phone.actions.receiveMessage(appName);
    expect(phone.actions.getLastNoticeResult()).toContain(expectedResult);
    const notice = phone.simulation.findWatch(watchInfo.mac)?.state.value.notice;
    // A blocked message must leave no notice behind, so the title is expected to be undefined in
    // every case but the forwarded one.
    expect(notice?.title).toBe(expectedResult === FORWARDED ? appName : undefined);
  },
);

it('on iOS, forwards only notifications from apps that are selected on the watch', async () => {
  const { actions } = await connectPhone('ios');
  // Nothing calls `setForwarding` here, so the outcome rests on the selection that the watch has
  // after binding.
  actions.receiveMessage('Text messages');
  expect(actions.getLastNoticeResult()).toBe(FORWARDED);
  actions.receiveMessage('Line');
  expect(actions.getLastNoticeResult()).toContain('not among');
});

it('forwards calls only if the app listens for them and they are switched on', async () => {
  const { modules, devices, actions } = await connectPhone('android');
  actions.receiveCall();
  expect(actions.getLastNoticeResult()).toContain('does not listen');
  await modules.RNIotAppManager.startCallService();
  actions.receiveCall();
  expect(actions.getLastNoticeResult()).toBe(FORWARDED);
  await devices.setCallRemind('', false);
  actions.receiveCall();
  expect(actions.getLastNoticeResult()).toContain('switched off');
});
