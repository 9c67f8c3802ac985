/*
 * Drives the Bluetooth permission check against the simulated phone and counts the dialogs through
 * a handler that declines each one, so every step builds on the refusals before it.
 */
import { type ConfirmDialog, setConfirmHandler } from '../../platform/confirmDialog';
import { pressControl, switchBluetooth } from '../testing';
import { findObstacle } from './bluetoothPermission';
import { PermissionTips } from './PermissionTips';

const ask = jest.fn(async (_question: ConfirmDialog) => false);
setConfirmHandler((question) => ask(question));

const grant = (option: 'on' | 'off') => pressControl('Phone settings', 'Grants what the app asks', option);
const settle = () => new Promise((resolve) => setTimeout(resolve, 50));

it('explains the permission once, and leads to the settings only after a later refusal', async () => {
  const refusal = { stringText: expect.stringContaining('nearby and location permission') };
  grant('off');
  expect(await findObstacle()).toEqual(refusal);
  // Gives the dialog time to reach the handler before the calls are counted.
  await settle();
  expect(ask).toHaveBeenCalledTimes(1);

  expect(await findObstacle()).toEqual(refusal);
  await settle();
  expect(ask).toHaveBeenCalledTimes(2);
  expect(ask).toHaveBeenLastCalledWith(expect.objectContaining({ rightTitle: 'GO TO SETTINGS' }));

  grant('on');
  expect(await findObstacle()).toBeUndefined();
  switchBluetooth('off');
  expect(await findObstacle()).toBe('turnon_bluetooth');
  // Still 2: neither the granted permission nor the switched-off Bluetooth has opened a dialog.
  expect(ask).toHaveBeenCalledTimes(2);
});

it('holds no tip back for the camera', () => {
  PermissionTips._changePermission('camera', 2);
  // In `getPermission`, a stored 2 suppresses the settings tip once. The camera doesn't keep the
  // value, so that branch is not taken for it.
  expect(PermissionTips._getPermission('camera')).toBeUndefined();
});
