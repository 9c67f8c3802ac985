/*
 * Renders the clock screen with a mocked watch and checks the day, the hour difference and the
 * time of two cities.
 */
import { advanceTime, getScreenText, renderScreen } from '../../../app/navigation/screenTesting';
import { Iot } from '../../../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../../../platform/testing';
import { WorldClockScreenView } from './WorldClockScreenView';

afterEach(() => setTimeZone(defaultTimeZone));

// In January, Berlin is at UTC+1 and Adelaide at UTC+10:30, which gives +9.5hrs. In July, Berlin
// is at UTC+2 and Adelaide at UTC+9:30, so the difference shrinks to 7.5.
it.each([
  ['Europe/Berlin', '2026-01-15T22:45Z', 'Berlin | Today | 23:45', 'Adelaide | Tomorrow +9.5hrs | 09:15'],
  ['Europe/Berlin', '2026-07-15T22:45Z', 'Berlin | Today | 00:45', 'Adelaide | Today +7.5hrs | 08:15'],
  [
    'America/New_York',
    '2026-07-15T22:45Z',
    'Berlin | Tomorrow +6hrs | 00:45',
    'Adelaide | Tomorrow +13.5hrs | 08:15',
  ],
  ['Australia/Adelaide', '2026-01-15T12:05Z', 'Berlin | Today -9.5hrs | 13:05', 'Adelaide | Today | 22:35'],
])('shows the time of each city in %s at %s, including daylight saving time', async (home, now, ...rows) => {
  setTimeZone(home);
  // Has to come before rendering, because the model takes the current time in its constructor.
  jest.useFakeTimers({ now: new Date(now) });
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'getWorldClock').mockResolvedValue('["18", "2"]');
  renderScreen(WorldClockScreenView, { mac: 'c4' });
  await advanceTime();
  expect(getScreenText()).toContain(rows.join(' | '));
});
