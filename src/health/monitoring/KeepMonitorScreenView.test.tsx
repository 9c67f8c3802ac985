import { fireEvent, render, screen } from '@testing-library/react';
import { act } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../app/navigation/screenProps';
import { testNavigation } from '../../app/navigation/testing';
import { Iot } from '../../platform/native/Iot';
import { HeartRateKeepMonitorScreenView } from './KeepMonitorScreenView';

/**
 * Jest lifts the mock factory above the imports, and its check on outer variables lets this one
 * pass because the name starts with "mock".
 */
let mockConfirm: (row: string) => void;
jest.mock('../../app/widgets/WheelSheet', () => ({
  WheelSheet: ({ onConfirm }: { onConfirm: typeof mockConfirm }) => {
    mockConfirm = onConfirm;
  },
}));

function Page() {
  const navigation = testNavigation({ mac: 'aa', isOpen: true });
  return (
    <SafeAreaInsetsContext value={{ top: 0, bottom: 0, left: 0, right: 0 }}>
      <HeartRateKeepMonitorScreenView navigation={navigation as never} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

it('switches an alert off only for "Off", not for a value that it can\'t have', async () => {
  const { devicesManager } = Iot;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getHealtKeepMonitor').mockResolvedValue('2D78A555');
  const write = jest.spyOn(devicesManager, 'setHealtKeepMonitor').mockResolvedValue(undefined);
  render(<Page />);
  // Lets the stubbed answers arrive, so that the row shows 120, which is 78 in hexadecimal.
  await act(async () => {});
  fireEvent.click(screen.getByText('120 BPM'));
  const written: unknown[] = [];
  // 40 is no value of the high alert, so nothing has been written yet and the first entry is
  // undefined. "Off" becomes 255 here.
  for (const row of ['40 BPM', '130 BPM', 'Off']) {
    await act(async () => mockConfirm(row));
    written.push(write.mock.lastCall?.[1].staticHeartRateHigh);
  }
  expect(written).toEqual([undefined, 130, 255]);
});
