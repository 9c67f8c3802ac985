/*
 * Tests the rendered alarm list against a mocked watch. Both tests use fake timers, so
 * `advanceTime` has to run after each action before the screen shows its result.
 */
import { fireEvent, screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen } from '../../../app/navigation/screenTesting';
import { Iot } from '../../../platform/native/Iot';
import { setAppState } from '../../../platform/testing';
import { AlarmListScreenView } from './AlarmListScreenView';

it('switches the alarm that was tapped, even if another one is identical', async () => {
  jest.useFakeTimers();
  const alarm = { time: '07:30', switcher: false, repeatPriod: '0000000', label: 'Tea' };
  // Both mocks use this variable, so a read after a write returns what was written.
  let watchAlarms: object[] = [alarm, alarm];
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'getAlarmClock').mockImplementation(async () => JSON.stringify(watchAlarms));
  jest.spyOn(Iot.devicesManager, 'setAlarmClock').mockImplementation(async (_, alarms) => {
    watchAlarms = alarms;
  });
  renderScreen(AlarmListScreenView, { mac: 'c4' });
  await advanceTime();
  // The first tap makes the two alarms differ, the second makes them identical again, and the
  // third repeats the first on a list that has been rewritten. The first row has to stay off
  // throughout.
  for (const isOn of ['true', 'false', 'true']) {
    fireEvent.click(screen.getAllByRole('switch')[1] as HTMLElement);
    await advanceTime();
    const switchStates = screen
      .getAllByRole('switch')
      .map((switchElement) => switchElement.getAttribute('aria-checked'));
    expect(switchStates).toEqual(['false', isOn]);
  }
});

it('shows no message if the user returns to the app while the watch is out of range', async () => {
  jest.useFakeTimers();
  const connectionSpy = jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'getAlarmClock').mockResolvedValue('[]');
  renderScreen(AlarmListScreenView, { mac: 'c4' });
  await advanceTime();
  // This is the text after a successful read. Any message that appears later would make the
  // comparison at the end fail.
  const listText = getScreenText();
  connectionSpy.mockResolvedValue(false);
  setAppState('background');
  setAppState('active');
  await advanceTime();
  expect(getScreenText()).toBe(listText);
});
