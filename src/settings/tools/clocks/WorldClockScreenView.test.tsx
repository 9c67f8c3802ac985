import { act, render, screen } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { useScreenProps } from '../../../app/navigation/screenProps';
import { createTestNavigation } from '../../../app/navigation/testing';
import { Iot } from '../../../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../../../platform/testing';
import { WorldClockScreenView } from './WorldClockScreenView';

const navigation = createTestNavigation({ mac: 'c4' });

function TestScreen() {
  return (
    <SafeAreaInsetsContext value={{ top: 0, left: 0, right: 0, bottom: 0 }}>
      <WorldClockScreenView navigation={navigation as never} screenProps={useScreenProps()} />
    </SafeAreaInsetsContext>
  );
}

afterEach(() => setTimeZone(defaultTimeZone));

it.each([
  ['Europe/Berlin', '2026-01-15T22:45Z', 'Berlin Today 23:45', 'Adelaide Tomorrow +9.5hrs 09:15'],
  ['Europe/Berlin', '2026-07-15T22:45Z', 'Berlin Today 00:45', 'Adelaide Today +7.5hrs 08:15'],
  [
    'America/New_York',
    '2026-07-15T22:45Z',
    'Berlin Tomorrow +6hrs 00:45',
    'Adelaide Tomorrow +13.5hrs 08:15',
  ],
  ['Australia/Adelaide', '2026-01-15T12:05Z', 'Berlin Today -9.5hrs 13:05', 'Adelaide Today 22:35'],
])('shows the time of each city in %s at %s, including daylight saving time', async (home, now, ...rows) => {
  setTimeZone(home);
  jest.useFakeTimers({ now: new Date(now) });
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'getWorldClock').mockResolvedValue('["18", "2"]');
  render(<TestScreen />);
  await act(() => jest.advanceTimersByTimeAsync(1000));
  const texts = screen.getAllByText(/^(Berlin|Adelaide|Today.*|Tomorrow.*|Yesterday.*|\d\d:\d\d)$/);
  expect(texts.map(({ textContent }) => textContent).join(' ')).toBe(rows.join(' '));
});
