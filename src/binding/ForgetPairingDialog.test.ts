import { createElement } from 'react';
import { getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { Router } from '../platform/native/Router';
import { ForgetPairingDialog } from './ForgetPairingDialog';

it('opens the Bluetooth settings only if the user wants to remove the pairing now', async () => {
  jest.useFakeTimers();
  const openSettings = jest.spyOn(Router, 'pushOpenBluetoothSetting').mockImplementation();
  const onClose = jest.fn();
  renderScreen(() => createElement(ForgetPairingDialog, { show: true, onClose }));
  expect(getScreenText()).toBe(
    'Please go to the Bluetooth settings and forget this device | GOT IT | GO TO SETTINGS',
  );
  await tap('GOT IT');
  expect([onClose.mock.calls.length, openSettings.mock.calls.length]).toEqual([1, 0]);
  await tap('GO TO SETTINGS');
  expect([onClose.mock.calls.length, openSettings.mock.calls.length]).toEqual([2, 1]);
});
