/*
 * Drives `openMonitoringScreen` with a mocked watch: `isDeviceConnecting` and `getParamSetting`
 * are replaced, and a test navigation records where the call leads. The table covers responses
 * that arrive, and the two tests after it cover a watch that is disconnected and one that stays
 * silent.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { onToast } from '../app/widgets/testing';
import { Iot } from '../platform/native/Iot';
import { openMonitoringScreen } from './openMonitoringScreen';

const { devicesManager } = Iot;

beforeEach(() => {
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  // Only spied on here. Each test that gets as far as a request sets its own response.
  jest.spyOn(devicesManager, 'getParamSetting');
});

// For heart rate and blood oxygen only "00" and "01" are valid, so "05" opens nothing, whereas
// stress takes any state but "01" as off. A wrong code or `null` opens nothing either. Text that
// can't be parsed counts as a failed request, so the screen opens without a state.
it.each([
  ['heartRate', '["01","01"]', 'heartRateKeepMonitor', true],
  ['heartRate', '["01","00"]', 'heartRateKeepMonitor', false],
  ['heartRate', '["02","01"]', undefined, undefined],
  ['bloodOxygen', '["02","05"]', undefined, undefined],
  ['bloodOxygen', 'no list', 'bloodOxyKeepMonitor', undefined],
  ['stress', '["04","02"]', 'autoPressureDetection', false],
  ['stress', 'null', undefined, undefined],
] as const)(
  'opens the right monitoring screen, or none, for %s if the watch responds with %s',
  async (measurement, response, expectedRoute, expectedIsOpen) => {
    jest.mocked(devicesManager.getParamSetting).mockResolvedValue(response);
    const navigation = createTestNavigation({});
    await openMonitoringScreen(navigation, measurement);
    // `lastCall` is undefined if nothing was opened. The empty list then makes route and
    // parameters undefined, as those rows expect.
    const [route, params] = navigation.navigate.mock.lastCall ?? [];
    expect([route, (params as { isOpen?: boolean } | undefined)?.isOpen]).toEqual([
      expectedRoute,
      expectedIsOpen,
    ]);
  },
);

it('sends no request to a watch that is not connected', async () => {
  jest.mocked(devicesManager.isDeviceConnecting).mockResolvedValue(false);
  await openMonitoringScreen(createTestNavigation({}), 'stress');
  expect(devicesManager.getParamSetting).not.toHaveBeenCalled();
});

it('shows an error if the watch does not respond', async () => {
  jest.useFakeTimers();
  // This promise never settles, so only the timeout can end the wait.
  jest.mocked(devicesManager.getParamSetting).mockReturnValue(new Promise(() => {}));
  const showToast = jest.fn();
  onToast(showToast);
  const navigation = createTestNavigation({});
  // Not awaited, because the call can't finish before the fake clock is advanced below.
  void openMonitoringScreen(navigation, 'stress');
  // The async variant also runs promise callbacks. The timeout needs that, as it's only set after
  // the awaited connection check.
  await jest.advanceTimersByTimeAsync(15_000);
  expect(showToast.mock.calls).toEqual([['Syncing failed']]);
  expect(navigation.navigate).not.toHaveBeenCalled();
});
