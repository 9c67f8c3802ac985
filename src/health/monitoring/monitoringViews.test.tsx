import { fireEvent, render, screen } from '@testing-library/react';
import { act, type ComponentType } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { createTestNavigation } from '../../app/navigation/testing';
import type { ScreenComponentProps } from '../../app/navigation/types';
import { Iot } from '../../platform/native/Iot';
import { HeartRateKeepMonitorScreenView } from './ContinuousMonitorScreenView';
import { HealthKeepMonitorScreenView } from './HealthKeepMonitorScreenView';

let mockConfirm: (row: string) => void;
jest.mock('../../app/widgets/WheelSheet', () => ({
  WheelSheet: ({ onConfirm }: { onConfirm: typeof mockConfirm }) => {
    mockConfirm = onConfirm;
  },
}));

type ScreenView = ComponentType<ScreenComponentProps<never>>;

function TestScreen({ view: Page }: { view: ScreenView }) {
  const navigation = createTestNavigation({ mac: 'aa', isOpen: true });
  return (
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <Page navigation={navigation as never} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

const { devicesManager } = Iot;
beforeEach(() => jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true));

it('turns an alert off only for "Off", not for an invalid value', async () => {
  jest.spyOn(devicesManager, 'getHealtKeepMonitor').mockResolvedValue('2D78A555');
  const setThresholds = jest.spyOn(devicesManager, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  render(<TestScreen view={HeartRateKeepMonitorScreenView} />);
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
  render(<TestScreen view={HealthKeepMonitorScreenView} />);
  expect(screen.queryAllByText(/^(On|Off)$/)).toEqual([]);
  await screen.findByText('Off');
});
