import { createTestNavigation } from '../../../app/navigation/testing';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { onToast } from '../../../app/widgets/testing';
import { WatchAppearanceType } from '../../../device/enumerations';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { createRowContext, openSetting } from '../settingRow';
import { getAdditionalSettingRows } from './additionalSettingRows';
import { FindDeviceScreen } from './FindDeviceScreen';

const { devicesManager } = Iot;
const showToast = jest.fn();
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve, 5));

const { square1, square2 } = WatchAppearanceType;
const loginInfo = { userVO: { userId: 7 } } as Parameters<typeof createRowContext>[2];

beforeEach(() => {
  TouchFilter.timeMap.clear();
  showToast.mockReset();
  onToast(showToast);
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
});
afterEach(() => jest.restoreAllMocks());

it.each([
  ['the first watch model rings immediately', square1, 'find_device', 'findDevice', '1', []],
  [
    'the second watch model has a screen for ringing',
    square2,
    'find_device',
    'findDevice',
    '1',
    ['findDeviceScreen'],
  ],
  ['an unknown value is not shown as "off"', square2, 'brightScreen', 'getParamSetting', '["07"]', []],
  ['a setting without a value is off', square2, 'brightScreen', 'getParamSetting', 'null', ['brightScreen']],
  [
    'workout detection is off for every value except "on"',
    square2,
    'workout_detect',
    'queryWorkoutDetect',
    '["07"]',
    ['workoutDetectScreen'],
  ],
] as const)(
  'handles a tap on a row under "More": %s',
  async (_, pid, type, operation, response, expectedRoutes) => {
    jest.spyOn(devicesManager, operation).mockResolvedValue(response as never);
    const navigation = createTestNavigation();
    const row = getAdditionalSettingRows(pid).find((settingRow) => settingRow.type === type);
    if (row) await openSetting(row, createRowContext(navigation, { mac: 'aa11', pid }, loginInfo));
    expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(expectedRoutes);
  },
);

it('opens only the first of two rows that are tapped at the same time', async () => {
  jest.spyOn(devicesManager, 'getParamSetting').mockResolvedValue('["01"]');
  const navigation = createTestNavigation();
  const context = createRowContext(navigation, { mac: 'aa11', pid: square2 }, loginInfo);
  const rows = getAdditionalSettingRows(square2).filter(({ type }) =>
    ['brightScreen', 'find_device'].includes(type),
  );
  await Promise.all(rows.map((row) => openSetting(row, context)));
  expect(navigation.navigate.mock.calls.map(([route]) => route)).toEqual(['findDeviceScreen']);
  // The opened screen accepts the next tap at once.
  expect(TouchFilter.filter()).toBe(true);
});

it('stops the ringing when the screen closes, even if it has not started yet', async () => {
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  const stopSpy = jest.spyOn(devicesManager, 'stopFindDevice').mockResolvedValue(1);
  for (const waitForWatch of [waitForUpdates, async () => {}]) {
    const screen = new FindDeviceScreen('aa11');
    screen.onMount();
    screen.toggleRinging();
    await waitForWatch();
    screen.onUnmount();
    await waitForUpdates();
  }
  expect(stopSpy).toHaveBeenCalledTimes(2);
});

it('shows an error after closing if the watch may still be ringing', async () => {
  jest.useFakeTimers();
  jest.spyOn(devicesManager, 'findDevice').mockResolvedValue(1);
  jest.spyOn(devicesManager, 'stopFindDevice').mockReturnValue(new Promise(() => {}));
  const screen = new FindDeviceScreen('aa11');
  screen.onMount();
  screen.toggleRinging();
  await jest.advanceTimersByTimeAsync(1000);
  showToast.mockReset();
  screen.onUnmount();
  await jest.advanceTimersByTimeAsync(20_000);
  jest.useRealTimers();
  expect(showToast.mock.calls).toEqual([[Strings('device_gallery_error')]]);
});
