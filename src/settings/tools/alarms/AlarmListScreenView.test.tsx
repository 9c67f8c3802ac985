import { act, fireEvent, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../../app/navigation/screenProps';
import { createTestNavigation } from '../../../app/navigation/testing';
import { Iot } from '../../../platform/native/Iot';
import { AlarmListScreenView } from './AlarmListScreenView';

const navigation = createTestNavigation({ mac: 'c4' });

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 0, left: 0, right: 0, bottom: 0 }}>
      <AlarmListScreenView navigation={navigation as never} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

it('switches the alarm that was tapped, even if another one is identical', async () => {
  jest.useFakeTimers();
  const alarm = { time: '07:30', switcher: false, repeatPriod: '0000000', label: 'Tea' };
  let watchAlarms: object[] = [alarm, alarm];
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'getAlarmClock').mockImplementation(async () => JSON.stringify(watchAlarms));
  jest.spyOn(Iot.devicesManager, 'setAlarmClock').mockImplementation(async (_, alarms) => {
    watchAlarms = alarms;
  });
  const waitForUpdates = () => act(() => jest.advanceTimersByTimeAsync(1000));
  render(<TestScreen />);
  await waitForUpdates();
  for (const isOn of ['true', 'false', 'true']) {
    fireEvent.click(screen.getAllByRole('switch')[1] as HTMLElement);
    await waitForUpdates();
    const switchStates = screen
      .getAllByRole('switch')
      .map((switchElement) => switchElement.getAttribute('aria-checked'));
    expect(switchStates).toEqual(['false', isOn]);
  }
});
