import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { Iot } from '../../platform/native/Iot';
import { pressControl, switchBluetooth } from '../testing';
import { requestBluetoothAccess } from './bluetoothAccess';
import { PermissionTips } from './PermissionTips';

const setGranting = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants permissions', option);

afterEach(() => jest.useRealTimers());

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

it('has no flag for the camera', () => {
  PermissionTips._changePermission('camera', 2);
  expect(PermissionTips._getPermission('camera')).toBeUndefined();
});
