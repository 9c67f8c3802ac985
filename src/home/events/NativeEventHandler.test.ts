/*
 * Emits events through the shared appEvents and checks what NativeEventHandler makes of them:
 * calls on mocked services, the home screen's battery level, the navigation and the removal of a
 * stored setting. startListening() connects a new handler to a new home screen and returns the
 * services to inspect. The home screen stays in a module variable so that afterEach can unmount
 * it. Otherwise its listeners would still react in the tests that follow.
 */
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { EventPayloads } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { type Phone, phone } from '../../platform/phone';
import { StorageUtils } from '../../platform/StorageUtils';
import { createMockServices, createTestHomeScreen } from '../testing';
import { NativeEventHandler } from './NativeEventHandler';

let homeScreen: ReturnType<typeof createTestHomeScreen>;

function startListening() {
  homeScreen = createTestHomeScreen();
  const services = createMockServices();
  new NativeEventHandler(homeScreen, services)._onConnectEventEmitter();
  return services;
}

const emitDeviceEvent = (event: EventPayloads['DeviceBaseEvent']) => appEvents.emit('DeviceBaseEvent', event);
const emitLoginEvent = (notice: object) => appEvents.emit('LoginEvent', { value: JSON.stringify(notice) });
const emitPushEvent = (category: EventPayloads['UmpushEvent']['category'], message: string) =>
  appEvents.emit('UmpushEvent', { category, message });

/**
 * The handlers read phone.os when an event arrives, so it has to be set before the event is
 * emitted, not necessarily before the handler is created.
 */
function setPhoneOs(os: Phone['os']) {
  jest.replaceProperty(phone, 'os', os);
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  TouchFilter.timeMap.clear();
});

afterEach(() => homeScreen.onUnmount());

it.each([
  ['86', '["0102",null,"0304"]', ['0102', '0304']],
  ['341', '["0102"]', ['0102']],
  ['86', '[]', undefined],
  ['86', '[null]', undefined],
  ['86', 'null', undefined],
  ['86', '["01', undefined],
  ['086', '["0102"]', undefined],
  ['89', '["0102"]', undefined],
])('passes event %s with the value %s to the cards as %j', (category, value, expectedRecords) => {
  const services = startListening();
  emitDeviceEvent({ category, value });
  // Cases without expected records leave this undefined, which then means no call at all rather
  // than a call with an empty list.
  const records = expectedRecords?.map((functionData) => ({ functionId: category, functionData }));
  expect(services.cardRecords._onRefreshWatchData.mock.calls).toEqual(records ? [[records, false]] : []);
});

it("uploads the watch's records, and reloads the workouts after the phone has uploaded one", () => {
  const services = startListening();
  emitDeviceEvent({ category: 'endUpload' });
  expect(services.recordSync.uploadRecords).toHaveBeenCalledTimes(1);
  appEvents.emit('PhoneWorkoutUploaded');
  // The single call shows that endUpload by itself refreshes no cards. 87 is the value of
  // RecordType.workout.
  expect(services.cardQueries.refreshCards.mock.calls).toEqual([[[87, 'training load']]]);
});

it('checks the time of the watch whenever the watch sends something, because the display may be off for hours', () => {
  const services = startListening();
  emitDeviceEvent({ category: 'battery', battery: '13' });
  // The battery event is just an example here. The handler leaves out only the category
  // currentHeart.
  expect(services.timeSync.sendTimeAfterClockChange).toHaveBeenCalledTimes(1);
});

it("handles the watch's battery level, and its requests for the weather and heart rate statistics", () => {
  const services = startListening();
  emitDeviceEvent({ category: 'weather_language', value: 'zh_Hant_TW\0' });
  emitDeviceEvent({ category: 'weather' });
  emitDeviceEvent({ category: 'battery', battery: '13' });
  appEvents.emit('HeartRateEvent', { category: 'HeartRate' });
  // Only the first underscore becomes a hyphen, and the trailing NUL is removed. The plain weather
  // request passes no language, hence the empty argument list.
  expect(services.weatherSync._onGetWeather.mock.calls).toEqual([['zh-hant_tw'], []]);
  expect(homeScreen.battery).toBe(19);
  expect(services.heartRateSync._onSyncHeartRate).toHaveBeenCalledTimes(1);
});

