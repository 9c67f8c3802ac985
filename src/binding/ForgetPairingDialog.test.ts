/*
 * Renders the dialog once per platform and checks which settings each button opens. Both ways of
 * opening settings are replaced by functions that write to one list, so a single comparison shows
 * that the right one ran and the other didn't.
 */
import { fireEvent } from '@testing-library/react';
import { createElement } from 'react';
import { Linking } from 'react-native';
import { findElement, getScreenText, renderScreen, tap } from '../app/navigation/screenTesting';
import { Router } from '../platform/native/Router';
import { phone } from '../platform/phone';
import { ForgetPairingDialog } from './ForgetPairingDialog';

/** False during the tap that opens the settings, because browsers always simulate the Android version. */
let mockIsBrowser = true;
// A getter, so that each read of isBrowser sees the current value of the flag. A plain property
// would keep the value from when the mock was created.
jest.mock('../app/widgets/isBrowser', () => ({
  get isBrowser() {
    return mockIsBrowser;
  },
}));

it.each([
  ['android', ['Bluetooth settings']],
  ['ios', ['App-prefs:Bluetooth']],
] as const)(
  'opens the Bluetooth settings of the phone (%s) only if the user wants to remove the pairing now',
  async (os, expectedSettings) => {
    jest.useFakeTimers();
    const osMock = jest.replaceProperty(phone, 'os', os);
    const openedSettings: string[] = [];
    jest
      .spyOn(Router, 'pushOpenBluetoothSetting')
      .mockImplementation(() => void openedSettings.push('Bluetooth settings'));
    jest.spyOn(Linking, 'openURL').mockImplementation(async (url) => void openedSettings.push(url));
    const onClose = jest.fn();
    renderScreen(() => createElement(ForgetPairingDialog, { show: true, onClose }));
    expect(getScreenText()).toBe(
      'Please go to the Bluetooth settings and forget this device | GOT IT | GO TO SETTINGS',
    );
    await tap('GOT IT');
    expect([onClose.mock.calls.length, openedSettings]).toEqual([1, []]);
    mockIsBrowser = false;
    // The click handler runs synchronously inside fireEvent, so the flag can be set back on the
    // next line.
    fireEvent.click(findElement('GO TO SETTINGS'));
    mockIsBrowser = true;
    // The count is cumulative: one call from GOT IT and a second because opening the settings
    // closes the dialog too.
    expect([onClose.mock.calls.length, openedSettings]).toEqual([2, expectedSettings]);
    osMock.restore();
  },
);
