import { fireEvent, screen } from '@testing-library/react';
import { act } from 'react';
import { renderScreen } from '../../app/navigation/screenTesting';
import { Iot } from '../../platform/native/Iot';
import { HeartRateKeepMonitorScreenView } from './ContinuousMonitorScreenView';
import { HealthKeepMonitorScreenView } from './HealthKeepMonitorScreenView';

let mockConfirm: (row: string) => void;
jest.mock('../../app/widgets/WheelSheet', () => ({
  WheelSheet: ({ onConfirm }: { onConfirm: typeof mockConfirm }) => {
    mockConfirm = onConfirm;
  },
}));

const { devicesManager } = Iot;
beforeEach(() => jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true));

it('turns an alert off only for "Off", not for an invalid value', async () => {
  jest.spyOn(devicesManager, 'getHealtKeepMonitor').mockResolvedValue('2D78A555');
  const setThresholds = jest.spyOn(devicesManager, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  renderScreen(HeartRateKeepMonitorScreenView, { mac: 'aa', isOpen: true });
  await act(async () => {});
  fireEvent.click(screen.getByText('120 BPM'));
  const sentThresholds: unknown[] = [];
  for (const row of ['40 BPM', '130 BPM', 'Off']) {
    await act(async () => mockConfirm(row));
    sentThresholds.push(setThresholds.mock.lastCall?.[1].staticHeartRateHigh);
  }
  expect(sentThresholds).toEqual([undefined, 130, 255]);
});

it('does not show whether a setting is on before the watch has responded', async () => {
  jest.spyOn(devicesManager, 'isDeviceConnecting').mockResolvedValue(true);
  jest
    .spyOn(devicesManager, 'getParamSetting')
    .mockResolvedValueOnce(['01', '00'])
    .mockReturnValue(new Promise(() => {}));
  renderScreen(HealthKeepMonitorScreenView, { mac: 'aa' });
  expect(screen.queryAllByText(/^(On|Off)$/)).toEqual([]);
  await screen.findByText('Off');
});
