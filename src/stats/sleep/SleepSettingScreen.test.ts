/*
 * Tests the sleep goal screen through the text that it shows, with the watch replaced by spies on
 * `devicesManager`. The spies share `goalOnWatch`, which reading returns and writing changes. Fake
 * timers let the tests pass long waits at once, so a test has to advance the time before it checks
 * the result of a request.
 */
import { cleanup } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap, turnWheel } from '../../app/navigation/screenTesting';
import { Iot } from '../../platform/native/Iot';
import { SleepSettingScreenView } from './SleepSettingScreenView';

let goalOnWatch: number;
const { devicesManager } = Iot;

async function openScreen() {
  renderScreen(SleepSettingScreenView, { mac: 'aa:bb' });
  await advanceTime();
}

beforeEach(() => {
  jest.useFakeTimers();
  // 465 minutes are 7 hr 45 min, which lies between the ten-minute steps of the wheel.
  goalOnWatch = 465;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getInitialSleepGoalFromWatch').mockImplementation(async () => goalOnWatch);
  jest.spyOn(devicesManager, 'setSleepGoalToWatch').mockImplementation(async (_, goal) => {
    goalOnWatch = goal;
  });
});

it('keeps minutes that are not among the options if only the hour is changed', async () => {
  await openScreen();
  expect(getScreenText()).toBe('SETTINGS | DURATION | Goal | 7 hr 45 min');
  await tap('Goal');
  expect(getScreenText()).toBe(
    'Goal | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11 | 12 | hr | 0 | 10 | 20 | 30 | 40 | 45 | 50 | min | CANCEL | CONFIRM',
  );
  turnWheel('hr', '9');
  await tap('CONFIRM');
  // 9 * 60 + 45 = 585: the untouched minute wheel still delivers its 45.
  expect(goalOnWatch).toBe(585);
  expect(getScreenText()).toContain('9 hr 45 min');
});

it("shows the watch's previous goal again after the watch has rejected a new one", async () => {
  await openScreen();
  // Replaces the spy that stores the goal, so `goalOnWatch` stays at 465.
  jest.mocked(devicesManager.setSleepGoalToWatch).mockRejectedValue({ code: 'refused' });
  await tap('Goal');
  turnWheel('hr', '12');
  await tap('CONFIRM');
  expect(getScreenText()).toBe('SETTINGS | DURATION | Goal | 7 hr 45 min | Setting failed');
});

it('waits for a slow watch, but not endlessly for one that does not respond', async () => {
  const respondSlowly = () => new Promise<number>((resolve) => setTimeout(resolve, 14_000, goalOnWatch));
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockImplementation(respondSlowly);
  await openScreen();
  await advanceTime(14_000);
  expect(getScreenText()).toContain('7 hr 45 min');
  // This promise never settles, so the loading view must stay after the goal is confirmed.
  jest.mocked(devicesManager.setSleepGoalToWatch).mockReturnValue(new Promise(() => {}));
  await tap('Goal', 'CONFIRM');
  expect(getScreenText()).toBe('(loading)');
  // Removes the first screen, as its text would otherwise mix with that of the second one.
  cleanup();
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockReturnValue(new Promise(() => {}));
  await openScreen();
  expect(getScreenText()).toBe('(loading)');
  await advanceTime(15_000);
  expect(getScreenText()).toBe('SETTINGS | DURATION | Goal | _ | Syncing failed');
});
