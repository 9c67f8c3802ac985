import { createTestNavigation } from '../../app/navigation/testing';
import { Iot } from '../../platform/native/Iot';
import * as announcements from '../../platform/showToast';
import { getSleepGoalWheels } from './getSleepGoalWheels';
import { SleepSettingScreen } from './SleepSettingScreen';

let goalOnWatch: number;
const { devicesManager } = Iot;
const showToast = jest.spyOn(announcements, 'showToast');
const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

function openScreen() {
  const model = new SleepSettingScreen(createTestNavigation({ mac: 'aa:bb' }));
  model.onMount();
  return model;
}

beforeEach(() => {
  jest.useFakeTimers();
  showToast.mockReset();
  goalOnWatch = 445;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getInitialSleepGoalFromWatch').mockImplementation(async () => goalOnWatch);
  jest.spyOn(devicesManager, 'setSleepGoalToWatch').mockImplementation(async (_, goal) => {
    goalOnWatch = goal;
  });
});
afterEach(() => jest.useRealTimers());

it('keeps minutes that are not among the options if only the hour is changed', async () => {
  const model = openScreen();
  await waitForUpdates();
  expect(model.state).toMatchObject({ goalMinutes: 445, showLoading: false });
  const { hours, minutes } = getSleepGoalWheels(445);
  expect(hours.rows).toEqual(['4', '5', '6', '7', '8', '9', '10', '11', '12']);
  expect(minutes).toEqual({ rows: ['0', '10', '20', '25', '30', '40', '50'], initialValue: 25 });
  model._onConfirmClick('9', String(minutes.initialValue));
  expect(model.state.showLoading).toBe(true);
  await waitForUpdates();
  expect(goalOnWatch).toBe(565);
  expect(model.state).toMatchObject({ goalMinutes: 565, showLoading: false });
});

it("shows the watch's previous goal again after the watch has rejected a new one", async () => {
  const model = openScreen();
  await waitForUpdates();
  jest.mocked(devicesManager.setSleepGoalToWatch).mockRejectedValue({ code: 'refused' });
  model._onConfirmClick('12', '0');
  await waitForUpdates();
  expect(model.state).toMatchObject({ goalMinutes: 445, showLoading: false });
  expect(showToast).toHaveBeenCalledWith('Setting failed');
});

it('waits for a slow watch, but not endlessly for one that does not respond', async () => {
  const respondSlowly = () => new Promise<number>((resolve) => setTimeout(resolve, 14_000, goalOnWatch));
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockImplementation(respondSlowly);
  const slowModel = openScreen();
  await jest.advanceTimersByTimeAsync(14_000);
  expect(slowModel.state.goalMinutes).toBe(445);
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockReturnValue(new Promise(() => {}));
  const model = openScreen();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(model.state).toMatchObject({ showLoading: false });
  expect(model.state.goalMinutes).toBeUndefined();
  expect(showToast).toHaveBeenCalledWith('Syncing failed');
});
