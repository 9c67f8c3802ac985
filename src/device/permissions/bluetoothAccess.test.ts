import { type ConfirmDialogTexts, setConfirmHandler } from '../../platform/confirmDialog';
import { pressControl, switchBluetooth } from '../testing';
import { requestBluetoothAccess } from './bluetoothAccess';
import { PermissionTips } from './PermissionTips';

const onConfirmDialog = jest.fn(async (_dialog: ConfirmDialogTexts) => false);
setConfirmHandler((dialog) => onConfirmDialog(dialog));

const setGranting = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants permissions', option);
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 50));

it('explains the permission once, and suggests the system settings only after another rejection', async () => {
  const blocker = { stringText: expect.stringContaining('nearby and location permission') };
  setGranting('off');
  expect(await requestBluetoothAccess()).toEqual(blocker);
  await waitForUpdates();
  expect(onConfirmDialog).toHaveBeenCalledTimes(1);

  expect(await requestBluetoothAccess()).toEqual(blocker);
  await waitForUpdates();
  expect(onConfirmDialog).toHaveBeenCalledTimes(2);
  expect(onConfirmDialog).toHaveBeenLastCalledWith(expect.objectContaining({ rightTitle: 'GO TO SETTINGS' }));

  setGranting('on');
  expect(await requestBluetoothAccess()).toBeUndefined();
  switchBluetooth('off');
  expect(await requestBluetoothAccess()).toBe('turnon_bluetooth');
  expect(onConfirmDialog).toHaveBeenCalledTimes(2);
});

it('has no flag for the camera', () => {
  PermissionTips._changePermission('camera', 2);
  expect(PermissionTips._getPermission('camera')).toBeUndefined();
});
