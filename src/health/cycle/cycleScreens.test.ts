/*
 * Drives the calendar, month list, reminder and length screens by taps, swipes and wheel turns,
 * and compares their visible text as one string joined by ' | '. What the user changes is then
 * read back from the fake watch, the phone's cache or the scheduled reminders, so a screen that
 * merely looks right doesn't pass. The setup before each test replaces the environment and the
 * watch and moves on to a new user ID, while the `DataCache` singleton is not replaced.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import type { PanGesture } from 'react-native-gesture-handler';
import { leaveScreen } from '../../app/navigation/CurrentScreenProvider';
import {
  advanceTime,
  getScreenText,
  getSelectedOptions,
  openNextScreen,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import { DataCache } from '../../platform/DataCache';
import { CycleSettingScreenView } from './CycleSettingScreenView';
import { parseWatchDays } from './cycleConfig';
import { dateToEpochDay } from './epochDays';
import { FemaleHealthNotifyScreenView } from './FemaleHealthNotifyScreenView';
import { type FemaleHealthParams, FemaleHealthScreen } from './FemaleHealthScreen';
import { FemaleHealthScreenView } from './FemaleHealthScreenView';
import { MonthSelectScreenView } from './MonthSelectScreenView';
import { createLoginInfo, FakeEnvironment, FakeWatch, openCycleCalendar } from './testing';

/**
 * Jest hoists the mock factory above the imports and lets it use an outer variable like this one
 * only if the name starts with `mock`, so keep the prefix.
 */
let mockSwipe: PanGesture;
jest.mock('react-native-gesture-handler', () => ({
  ...jest.requireActual('react-native-gesture-handler'),
  // Each render stores its gesture, so `swipeCalendar` calls the handlers of the latest render and
  // not outdated ones.
  GestureDetector: ({ gesture, children }: { gesture: PanGesture; children: unknown }) => {
    mockSwipe = gesture;
    return children;
  },
}));

/** Swipes the calendar to the right, or to the left if the distance is negative. */
async function swipeCalendar(translationX: number) {
  const event = { translationX, velocityX: 0 } as never;
  // `mockSwipe` is read again for the end of the swipe, because the update after the start may
  // have rendered a new gesture.
  act(() => mockSwipe.handlers.onStart?.(event));
  act(() => mockSwipe.handlers.onEnd?.(event, true));
  await advanceTime();
}

let environment: FakeEnvironment;
let watch: FakeWatch;
/** Each test uses a new user. */
let userId = 300;

beforeEach(() => {
  // Months count from 0, so the clock stands at noon on 20 May 2026. The 20 returns in texts such
  // as 'Jun 20,2026', because another month keeps the selected day.
  jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) });
  environment = new FakeEnvironment();
  watch = new FakeWatch();
  // The screens find this watch by the MAC 'aa', so a test can read from `watch.config` what they
  // wrote.
  environment.watches.aa = watch;
  userId++;
});

async function openCalendar() {
  const navigation = renderScreen(FemaleHealthScreenView, {
    connectedMac: 'aa',
    loginInfo: createLoginInfo(userId),
  });
  await advanceTime();
  return navigation;
}

const createNumbers = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);

it('shows complete weeks of the month and its neighbours, and marks a period on the selected day', async () => {
  await openCalendar();
  // May 2026 begins on a Friday and ends on a Sunday, so its weeks start with 27 to 30 April and
  // need no days of June. April and June are filled up at both ends or just at the end in the same
  // way.
  const [april, may, june] = [
    [...createNumbers(30, 31), ...createNumbers(1, 30), ...createNumbers(1, 3)],
    [...createNumbers(27, 30), ...createNumbers(1, 31)],
    [...createNumbers(1, 30), ...createNumbers(1, 5)],
  ];
  expect(getScreenText()).toBe(
    [
      'Cycles | Today | No data | Period | Estimated Period | Fertile | Ovulation | May 2026',
      'Mon. | Tue. | Wed. | Thu. | Fri. | Sat. | Sun.',
      ...april,
      ...may,
      ...june,
      'Record | Period start | Notifications | Adjust cycles',
    ].join(' | '),
  );
  await tap(/^May 12,2026/, 'Period start');
  expect(getScreenText()).toMatch(/^Cycles \| May 12,2026 \| Period day 1 \| .* \| Record \| Cancel \|/);
  expect(getSelectedOptions()).toEqual(['12']);
  // 26 May is 14 days after the marked start and outside the mark, so this label proves that the
  // prediction follows the new mark.
  expect(screen.queryByLabelText('May 26,2026, Ovulation')).not.toBeNull();
  // The label says 'Period day 3' and not 'Period day end', so the mark still reaches beyond 14
  // May here. 'Period ends' then shortens it to 12 to 14 May, both included.
  await tap('May 14,2026, Period, Period day 3', 'Period ends');
  const [startDate, endDate] = [12, 14].map((day) => dateToEpochDay(new Date(2026, 4, day)));
  expect(parseWatchDays(watch.config).mark).toEqual({ startDate, endDate });
});

