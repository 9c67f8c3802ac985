/*
 * Checks what requestBluetoothAccess and checkBluetoothAccess report as the obstacle to a
 * connection, and which dialogs the user sees on the way. The first may open dialogs and system
 * prompts, while the second has to stay silent on Android. The simulated phone decides whether
 * permissions are granted, and the stored confirmation decides whether the explanation comes
 * first.
 */
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { systemServices } from '../../platform/systemServices';
import { pressControl, switchBluetooth } from '../testing';
import { checkBluetoothAccess, requestBluetoothAccess } from './bluetoothAccess';
import { PermissionTips } from './PermissionTips';

const setGranting = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants permissions', option);

beforeEach(() => {
  pressControl('Phone settings', 'Revoke all permissions');
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: false });
});

it('explains the permission once, and suggests the system settings only after another rejection', async () => {
  jest.useFakeTimers();
  renderScreen(() => null);
  const openSettings = jest.spyOn(Iot.appManager, 'goSettingPermission').mockResolvedValue(undefined);
  const blocker = { stringText: expect.stringContaining('nearby and location permission') };
  setGranting('off');
  // Not awaited yet, because the request stays pending until a button in the explanation is
  // tapped.
  const firstRequest = requestBluetoothAccess();
  await advanceTime();
  expect(getScreenText()).toBe(
    'QIV Watch needs nearby and location permission to search and set up new devices. | CANCEL | CONFIRM',
  );
  // The system's prompt appears whichever button the user taps.
  await tap('CANCEL');
  expect(await firstRequest).toEqual(blocker);
  expect(await checkBluetoothAccess()).toEqual(blocker);
  // The user has just seen the explanation, so the first rejection doesn't bring up the tip about
  // the settings.
  expect(getScreenText()).toBe('');

  // The result arrives without a tap, because the tip is opened without waiting for its answer.
  expect(await requestBluetoothAccess()).toEqual(blocker);
  await advanceTime();
  expect(getScreenText()).toBe(
    'Please allow nearby and location permission to search and set up new devices. | GOT IT | GO TO SETTINGS',
  );
  await tap('GO TO SETTINGS');
  expect(openSettings).toHaveBeenCalledTimes(1);

  setGranting('on');
  expect(await requestBluetoothAccess()).toBeUndefined();
  // The switch is checked last, so this reason appears only once the permissions are granted.
  switchBluetooth('off');
  expect(await requestBluetoothAccess()).toBe('turnon_bluetooth');
  expect(getScreenText()).toBe('');
});

it('reports that the location is off only on phones that need it to find a watch', async () => {
  // With the explanation already confirmed, no dialog holds up the calls below.
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
  switchBluetooth('on');
  jest.spyOn(Iot.devicesManager, 'isGpsEnabled').mockResolvedValue(false);
  for (const [os, osVersion, blocker] of [
    ['android', 30, 'gps_tip'],
    ['android', 31, undefined],
    ['ios', 17, undefined],
  ] as const) {
    jest.replaceProperty(phone, 'os', os);
    jest.replaceProperty(phone, 'osVersion', osVersion);
    // The order matters. The request runs first and obtains the permissions that were revoked
    // before the test; on Android 31 the check only reads them.
    expect([await requestBluetoothAccess(), await checkBluetoothAccess()]).toEqual([blocker, blocker]);
  }
});

it('waits on Android 11 until the user has answered the request for the location', async () => {
  jest.useFakeTimers();
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
  jest.replaceProperty(phone, 'osVersion', 30);
  // A promise that never settles stands for a prompt the user hasn't answered. Unlike the status
  // queries, this request has no timeout in requestBluetoothAccess, so the result must stay
  // pending too.
  const prompt = jest.spyOn(systemServices, 'requestPermissions').mockReturnValue(new Promise(() => {}));
  const onEnd = jest.fn();
  void requestBluetoothAccess().then(onEnd);
  await advanceTime();
  expect(prompt.mock.lastCall?.[0]).toContain('ACCESS_FINE_LOCATION');
  expect(onEnd).not.toHaveBeenCalled();
});

it('treats Bluetooth as off if the phone cannot say whether it is on', async () => {
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
  // A rejection differs from a missing response: after a timeout Bluetooth counts as on, but an
  // error is thrown again and ends up as the key for Bluetooth being off.
  jest.spyOn(Iot.devicesManager, 'getBleSwitchStatus').mockRejectedValue(new Error('busy'));
  for (const getBlocker of [requestBluetoothAccess, checkBluetoothAccess])
    expect(await getBlocker()).toBe('turnon_bluetooth');
});

it('has no flag for the camera', () => {
  // The camera isn't among the stored flags, so setting it is ignored instead of adding an entry.
  PermissionTips._changePermission('camera', 2);
  expect(PermissionTips._getPermission('camera')).toBeUndefined();
});
