/*
 * Tests both clock screens, the city search and the city data against a fake watch. The screen
 * tests start with the same three clocks, open the list through `openClocks` and then compare what
 * is shown with what the watch has stored. The search tests use the model without a view, and the
 * last tests check the time zone data and the offset calculation directly.
 */
import { fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  enterText,
  findElement,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../../app/navigation/screenTesting';
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeWatchCloud,
  OTHER_WATCH,
  pressControl,
  resetWatches,
} from '../../../device/testing';
import { InitLanguage } from '../../../i18n/lookup';
import { LanguageRegisters } from '../../../i18n/registers';
import { hi } from '../../../i18n/tables/hi';
import { getOffsetHours } from '../../../platform/dates/worldClock';
import { Iot } from '../../../platform/native/Iot';
import { defaultTimeZone, setTimeZone } from '../../../platform/testing';
import { deleteRow } from '../testing';
import { AddWorldClockScreen } from './AddWorldClockScreen';
import { AddWorldClockScreenView } from './AddWorldClockScreenView';
import { WorldClockScreenView } from './WorldClockScreenView';
import { worldClockDataList } from './worldClockDataList';

const { mac } = OTHER_WATCH;
const toasts: string[] = [];

// The order matters: the fake cloud has to be in place before a watch is added, and the watch has
// to be connected before it can receive clocks. `toasts` is emptied rather than replaced, because
// the callback and the tests share the same array.
beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  toasts.length = 0;
  onToast((text) => toasts.push(text));
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
  // Beijing, a city that the app doesn't know, and New York.
  await Iot.devicesManager.setWorldClock(mac, ['16', '126', '84']);
});
// Some tests end with a failing command or another time zone, which would otherwise carry over to
// the next test.
afterEach(() => {
  pressControl('Phone settings', 'Command that fails', 'none');
  setTimeZone(defaultTimeZone);
});

/**
 * The loading text is checked before any timer runs, while the watch hasn't answered yet.
 * `advanceTime` then lets the read finish. `openSearch` passes on the same navigation, so that a
 * chosen city gets back to this list through the callback.
 */
async function openClocks() {
  const navigation = renderScreen(WorldClockScreenView, { mac });
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  const openSearch = async () => {
    await tap('Add');
    await openNextScreen(AddWorldClockScreenView, navigation);
  };
  return { navigation, openSearch };
}

const searchFor = (text: string) => enterText(text, 'Please enter country or city name');

/**
 * Asks the watch itself, so the result includes IDs that the screen hides, such as 126.
 */
const getWatchClocks = async () => JSON.parse((await Iot.devicesManager.getWorldClock(mac)) as string);

/** Returns the names of the cities, each of which has a delete button. */
const getCities = () =>
  screen
    .getAllByLabelText(/^Delete: /)
    .map((button) => button.getAttribute('aria-label')?.replace('Delete: ', ''));

it('keeps a city that the app does not know', async () => {
  const { openSearch } = await openClocks();
  expect(getCities()).toEqual(['Beijing', 'New York']);
  await openSearch();
  await searchFor('Atlantis');
  expect(getScreenText()).toBe('Choose a city | Atlantis | NO RESULT');
  await searchFor('Mexico');
  expect(getScreenText()).toBe(
    'Choose a city | Mexico | Monterrey | Mexico GMT-6 | Mexico City | Mexico GMT-6',
  );
  await tap('Mexico City');
  await openSearch();
  await searchFor('New York');
  await tap('New York');
  expect(getCities()).toEqual(['Beijing', 'New York', 'Mexico City']);
  // Mexico City (81) is added at the end, and 126 keeps its place although the screen never showed
  // it. Choosing New York again changes nothing, because 84 is already in the list.
  expect(await getWatchClocks()).toEqual(['16', '126', '84', '81']);
  for (const city of ['New York', 'Beijing', 'Mexico City']) await deleteRow(city);
  expect([await getWatchClocks(), getScreenText()]).toEqual([['126'], 'WORLD CLOCK | NO WORLD CLOCK | Add']);
});

it('ignores the second tap of a double tap on a city', async () => {
  const addNewClockCallback = jest.fn();
  const navigation = renderScreen(AddWorldClockScreenView, { addNewClockCallback });
  await searchFor('Lima');
  // The fake clock doesn't move between the two clicks, so the touch filter rejects the second one
  // before the model pops the screen or calls the callback.
  for (let count = 0; count < 2; count++) fireEvent.click(findElement('Lima'));
  expect(addNewClockCallback).toHaveBeenCalledTimes(1);
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});

it('reads the clocks again when the user taps the error message', async () => {
  pressControl('Phone settings', 'Command that fails', 'getWorldClock');
  await openClocks();
  // The command has to work again before the tap, or the second read would fail like the first.
  pressControl('Phone settings', 'Command that fails', 'none');
  await tap('Operation failed. Please try again.');
  expect(getCities()).toEqual(['Beijing', 'New York']);
});

it('restores a clock if the watch does not delete it', async () => {
  await openClocks();
  pressControl('Phone settings', 'Command that fails', 'setWorldClock');
  pressControl('Phone settings', 'Response delay (ms)', '5000');
  await deleteRow('Beijing');
  // The row disappears at once, while the delayed response is still on its way. Only the failure
  // brings it back.
  expect(getCities()).toEqual(['New York']);
  await advanceTime(20_000);
  expect([getCities(), toasts]).toEqual([['Beijing', 'New York'], ['Syncing failed']]);
});

