/*
 * Checks two rules of the monitoring views with their own stubs: an alert is switched off by "Off"
 * alone, and the list claims no state before the watch has answered. The first test moves a fake
 * clock, while the second waits in real time.
 */
import { screen } from '@testing-library/react';
import { advanceTime, renderScreen, tap, turnWheel } from '../../app/navigation/screenTesting';
import { Iot } from '../../platform/native/Iot';
import { HeartRateKeepMonitorScreenView } from './ContinuousMonitorScreenView';
import { HealthKeepMonitorScreenView } from './HealthKeepMonitorScreenView';

const { devicesManager } = Iot;
beforeEach(() => jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true));

it('turns an alert off only for "Off", not for a value that the user cannot select', async () => {
  jest.useFakeTimers();
  jest.spyOn(devicesManager, 'getHealtKeepMonitor').mockResolvedValue('2D7AA555');
  const setThresholds = jest.spyOn(devicesManager, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  renderScreen(HeartRateKeepMonitorScreenView, { mac: 'aa', isOpen: true });
  await advanceTime();
  // 7A is 122, which the wheel doesn't offer, so confirming it unturned must write nothing.
  await tap('122 BPM', 'CONFIRM');
  expect(setThresholds).not.toHaveBeenCalled();
  // The second step finds its row by the value that the first one has set, so the order matters.
  for (const [shownValue, newValue] of [
    ['122 BPM', '130 BPM'],
    ['130 BPM', 'Off'],
  ] as const) {
    await tap(shownValue);
    turnWheel('HIGH RESTING HEART RATE ALERT', newValue);
    await tap('CONFIRM');
  }
  const sentThresholds = setThresholds.mock.calls.map(([, thresholds]) => thresholds.staticHeartRateHigh);
  expect(sentThresholds).toEqual([130, 255]);
  // The next test waits for a text with findByText and relies on the real clock.
  jest.useRealTimers();
});

it('does not show whether a setting is on before the watch has responded', async () => {
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  jest
    .spyOn(devicesManager, 'getParamSetting')
    .mockResolvedValueOnce(['01', '00'])
    .mockReturnValue(new Promise(() => {}));
  renderScreen(HealthKeepMonitorScreenView, { mac: 'aa' });
  // This runs right after rendering, before the stubbed answer can arrive. The later "Off" proves
  // that the list was not just empty.
  expect(screen.queryAllByText(/^(On|Off)$/)).toEqual([]);
  await screen.findByText('Off');
});
