/*
 * Runs the permission screen against a simulated phone and checks which permissions it requests,
 * which switches are on and when it sends the user to the phone's settings. Each test opens the
 * screen with all permissions revoked, taps rows by their title, and then reads the screen as one
 * text with its parts separated by " | ". Time is faked, so a test has to advance it for pending
 * work to finish and for a second tap on the same row to count.
 */
import { act, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
import { pressControl } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { setAppState } from '../../platform/testing';
import { PermissionListScreenView } from './PermissionListScreenView';

async function openScreen() {
  // Has to come before rendering, because the screen reads the permissions as soon as it is
  // mounted.
  pressControl('Phone settings', 'Revoke all permissions');
  renderScreen(PermissionListScreenView, { mac: '' });
  await advanceTime();
}

/** Returns the titles of the rows whose switch is on. */
function getGrantedPermissions(): string[] {
  const texts = getScreenText().split(' | ');
  // Each row adds three parts to the text: title, description and state. The state is therefore
  // two places after its title.
  return texts.filter((_, index) => texts[index + 2] === 'on');
}

beforeEach(() => {
  jest.useFakeTimers();
});
// One test switches this off, and the simulated phone would otherwise keep rejecting requests in
// the tests after it.
afterEach(() => pressControl('Phone settings', 'Grants permissions', 'on'));

it('requests the background location only after access to the location was granted', async () => {
  const request = jest.spyOn(systemServices, 'requestPermissions');
  await openScreen();
  await tap('Location');
  // Two separate calls are expected: the background location is left out of the first one and
  // follows once that is granted.
  expect(request.mock.calls).toEqual([
    [['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION']],
    [['ACCESS_BACKGROUND_LOCATION']],
  ]);
  // Nearby devices stays off although it shares the location permissions, because its Bluetooth
  // permissions weren't requested. Notifications is on without a request, since its state comes
  // from a separate check.
  expect(getGrantedPermissions()).toEqual(['Location', 'Notifications']);
});

it('ignores permissions that Android 9 does not have', async () => {
  // API level 28 is below the first level of the background location and physical activity (29)
  // and of the Bluetooth permissions (31).
  const replacedVersion = jest.replaceProperty(phone, 'osVersion', 28);
  const request = jest.spyOn(systemServices, 'requestPermissions');
  await openScreen();
  // Physical activity has no permission left to check at this level, and an empty list counts as
  // granted.
  expect(getGrantedPermissions()).toEqual(['Physical activity', 'Notifications']);
  await tap('Location');
  expect(request.mock.calls).toEqual([[['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION']]]);
  // Without the Bluetooth permissions, Nearby devices needs only the two location permissions, so
  // one tap turns on both rows.
  expect(getGrantedPermissions()).toEqual([
    'Location',
    'Nearby devices',
    'Physical activity',
    'Notifications',
  ]);
  // Later tests expect requests for the Bluetooth permissions, which the screen makes only from
  // API level 31.
  replacedVersion.restore();
});

it('shows the permissions even if the phone does not return whether the app has access to notifications', async () => {
  // The promise never settles, so only the timeout in the screen can end the wait. The rows are
  // set after both checks are done, and without the timeout none would appear.
  const isNotificationOpenning = jest
    .spyOn(Iot.devicesManager, 'isNotificationOpenning')
    .mockReturnValue(new Promise(() => {}));
  await openScreen();
  await advanceTime(15_000);
  // All eight rows are off, including Notifications, because a timeout counts as no access.
  expect(getScreenText().match(/ \| off/g)).toHaveLength(8);
  isNotificationOpenning.mockRestore();
});

it('says what each permission is for, and requests it', async () => {
  const request = jest.spyOn(systemServices, 'requestPermissions');
  await openScreen();
  // The pattern removes each state together with the separator after it, which leaves one title
  // and description per piece. The heading stays attached to the first piece, and the last one is
  // empty because the text ends with a state.
  expect(getScreenText().split(/ \| (?:on|off)(?: \| )?/)).toEqual([
    'PERMISSION MANAGEMENT | SMS | Please allow SMS permission to synchronize your messages to your watch.',
    'Contacts | Please allow contacts permission to synchronize your contacts to your watch.',
    'Call logs | Please allow call logs permission to synchronize your recent call history to your watch.',
    'Camera | Please allow camera permission to scan QR codes for setting up new devices, and take pictures for your profile.',
    'Location | Please allow location permission to record your running route for your workout data.',
    'Nearby devices | Please allow nearby and location permission to search and set up new devices.',
    'Physical activity | Please allow physical activity permission to count your steps during a workout.',
    "Notifications | Please allow notification permission to show your phone's notifications on your watch.",
    '',
  ]);
  // These taps can follow each other closely, because the touch filter works separately for each
  // permission.
  await tap('SMS', 'Contacts', 'Call logs', 'Nearby devices', 'Physical activity');
  expect(request.mock.calls).toEqual([
    [['READ_SMS', 'RECEIVE_SMS']],
    [['READ_CONTACTS']],
    [['READ_CALL_LOG']],
    [['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION', 'BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN']],
    [['ACTIVITY_RECOGNITION']],
  ]);
});

it('requests a permission once after a double tap', async () => {
  const request = jest.spyOn(systemServices, 'requestPermissions');
  await openScreen();
  // The clicks come with no time between them. The second one on Camera falls within the filter's
  // 1000 ms and is dropped, while Contacts has its own filter key and goes through.
  for (const title of ['Camera', 'Camera', 'Contacts']) fireEvent.click(findElement(title));
  await advanceTime();
  expect(request.mock.calls).toEqual([[['CAMERA']], [['READ_CONTACTS']]]);
});

it('refers the user to the phone settings once the phone no longer shows the permission prompt', async () => {
  await openScreen();
  pressControl('Phone settings', 'Grants permissions', 'off');
  await tap('Camera');
  // The first rejection only leaves the switch off. The dialog appears when a request is reported
  // as blocked, which happens on the second tap.
  expect(getScreenText()).toMatch(/^PERMISSION MANAGEMENT/);
  // Lets the touch filter expire, or the second tap on Camera would be ignored.
  await advanceTime();
  await tap('Camera');
  expect(getScreenText()).toBe(
    'Camera permission is disabled | Please turn on the Camera permission in your phone\'s "Settings > Apps > QIV Watch" | GOT IT | GO TO SETTINGS',
  );
  const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission');
  await tap('GOT IT');
  // GOT IT just closes the dialog: the permission is unchanged and the settings weren't opened.
  expect([getGrantedPermissions(), openSettings.mock.calls]).toEqual([['Notifications'], []]);
  await advanceTime();
  await tap('Camera');
  pressControl('Phone settings', 'Grants permissions', 'on');
  await tap('GO TO SETTINGS');
  expect(openSettings).toHaveBeenCalledTimes(1);
  // The user changes the permission there, and returns to the app.
  await advanceTime(2000);
  // Coming back to the foreground makes the screen read all permissions again, so Camera turns on
  // without another tap.
  act(() => setAppState('active'));
  await advanceTime();
  expect(getGrantedPermissions()).toEqual(['Camera', 'Notifications']);
});

it('refers the user to the phone settings to revoke a permission, or access to notifications', async () => {
  // The mocks have to return promises, because the screen attaches a catch handler to the result.
  const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission').mockResolvedValue('');
  const openNotificationSettings = jest.spyOn(Iot.devicesManager, 'openNotification').mockResolvedValue('');
  await openScreen();
  await tap('Contacts');
  await advanceTime();
  // The first tap granted the permission. The app can't revoke it, so this tap opens the dialog
  // instead of sending a request.
  await tap('Contacts');
  expect(getScreenText()).toMatch(/^Turn off Contacts permission/);
  await tap('GO TO SETTINGS');
  expect([openSettings.mock.calls.length, openNotificationSettings.mock.calls.length]).toEqual([1, 0]);
  // Access to notifications has its own settings page, so the other method is called this time and
  // the first count stays at 1.
  await tap('Notifications', 'GO TO SETTINGS');
  expect([openSettings.mock.calls.length, openNotificationSettings.mock.calls.length]).toEqual([1, 1]);
});