it('allows no more than 20 clocks', async () => {
  // Uses IDs that the app knows. The list is then exactly at the limit, so `addClock` shows a
  // message instead of opening the search.
  const cities = worldClockDataList.slice(0, 20).map(({ id }) => String(id));
  await Iot.devicesManager.setWorldClock(mac, cities);
  const { navigation } = await openClocks();
  await tap('Add');
  expect(navigation.navigate).not.toHaveBeenCalled();
  expect(toasts).toEqual(['You can only add up to 20 world clocks']);
});

// For example, 22:45 UTC in July is 18:45 in New York. Berlin is 6 hours ahead at 00:45 and
// Adelaide 13.5 hours ahead at 08:15, both on the next day.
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
  await Iot.devicesManager.setWorldClock(mac, ['18', '2']);
  setTimeZone(home);
  jest.setSystemTime(new Date(now));
  await openClocks();
  expect(getScreenText()).toBe(['WORLD CLOCK', ...rows, 'Add'].join(' | '));
});

it('updates the time every minute', async () => {
  // Beijing is at UTC+8, so it's 19:59:30 there. One minute later, the screen has to show 20:00.
  jest.setSystemTime(Date.parse('2026-01-15T11:59:30Z'));
  await openClocks();
  expect(getScreenText()).toContain('19:59');
  await advanceTime(60_000);
  expect(getScreenText()).toContain('20:00');
});

// A country finds all its cities. The other rows cover lower case, the space after "London", names
// typed without accents, and a text without matches.
it.each([
  ['Australia', [2, 22, 26, 86, 111]],
  ['U.S.A.', [6, 34, 42, 51, 69, 84, 102, 120, 125]],
  ['Mexico', [78, 81]],
  ['Chile', [93]],
  ['Kiribati', [92]],
  ['Guatemala', [104]],
  ['paris', [14]],
  ['London ', [67]],
  ['reykjavik', [62]],
  ['asuncion', [119]],
  ['Atlantis', []],
])('finds "%s" by country or city', (text, ids) => {
  const search = new AddWorldClockScreen(createTestNavigation({}));
  search._onStartSearch(text);
  expect(search.state.searchRecords.map(({ id }) => id)).toEqual(ids);
});

// The two words differ only in a vowel sign. If the search removed such signs like accents, both
// would find Chile (93).
it('distinguishes vowel signs when searching in Hindi', () => {
  LanguageRegisters.hi = hi;
  InitLanguage('hi');
  const search = new AddWorldClockScreen(createTestNavigation({}));
  const results = ['चिली', 'चली'].map((text) => {
    search._onStartSearch(text);
    return search.state.searchRecords.map(({ id }) => id);
  });
  // Comes before the assertion, so that a failure doesn't leave the following tests in Hindi.
  InitLanguage('en');
  expect(results).toEqual([[93], []]);
});

it.each([
  [2, 'GMT+9:30', 9.5],
  [5, 'GMT+5', 5],
  [44, 'GMT+5:45', 5.75],
  [63, 'GMT-5', -5],
  [67, 'GMT+0', 0],
  [92, 'GMT+14', 14],
  [119, 'GMT-3', -3],
])('city %i has the right time zone', (id, timeZone, timeSet) => {
  // The list is ordered by ID without gaps, starting at 1, so the index is the ID minus 1.
  // `timeSet` is in hours: 5:45 becomes 5.75.
  expect(worldClockDataList[id - 1]).toMatchObject({ id, timeZone, timeSet });
});

it('has a time zone name for each city that matches its offset', () => {
  // All versions of Node.js have the same data for 2023.
  const dates = ['2023-01-15', '2023-07-15'];
  const wrongZones = worldClockDataList.filter(({ zoneName, timeSet }) => {
    // Throws an error if the name is unknown.
    new Intl.DateTimeFormat('en-US', { timeZone: zoneName });
    // Daylight saving time adds to the offset, in January or July depending on the hemisphere, so
    // the lower value is the standard one. Adelaide has 10.5 and 9.5, which gives 9.5.
    return Math.min(...dates.map((date) => getOffsetHours(zoneName, timeSet, date))) !== timeSet;
  });
  // Their offsets have changed since 2023. Some versions of Node.js don't know the new ones yet, for example 22.13.
  expect(wrongZones.map(({ zoneName }) => zoneName)).toEqual(['Asia/Almaty', 'America/Asuncion']);
});

// From 22:45 UTC to 00:45 is 2 hours across midnight. The fallback passed in is 1, so a result of
// 2 shows that the offset came from the formatted text.
it.each(['00:45', '12:45 AM', '24:45'])(
  'calculates the offset from "%s", whatever the format',
  (zoneTime) => {
    const formatter = { format: () => zoneTime } as unknown as Intl.DateTimeFormat;
    jest.spyOn(Intl, 'DateTimeFormat').mockImplementationOnce(() => formatter);
    expect(getOffsetHours(`Test/${zoneTime}`, 1, '2026-07-15T22:45Z')).toBe(2);
  },
);

it('ignores daylight saving time if the phone does not know the time zone', () => {
  expect(getOffsetHours('Europe/Atlantis', 5.5, '2026-07-15T22:45Z')).toBe(5.5);
});
