import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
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
  const firstRequest = requestBluetoothAccess();
  await advanceTime();
  expect(getScreenText()).toBe(
    'QIV Watch needs nearby and location permission to search and set up new devices. | CANCEL | CONFIRM',
  );
  // The system's prompt appears whichever button the user taps.
  await tap('CANCEL');
  expect(await firstRequest).toEqual(blocker);
  expect(getScreenText()).toBe('');

  expect(await requestBluetoothAccess()).toEqual(blocker);
  await advanceTime();
  expect(getScreenText()).toBe(
    'Please allow nearby and location permission to search and set up new devices. | GOT IT | GO TO SETTINGS',
  );
  await tap('GO TO SETTINGS');
  expect(openSettings).toHaveBeenCalledTimes(1);

  setGranting('on');
  expect(await requestBluetoothAccess()).toBeUndefined();
  switchBluetooth('off');
  expect(await requestBluetoothAccess()).toBe('turnon_bluetooth');
  expect(getScreenText()).toBe('');
});

it('reports that the location is off only on phones that need it to find a watch', async () => {
  DataCache.getInstance().savePermissionsConfirmInfo({ locationAndNearby: true });
  switchBluetooth('on');
  jest.spyOn(Iot.devicesManager, 'isGpsEnabled').mockResolvedValue(false);
  for (const [osVersion, blocker] of [
    [30, 'gps_tip'],
    [31, undefined],
  ] as const) {
    jest.replaceProperty(phone, 'osVersion', osVersion);
    expect([await requestBluetoothAccess(), await checkBluetoothAccess()]).toEqual([blocker, blocker]);
  }
});

it('has no flag for the camera', () => {
  PermissionTips._changePermission('camera', 2);
  expect(PermissionTips._getPermission('camera')).toBeUndefined();
});
