/*
 * Drives the rendered first-time setup through taps and wheel turns and checks what reaches the
 * watch, the stored marks and the cloud. Edits stay in the screen until "Get started" writes them;
 * the upload, the navigation and the callback depend on the watch accepting that write. Stored
 * marks belong to a user ID, so opening the screen twice within a test shares them, although each
 * opening gets a new watch.
 */
import { cleanup, fireEvent } from '@testing-library/react';
import {
  advanceTime,
  findElement,
  getScreenText,
  renderScreen,
  tap,
  turnWheel,
} from '../../app/navigation/screenTesting';
import { CycleSettingScreenView } from './CycleSettingScreenView';
import { dayToWatchDate, defaultCycleConfig } from './cycleConfig';
import { dateToEpochDay, epochDayToDate } from './epochDays';
import { loadMarks, saveMarks } from './storedMarks';
import { createLoginInfo, FakeEnvironment, FakeWatch } from './testing';

/**
 * Raised before each test, so marks stored by one test can't become the suggested day of another.
 */
let userId = 200;

/**
 * Opens the setup with a new watch that has only the default config. The final wait lets the work
 * started at mount finish before a test reads or taps.
 */
async function openSetup() {
  const environment = new FakeEnvironment();
  const watch = new FakeWatch();
  environment.watches.aa = watch;
  watch.config = defaultCycleConfig;
  const onCycleConfigChange = jest.fn();
  const navigation = renderScreen(CycleSettingScreenView, {
    mac: 'aa',
    loginInfo: createLoginInfo(userId),
    isFirstUse: true,
    recentDate: '2026-05-20',
    period: 6,
    cycle: 29,
    isPredictionSwitchOpen: true,
    onCycleConfigChange,
  });
  await advanceTime();
  return { environment, watch, navigation, onCycleConfigChange };
}

/** Selects another day of the month that the screen suggests. */
async function selectDay(day: string) {
  await tap('Recent');
  turnWheel('Day', day);
  await tap('CONFIRM');
}

beforeEach(() => void userId++);
// Today is 20 May 2026 at noon, as months count from 0. Day 21 in the table below is therefore in
// the future.
beforeEach(() => void jest.useFakeTimers({ now: new Date(2026, 4, 20, 12) }));

it('sends the settings once after "Get started", and stays open if the watch rejects them', async () => {
  const { environment, watch, navigation, onCycleConfigChange } = await openSetup();
  await selectDay('11');
  await tap('Period');
  turnWheel('Days', '7');
  await tap('CONFIRM', 'Period prediction');
  expect(getScreenText()).toBe(
    'Adjust cycles | Recent | 2026-05-11 | Period | 7 Days | Cycle | 29 Days | Period prediction | off | Get started',
  );
  // During the first setup the pickers and the switch change only the screen's state, so neither
  // the watch nor the cloud may have seen anything yet.
  expect([watch.config, environment.uploads]).toEqual([defaultCycleConfig, []]);

  watch.behaviour = 'rejects';
  await tap('Get started');
  expect(navigation.replace).not.toHaveBeenCalled();

  watch.behaviour = 'accepts';
  const startButton = findElement('Get started');
  // Both clicks happen before time advances, so the second one arrives while the first write is
  // still running. The single callback at the end proves that it was ignored.
  fireEvent.click(startButton);
  fireEvent.click(startButton);
  await advanceTime();
  const start = new Date(2026, 4, 11);
  expect(watch.config).toEqual({
    ...defaultCycleConfig,
    period: 7,
    cyclePeriod: 29,
    cycleStartDate: dayToWatchDate(dateToEpochDay(start)),
  });
  // The end day is included: a period of 7 days from 11 May ends on 11 + 7 - 1 = 17 May.
  expect(environment.uploads.at(-1)).toMatchObject({
    femaleRecentTime: String(start.getTime()),
    femaleEndTime: String(new Date(2026, 4, 17).getTime()),
    femalePeriod: '7',
    femaleCycle: '29',
  });
  expect(navigation.replace.mock.calls).toEqual([
    ['femaleHealthScreen', expect.objectContaining({ connectedMac: 'aa', isCycleSettingPush: true })],
  ]);
  expect(onCycleConfigChange).toHaveBeenCalledTimes(1);
});

const getMayDay = (day: number) => dateToEpochDay(new Date(2026, 4, day));
const lastPeriod = { startDate: getMayDay(1), endDate: getMayDay(5) };
/**
 * Runs from 3 to 7 April. It must survive each setup unchanged, since only the latest period is
 * open to change.
 */
const earlierPeriod = { startDate: lastPeriod.startDate - 28, endDate: lastPeriod.endDate - 28 };

// Each row gives the marks expected after the earlier period. With a last period of 1 to 5 May,
// day 10 adds nothing while day 11 starts a new period, which lasts until 16 May because the
// length is 6 days.
it.each([
  ['the suggested day', undefined, [lastPeriod]],
  ['a day too close to the last period', '10', [lastPeriod]],
  ['a day in the future', '21', [lastPeriod]],
  ['a new first day', '11', [lastPeriod, { startDate: getMayDay(11), endDate: getMayDay(16) }]],
])('uses the right first day when a second watch is set up with %s', async (_, selectedDay, marks) => {
  await saveMarks(userId, [earlierPeriod, lastPeriod]);
  await openSetup();
  // The stored mark wins over the suggested 2026-05-20 that openSetup passes as a parameter.
  expect(getScreenText()).toContain('Recent | 2026-05-01');
  // The user closes the screen and opens it again.
  cleanup();
  const { environment, watch } = await openSetup();
  expect(getScreenText()).toContain('Recent | 2026-05-01');
  if (selectedDay) await selectDay(selectedDay);
  // The selected day stays if the watch rejects the first attempt.
  jest.spyOn(watch, 'write').mockRejectedValueOnce(new Error());
  // The first tap fails on the mocked rejection and the second one succeeds with the same values.
  await tap('Get started', 'Get started');
  expect(await loadMarks(userId)).toEqual([earlierPeriod, ...marks]);
  const firstDay = epochDayToDate(marks.at(-1)?.startDate ?? 0);
  // The cloud gets the first day of the latest mark, not the selected day: when day 10 or 21 is
  // refused, it is still 1 May.
  expect(environment.uploads.at(-1)?.femaleRecentTime).toBe(String(firstDay.getTime()));
  expect(watch.config).toMatchObject({ isPredictionOpen: true, period: 6, cyclePeriod: 29 });
});

it('uploads nothing if the watch rejects the setup', async () => {
  const { environment, watch } = await openSetup();
  jest.spyOn(watch, 'write').mockRejectedValue(new Error());
  await tap('Get started');
  expect(environment.uploads).toEqual([]);
});

it('notifies the home screen of the setup even after the setup screen is closed', async () => {
  const { watch, navigation, onCycleConfigChange } = await openSetup();
  // Keeps the write running after the tap returns, so that the screen can be closed in the middle
  // of it.
  watch.getDelayMs = () => 3000;
  await tap('Get started');
  expect(findElement('Get started').closest('[role=button]')?.getAttribute('aria-disabled')).toBe('true');
  cleanup();
  await advanceTime(10_000);
  expect(onCycleConfigChange).toHaveBeenCalledTimes(1);
  // A closed screen must not navigate, because that would replace whatever the user has opened
  // since. The callback has no such condition.
  expect(navigation.replace).not.toHaveBeenCalled();
});
