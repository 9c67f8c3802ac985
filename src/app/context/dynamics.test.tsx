/*
 * Checks that screens which are already open render again when something outside them changes: the
 * theme, the unit of length, the date or the time zone. The small test components print the values
 * they get from the hooks as text, and the tests compare that text after each event.
 */
import { act, render } from '@testing-library/react';
import { pressControl } from '../../device/testing';
import { DataCache, LengthUnit } from '../../platform/DataCache';
import { formatDate } from '../../platform/dates/calendar';
import { appEvents } from '../../platform/events';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { Text } from '../widgets/Text';
import { DynamicsProvider, useDynamicsContext } from './dynamics';
import { useToday } from './useToday';
import { useUnits } from './useUnits';

function TestScreen() {
  const { language, theme } = useDynamicsContext();
  return <Text>{`${language.strings('cancel')} ${theme.themeId} ${theme.theme.statusBarTheme}`}</Text>;
}

it('renders the screens in the theme that the user has selected, or in that of the phone', async () => {
  render(<TestScreen />, { wrapper: DynamicsProvider });
  const getTextAfter = async (action: () => void) => {
    // The async `act` also waits for the model's read of the store and for the effect that passes
    // new dynamics on to the screens.
    await act(async () => action());
    return document.body.textContent;
  };
  expect(await getTextAfter(() => {})).toBe('CANCEL light dark-content');
  expect(await getTextAfter(() => appEvents.emit('ChangeTheme', { theme: 'dark' }))).toBe(
    'CANCEL dark light-content',
  );
  // "custom" isn't applied as a theme of its own here: the model takes it as the wish to follow
  // the phone, whose scheme is still light.
  expect(await getTextAfter(() => appEvents.emit('ChangeTheme', { theme: 'custom' }))).toBe(
    'CANCEL light dark-content',
  );
  // Has an effect because the step before made the theme follow the phone. After the choice of
  // "dark" alone, the phone's scheme would be ignored.
  expect(await getTextAfter(() => pressControl('Phone', 'Colour scheme', 'dark'))).toBe(
    'CANCEL dark light-content',
  );
});

afterEach(() => setTimeZone(defaultTimeZone));

function TodayCard() {
  const { lengthUnitType } = useUnits();
  return <Text>{`${formatDate(useToday(), 'MM/DD')} ${LengthUnit[lengthUnitType]}`}</Text>;
}

it('updates an open screen when the user selects another unit, and at midnight', () => {
  // Months count from 0, so this is 28 February, one minute before 1 March, as 2026 is no leap
  // year.
  jest.useFakeTimers({ now: new Date(2026, 1, 28, 23, 59) });
  render(<TodayCard />);
  expect(document.body.textContent).toBe('02/28 CM_KM');
  act(() => DataCache.getInstance().saveLengthUnit(LengthUnit.IN_MI));
  expect(document.body.textContent).toBe('02/28 IN_MI');
  // Moves the clock without firing timers, so the new date has to come from the event below.
  jest.setSystemTime(new Date(2026, 2, 1));
  act(() => appEvents.emit('NewDay', { previousDay: '2026-02-28' }));
  expect(document.body.textContent).toBe('03/01 IN_MI');
});

it('updates an open screen after a flight to a time zone that is exactly 24 hours behind', () => {
  // Must precede the creation of the date, which is read as local time. Noon on 10 March in
  // Kiritimati (UTC+14) is noon on 9 March in Honolulu (UTC-10): the time of day stays the same
  // and only the date differs.
  setTimeZone('Pacific/Kiritimati');
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 12) });
  render(<TodayCard />);
  expect(document.body.textContent).toMatch(/^03\/10/);
  setTimeZone('Pacific/Honolulu');
  act(() => appEvents.emit('NewDay', { previousDay: '2026-03-10' }));
  expect(document.body.textContent).toMatch(/^03\/09/);
});
