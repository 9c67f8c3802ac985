/*
 * Exercises the reasons for which a notice stays on the phone, through the same steps a person
 * would take in the panel. `ready` binds a watch and grants the permissions; a test then alters
 * one condition, triggers a message or call and compares what `lastNotice` says. Order matters in
 * the call test, where each step removes or adds one obstacle on the same phone.
 */
import { WATCH_MODELS, type WatchModel } from '../watch/models';
import { bind, startPhone } from './testing';

const [, model] = WATCH_MODELS as [WatchModel, WatchModel];
const REACHED = 'reached the watch';

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
});
afterEach(() => {
  // Puts the real clock back, so that the fixed time doesn't carry over into later code.
  jest.useRealTimers();
});

async function ready(kind: 'android' | 'ios') {
  const phone = startPhone(kind);
  await bind(phone, model);
  // Without these, Android cases would stop at a missing permission before they got to the
  // condition under test.
  phone.simulation.phone.change({
    permissions: ['READ_SMS', 'RECEIVE_SMS', 'READ_PHONE_STATE', 'READ_CALL_LOG'],
  });
  const devices = phone.modules.RNIotDevicesManager;
  // Resolves once the switches are stored, so callers await it before a message arrives.
  const forward = (screenOnOff: boolean, ...packageName: string[]) =>
    devices.setMessageSwitch('', JSON.stringify({ totalToggle: true, screenOnOff, packageName }));
  return { ...phone, devices, forward };
}

it.each<[string, string, (phone: Awaited<ReturnType<typeof ready>>) => unknown]>([
  [REACHED, 'Telegram', ({ forward }) => forward(false, 'sms', 'org.telegram.messenger')],
  ['not among the chosen apps', 'Telegram', ({ forward }) => forward(false, 'sms')],
  ['not locked', 'Text messages', ({ forward }) => forward(true, 'sms')],
  [
    'may not read text messages',
    'Text messages',
    ({ forward, simulation }) => {
      // Only the permissions go; 'sms' is still chosen below, which leaves the permission as the
      // one obstacle.
      simulation.phone.change({ permissions: [] });
      return forward(false, 'sms');
    },
  ],
  [
    'no watch',
    'Text messages',
    ({ forward, simulation }) => forward(false, 'sms').then(() => simulation.links.closeAll()),
  ],
])('a message: %s (%s)', async (outcome, app, prepare) => {
  const phone = await ready('android');
  await prepare(phone);
  phone.happenings.receiveMessage(app);
  // Compares a part of the text, because an obstacle is wrapped in a longer sentence: "stayed on
  // the phone, because …".
  expect(phone.happenings.lastNotice()).toContain(outcome);
  const shown = phone.simulation.watchNamed(model.mac)?.state.value.notice;
  // The notice's title is the name of the app, so this also shows that the right message arrived.
  expect(shown?.title).toBe(outcome === REACHED ? app : undefined);
});

it('lets the watch pick from the notices of an iOS phone', async () => {
  const { happenings } = await ready('ios');
  happenings.receiveMessage('Text messages');
  expect(happenings.lastNotice()).toBe(REACHED);
  happenings.receiveMessage('Line');
  expect(happenings.lastNotice()).toContain('not among');
});

it('tells of calls once the app listens for them and the wearer wants to know', async () => {
  // The permissions are already granted, so the service that listens for calls is the first
  // obstacle, and the reminder switch the next.
  const { modules, devices, happenings } = await ready('android');
  happenings.receiveCall();
  expect(happenings.lastNotice()).toContain('does not listen');
  await modules.RNIotAppManager.startCallService();
  happenings.receiveCall();
  expect(happenings.lastNotice()).toBe(REACHED);
  await devices.setCallRemind('', false);
  happenings.receiveCall();
  expect(happenings.lastNotice()).toContain('switched off');
});
