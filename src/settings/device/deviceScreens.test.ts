/*
 * Tests the page about the watch and the page that sends GPS data, with the calls to the watch
 * replaced by mocks. The first group checks which source each value comes from, before and after
 * the watch answers. The second reports progress and then ends the transfer in three ways, each of
 * which must close the page once.
 */
import { act } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen } from '../../app/navigation/screenTesting';
import { saveCatalogue } from '../../cloud/productCatalogue';
import { ConfigDeviceEpoPresence } from '../../device/ConfigDeviceEpoPresence';
import { saveAboutDevicesInfo } from '../../device/deviceInfo';
import { WATCH } from '../../device/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { AboutDeviceScreenView } from './about/AboutDeviceScreenView';
import { EpoSendingScreenView } from './gps/EpoSendingScreenView';

// Time moves only when a test advances it, so the page can also be checked before the watch has
// answered.
beforeEach(() => jest.useFakeTimers());

it.each([
  ['that the watch reports', async (value: string) => value, 'V1.0.12.0', 'SN-7'],
  [
    'from the last connection if the watch does not respond',
    () => Promise.reject(new Error('no')),
    '1.0.11.0',
    'SN-6',
  ],
])(
  'shows the firmware version and the serial number %s',
  async (_, respond, expectedVersion, serialNumber) => {
    const { mac, pid } = WATCH;
    // The product 'Other' comes first, so the name 'Kesto' proves that the product is found by its
    // `pid`.
    await saveCatalogue(
      JSON.stringify({
        productions: [
          { pid: 1, name: 'Other' },
          { pid, name: 'Kesto' },
        ],
      }),
    );
    saveAboutDevicesInfo(WATCH.mac, 'SN-6', '1.0.11.0');
    jest.spyOn(Iot.devicesManager, 'getFirmwareVersion').mockImplementation(() => respond('1.0.12.0'));
    jest.spyOn(Iot.devicesManager, 'getSnNumber').mockImplementation(() => respond('SN-7'));
    renderScreen(AboutDeviceScreenView, { mac, pid, version: '1.0.10.0' });
    // Nothing has been awaited yet, so this is the version from the params.
    expect(getScreenText()).toContain('Software version | V1.0.10.0');
    await advanceTime();
    expect(getScreenText()).toBe(
      `About device | QIV Watch | Device model | Kesto | Software version | ${expectedVersion} | ` +
        `MAC address | C4:DE:7F:10:A2:B1 | Serial number | ${serialNumber}`,
    );
  },
);

it.each([
  ['the data was sent', 'onSuccess', ''],
  ['sending has failed', 'onFail', ' | Other errors'],
  ['Bluetooth was switched off', 'onBluetoothOff', ''],
] as const)(
  'shows the progress of sending GPS data, and closes after %s',
  async (_, result, expectedToast) => {
    // The mock keeps the transfer from starting, but records the callbacks that the page passes.
    const startSpy = jest.spyOn(ConfigDeviceEpoPresence.getInstance(), '_onEpoStart').mockImplementation();
    const { pop } = renderScreen(EpoSendingScreenView);
    act(() => appEvents.emit('EpoEvent', { category: 'sendEpoAction', progress: 42 }));
    expect([getScreenText(), pop.mock.calls]).toEqual(['42% | Syncing GPS data...', []]);
    const [onSuccess, onFail] = startSpy.mock.lastCall ?? [];
    const onBluetoothOff = () => appEvents.emit('BlueToothEvent', { stateCode: 10 });
    // Picks the ending by its name in the table. Two are callbacks of the page, and the third is
    // an event that the page has to listen to.
    act(() => ({ onSuccess, onFail, onBluetoothOff })[result]?.());
    // The text is still there after closing, because `pop` is a mock that only counts calls.
    expect([getScreenText(), pop.mock.calls.length]).toEqual([
      `42% | Syncing GPS data...${expectedToast}`,
      1,
    ]);
  },
);