const MONTHS = 'Jan | Feb | Mar | Apr | May | Jun | Jul | Aug | Sep | Oct | Nov | Dec';

it('shows the next, the previous and any selected month, and opens the reminders and the settings', async () => {
  const navigation = await openCalendar();
  await tap('Jun 2026');
  // The user can't mark days in the future.
  expect(getScreenText()).toMatch(/^Cycles \| Jun 20,2026 .* \| Jun 2026 \| .* \| Record \| Notifications/);
  // The selection returns to 20 May, which is today, so the title and the start button change
  // back.
  await tap('May 2026');
  expect(getScreenText()).toMatch(/^Cycles \| Today .* \| May 2026 \| .* \| Record \| Period start/);
  await tap('Filter by date');
  await openNextScreen(MonthSelectScreenView, navigation);
  expect(getScreenText()).toBe(`Calendar | MAY 2026 | 2025 | ${MONTHS} | 2026 | ${MONTHS}`);
  await tap('Feb 2025');
  expect(getScreenText()).toMatch(/^Cycles \| Feb 20,2025 .* \| Feb 2025 \|/);
  // The list of months begins with January 2025, but the calendar itself can go further back.
  await tap('Jan 2025', 'Dec 2024');
  expect(getScreenText()).toMatch(/^Cycles \| Dec 20,2024 .* \| Dec 2024 \|/);
  await swipeCalendar(-200);
  expect(getScreenText()).toMatch(/^Cycles \| Jan 20,2025 /);
  await swipeCalendar(200);
  expect(getScreenText()).toMatch(/^Cycles \| Dec 20,2024 /);
  // A tap on the name of the month opens the list of months, too.
  await tap('Dec', 'Notifications', 'Adjust cycles');
  // The first call came from 'Filter by date' and is skipped. `toMatchObject` also compares the
  // length of the array, so a fourth call would fail, while extra parameters within a call are
  // accepted.
  expect(navigation.navigate.mock.calls.slice(1)).toMatchObject([
    ['monthSelectScreen', { mac: 'aa' }],
    ['femaleHealthNotifyScreen', { mac: 'aa', userId }],
    ['cycleSettingScreen', { mac: 'aa', isFirstUse: false }],
  ]);
});

it.each([
  ['the previous screen', false, 'pop'],
  ['the home tab after the first setup', true, 'popToTop'],
] as const)('returns to %s, which updates its data', (_, isCycleSettingPush, method) => {
  const cycleCallback = jest.fn();
  const navigation = createTestNavigation<FemaleHealthParams>({
    connectedMac: 'aa',
    loginInfo: createLoginInfo(userId),
    cycleCallback,
    isCycleSettingPush,
  });
  new FemaleHealthScreen(navigation as never).onMount();
  leaveScreen(navigation);
  // `[[]]` means one call without arguments, so both the callback and the navigation method must
  // run exactly once.
  expect([cycleCallback.mock.calls, navigation[method].mock.calls]).toEqual([[[]], [[]]]);
});