it('checks on every screen change whether the user has logged in on another phone, while the push connection is down', () => {
  const services = startListening();
  const checkLogin = services.sessionMonitor._onCheckClientIdIsNew;
  // The connection status starts as '0', which counts as connected, so this screen change triggers
  // no check.
  emitLoginEvent({ intent: 'Navigation/NAVIGATE' });
  expect(checkLogin).not.toHaveBeenCalled();
  emitLoginEvent({ intent: 'MQTT_STATUS', status: 1 });
  emitLoginEvent({ intent: 'Navigation/SET_PARAMS' });
  emitLoginEvent({ intent: 'Navigation/BACK' });
  expect(checkLogin).toHaveBeenCalledTimes(1);
  emitLoginEvent({ intent: 'MQTT_STATUS', status: 0 });
  emitLoginEvent({ intent: 'Navigation/BACK' });
  expect(checkLogin).toHaveBeenCalledTimes(1);
});

const createTagJson = (tag: string) => JSON.stringify({ tag });

// On Android the message is parsed twice: first the outer JSON, then the JSON string in its
// "custom" field. On iOS the outer object holds the tag itself. Without a known tag there is no
// logout.
it.each<[Phone['os'], string, object | undefined]>([
  ['android', JSON.stringify({ custom: createTagJson('remote_login') }), { loginOut: true }],
  ['android', JSON.stringify({ custom: createTagJson('change_password') }), { psdOut: true }],
  ['android', JSON.stringify({ custom: createTagJson('other') }), undefined],
  ['android', createTagJson('remote_login'), undefined],
  ['ios', createTagJson('change_password'), { psdOut: true }],
  ['ios', 'no JSON', undefined],
])('on %s, the push message %s gives the reason %j for a logout', (os, message, reason) => {
  setPhoneOs(os);
  const services = startListening();
  emitPushEvent('NOTIFY_MSG', message);
  expect(services.sessionMonitor._onLogoutFuc.mock.calls).toEqual(reason ? [[reason]] : []);
});

it('logs the user out after a login on another phone', () => {
  const services = startListening();
  emitLoginEvent({ intent: 'REPEAT_LOGIN' });
  // Text that can't be parsed is ignored, so the one expected call stems from REPEAT_LOGIN.
  appEvents.emit('LoginEvent', { value: 'no JSON' });
  expect(services.sessionMonitor._onLogoutFuc.mock.calls).toEqual([[{ loginOut: true }]]);
});

it('opens the login when the session has expired', () => {
  startListening();
  appEvents.emit('SessionExpired');
  expect(homeScreen.navigation.navigate.mock.calls).toEqual([['Auth']]);
});

it('registers a push token at most once in two seconds, and accepts taps in the meantime', () => {
  const services = startListening();
  for (const token of ['first', 'second', 'third']) {
    emitPushEvent('INIT_TOKEN', token);
    // Tokens are filtered under their own key. With a shared key, the token accepted just before
    // would cause this tap to be refused.
    expect(TouchFilter.filter()).toBe(true);
    jest.advanceTimersByTime(1500);
  }
  // 'second' comes 1500 ms after 'first' and is dropped. 'third' comes 3000 ms after 'first', and
  // a dropped token doesn't restart the interval.
  expect(services.sessionMonitor._onDevicePush.mock.calls).toEqual([
    [7, 'first'],
    [7, 'third'],
  ]);
});

it.each<[Phone['os'], object, boolean]>([
  ['android', { status: '00' }, true],
  ['android', { status: '12' }, false],
  ['android', { battery: '3', result: 0, value: '1,2,3,' }, false],
  ['ios', { dialId: 0, status: 5 }, true],
  ['ios', { dialId: 4 }, false],
])('on %s, %j means that the watch shows a built-in face: %s', (os, event, isBuiltInFace) => {
  setPhoneOs(os);
  const removeSetting = jest.spyOn(StorageUtils.getInstance(), '_remove').mockImplementation();
  startListening();
  appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', ...event });
  expect(removeSetting.mock.calls).toEqual(isBuiltInFace ? [['DIAL']] : []);
});

it('ignores all events after the home tab is closed', () => {
  const services = startListening();
  // afterEach unmounts the same home screen again, so onUnmount has to tolerate a second call.
  homeScreen.onUnmount();
  emitDeviceEvent({ category: 'endUpload' });
  emitLoginEvent({ intent: 'REPEAT_LOGIN' });
  expect(services.recordSync.uploadRecords).not.toHaveBeenCalled();
  expect(services.sessionMonitor._onLogoutFuc).not.toHaveBeenCalled();
});
