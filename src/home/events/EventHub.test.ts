/*
 * Drives EventHub through the shared appEvents emitter and checks which mocked parts are called,
 * and with what. A test builds a connected hub, emits events in the shape of the native layer's
 * and reads the calls that the parts have recorded. The home is kept in a module variable because
 * afterEach has to unmount it: the emitter outlives a test, and a hub left connected would also
 * hear the next test's events.
 */
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { EventPayloads } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { mockedParts, testHome } from '../testing';
import { EventHub } from './EventHub';

let home: ReturnType<typeof testHome>;

function hub() {
  home = testHome();
  const parts = mockedParts();
  new EventHub(home, parts)._onConnectEventEmitter();
  return parts;
}

const report = (event: EventPayloads['DeviceBaseEvent']) => appEvents.emit('DeviceBaseEvent', event);
const login = (notice: object) => appEvents.emit('LoginEvent', { value: JSON.stringify(notice) });
const push = (category: EventPayloads['UmpushEvent']['category'], message: string) =>
  appEvents.emit('UmpushEvent', { category, message });

function onPhone(kind: Phone['kind']) {
  jest.replaceProperty(phone, 'kind', kind);
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  // The filter's times are static and would carry over, so a token accepted in one test could
  // block the first token of the next.
  TouchFilter.timeMap.clear();
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  // This also puts back phone.kind, which onPhone replaces.
  jest.restoreAllMocks();
});

// Categories are compared as exact strings, so '086' does not count as '86'. Null entries are
// dropped from a list. If nothing remains, or the value is broken JSON or no array, the cards are
// not called at all.
it.each([
  ['86', '["0102",null,"0304"]', ['0102', '0304']],
  ['341', '["0102"]', ['0102']],
  ['86', '[]', undefined],
  ['86', '[null]', undefined],
  ['86', 'null', undefined],
  ['86', '["01', undefined],
  ['086', '["0102"]', undefined],
  ['89', '["0102"]', undefined],
])('records of category %s, %s, reach the cards as %j', (category, value, texts) => {
  const parts = hub();
  report({ category, value });
  const records = texts?.map((functionData) => ({ functionId: category, functionData }));
  expect(parts.cards._onRefreshWatchData.mock.calls).toEqual(records ? [[records, false]] : []);
});

it('uploads what the watch has reported, and asks for the workouts anew once one of the phone is in the cloud', () => {
  const parts = hub();
  report({ category: 'endUpload' });
  expect(parts.records.upload).toHaveBeenCalledTimes(1);
  appEvents.emit('PhoneWorkoutUploaded');
  expect(parts.queries.refresh.mock.calls).toEqual([[[87, 'training load']]]);
});

it('answers what the watch asks for', () => {
  const parts = hub();
  report({ category: 'weather_language', value: 'zh_Hant_TW\0' });
  report({ category: 'weather' });
  report({ category: 'battery', battery: '13' });
  appEvents.emit('HeartRateEvent', { category: 'HeartRate' });
  expect(parts.weather._onGetWeather.mock.calls).toEqual([['zh-hant_tw'], []]);
  // The level arrives as hex text: '13' is 1 * 16 + 3 = 19.
  expect(home.battery).toBe(19);
  expect(parts.days._onSyncHeartRate).toHaveBeenCalledTimes(1);
});

it('asks for a login elsewhere with every page while the push link is down', () => {
  const parts = hub();
  const checks = parts.session._onCheckClientIdIsNew;
  login({ intent: 'Navigation/NAVIGATE' });
  expect(checks).not.toHaveBeenCalled();
  login({ intent: 'MQTT_STATUS', status: 1 });
  // SET_PARAMS is not among the navigation intents, so of these two notices only BACK leads to a
  // check.
  login({ intent: 'Navigation/SET_PARAMS' });
  login({ intent: 'Navigation/BACK' });
  expect(checks).toHaveBeenCalledTimes(1);
  login({ intent: 'MQTT_STATUS', status: 0 });
  login({ intent: 'Navigation/BACK' });
  expect(checks).toHaveBeenCalledTimes(1);
});

const tagged = (tag: string) => JSON.stringify({ tag });

// Android nests the tag in a second JSON string under "custom", while iOS has it at the top level.
// A top-level tag on Android is therefore ignored, just like an unknown tag.
it.each<[Phone['kind'], string, object | undefined]>([
  ['android', JSON.stringify({ custom: tagged('remote_login') }), { loginOut: true }],
  ['android', JSON.stringify({ custom: tagged('change_password') }), { psdOut: true }],
  ['android', JSON.stringify({ custom: tagged('other') }), undefined],
  ['android', tagged('remote_login'), undefined],
  ['ios', tagged('change_password'), { psdOut: true }],
  ['ios', 'no JSON', undefined],
])('on %s the pushed message %s ends the session with %j', (kind, message, reason) => {
  onPhone(kind);
  const parts = hub();
  push('NOTIFY_MSG', message);
  expect(parts.session._onLogoutFuc.mock.calls).toEqual(reason ? [[reason]] : []);
});

it('ends the session when the account is signed in elsewhere', () => {
  const parts = hub();
  login({ intent: 'REPEAT_LOGIN' });
  appEvents.emit('LoginEvent', { value: 'no JSON' });
  expect(parts.session._onLogoutFuc.mock.calls).toEqual([[{ loginOut: true }]]);
});

it('registers a push token at most once in two seconds', () => {
  const parts = hub();
  // The tokens come at 0, 1500 and 3000 ms. The second is refused. The third passes because the
  // interval counts from the last accepted token, 3000 ms earlier, and not from the refused one.
  for (const token of ['first', 'second', 'third']) {
    push('INIT_TOKEN', token);
    jest.advanceTimersByTime(1500);
  }
  expect(parts.session._onDevicePush.mock.calls).toEqual([
    [7, 'first'],
    [7, 'third'],
  ]);
});

// Android events are judged by status and iOS events by dialId, so dialId 0 counts despite status
// 5. '00' is 0 as a number, and an event without the field removes nothing.
it.each<[Phone['kind'], object, boolean]>([
  ['android', { status: '00' }, true],
  ['android', { status: '12' }, false],
  ['android', { battery: '3', result: 0, value: '1,2,3,' }, false],
  ['ios', { dialId: 0, status: 5 }, true],
  ['ios', { dialId: 4 }, false],
])('on %s the face %j is one of the watch itself: %s', (kind, event, isOwn) => {
  onPhone(kind);
  const removed = jest.spyOn(StorageUtils.getInstance(), '_remove').mockImplementation();
  hub();
  appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', ...event });
  expect(removed.mock.calls).toEqual(isOwn ? [['DIAL']] : []);
});

it('hears nothing any more once the home tab is closed', () => {
  const parts = hub();
  home.onUnmount();
  report({ category: 'endUpload' });
  login({ intent: 'REPEAT_LOGIN' });
  expect(parts.records.upload).not.toHaveBeenCalled();
  expect(parts.session._onLogoutFuc).not.toHaveBeenCalled();
});