it('sets how many days in advance the phone and the watch remind the user', async () => {
  // For each kind of reminder the watch and the phone start with different numbers, e.g. 1 and 4
  // for the period, so a row that shows or changes the wrong device's value is noticed.
  Object.assign(watch.config, {
    cycleStartNotifyBefore: 1,
    ovulationStartNotifyBefore: 2,
    fertileStartNotifyBefore: 3,
  });
  const cache = DataCache.getInstance();
  cache.femaleHealthPhoneNotifyConfig = {
    isPhoneNotifyOpen: false,
    daysBeforeCycle: 4,
    daysBeforeOvulation: 5,
    daysBeforeFertile: 1,
  };
  const saveReminders = jest.spyOn(cache, 'saveFemaleNotifyConfig');
  // The calendar reads the settings from the watch.
  openCycleCalendar(userId);
  renderScreen(FemaleHealthNotifyScreenView, { mac: 'aa', userId });
  await tap('Show on phone');
  // The text ends right after 'Show on watch | off', so the watch's rows stay hidden until its
  // switch is on.
  expect(getScreenText()).toMatch(/^Notifications \| Show on phone \| on \| .* \| Show on watch \| off$/);
  await tap('Show on watch');
  expect(getScreenText()).toBe(
    [
      'Notifications | Show on phone | on | Period notification | 4 Days before',
      'Ovulation notification | 5 Days before | Fertile window notification | 1 Days before',
      'Show on watch | on | Period notification | 1 Days before',
      'Ovulation notification | 2 Days before | Fertile window notification | 3 Days before',
    ].join(' | '),
  );
  // The wheel starts with the current value.
  await tap('Fertile window notification');
  expect(getScreenText()).toMatch(/^Fertile window notification \|/);
  // Confirming without a turn must keep the value. The checks below still expect 1 day on the
  // phone and 3 on the watch.
  await tap('CONFIRM');
  // Both devices have a row with this text, and the matches come in document order, so the phone's
  // is first. The second element is clicked after the first change, so it must stay mounted until
  // then.
  const [phoneRow, watchRow] = screen.getAllByText('Ovulation notification') as [HTMLElement, HTMLElement];
  for (const [row, days] of [
    [phoneRow, '3'],
    [watchRow, '4'],
  ] as const) {
    fireEvent.click(row);
    await advanceTime();
    turnWheel('Days before', days);
    await tap('CONFIRM');
  }
  expect(watch.config).toMatchObject({
    notifySwitch: true,
    cycleStartNotifyBefore: 1,
    ovulationStartNotifyBefore: 4,
    fertileStartNotifyBefore: 3,
  });
  expect(cache.femaleHealthPhoneNotifyConfig).toEqual({
    isPhoneNotifyOpen: true,
    daysBeforeCycle: 4,
    daysBeforeOvulation: 3,
    daysBeforeFertile: 1,
  });
  expect(saveReminders).toHaveBeenLastCalledWith(cache.femaleHealthPhoneNotifyConfig);
  // The phone's reminders must use the days from the phone's settings (4, 3, 1), not those from
  // the watch (1, 4, 3).
  expect(environment.scheduledReminders).toMatchObject({
    cycleStartNotifyBefore: 4,
    ovulationStartNotifyBefore: 3,
    fertileStartNotifyBefore: 1,
  });
});

it('changes the lengths on which the prediction is based', async () => {
  Object.assign(watch.config, { period: 4, cyclePeriod: 30 });
  openCycleCalendar(userId);
  await advanceTime();
  renderScreen(CycleSettingScreenView, { mac: 'aa', loginInfo: createLoginInfo(userId), isFirstUse: false });
  await advanceTime();
  expect(getScreenText()).toBe('Adjust cycles | Period | 4 Days | Cycle | 30 Days | Period prediction | on');
  // The wheel starts with the current value.
  await tap('Period', 'CONFIRM', 'Cycle');
  // The period was confirmed unchanged, so just the cycle may differ afterwards: 31 instead of 30
  // days, with the period still at 4.
  turnWheel('Days', '31');
  await tap('CONFIRM', 'Period prediction');
  expect(getScreenText()).toBe('Adjust cycles | Period | 4 Days | Cycle | 31 Days | Period prediction | off');
  expect(watch.config).toMatchObject({ period: 4, cyclePeriod: 31, isPredictionOpen: false });
});
