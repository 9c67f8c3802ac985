import { createTestNavigation } from '../../app/navigation/testing';
import { Iot } from '../../platform/native/Iot';
import * as announcements from '../../platform/showToast';
import { SleepSettingScreen } from './SleepSettingScreen';
import { sleepGoalRows } from './sleepGoal';

let goalOnWatch: number;
const { devicesManager } = Iot;
const announce = jest.spyOn(announcements, 'showToast');
const settled = () => jest.advanceTimersByTimeAsync(0);

function openPage() {
  const page = new SleepSettingScreen(createTestNavigation({ mac: 'aa:bb' }));
  page.onMount();
  return page;
}

beforeEach(() => {
  jest.useFakeTimers();
  announce.mockReset();
  goalOnWatch = 445;
  jest.spyOn(devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(devicesManager, 'getInitialSleepGoalFromWatch').mockImplementation(async () => goalOnWatch);
  jest.spyOn(devicesManager, 'setSleepGoalToWatch').mockImplementation(async (_, goal) => {
    goalOnWatch = goal;
  });
});
afterEach(() => jest.useRealTimers());

it('keeps the minutes of a goal that is not offered when only the hour is turned', async () => {
  const page = openPage();
  await settled();
  expect(page.state).toMatchObject({ goal: 445, showLoading: false });
  const { hours, minutes } = sleepGoalRows(445);
  expect(hours.rows).toEqual(['4', '5', '6', '7', '8', '9', '10', '11', '12']);
  expect(minutes).toEqual({ rows: ['0', '10', '20', '25', '30', '40', '50'], start: 25 });
  page._onConfirmClick('9', String(minutes.start));
  expect(page.state.showLoading).toBe(true);
  await settled();
  expect(goalOnWatch).toBe(565);
  expect(page.state).toMatchObject({ goal: 565, showLoading: false });
});

it('shows the goal that the watch really has after it refused another', async () => {
  const page = openPage();
  await settled();
  jest.mocked(devicesManager.setSleepGoalToWatch).mockRejectedValue({ code: 'refused' });
  page._onConfirmClick('12', '0');
  await settled();
  expect(page.state).toMatchObject({ goal: 445, showLoading: false });
  expect(announce).toHaveBeenCalledWith('Setting failed');
});

it('waits for a slow watch, and not for ever for one that says nothing', async () => {
  const slowly = () => new Promise<number>((resolve) => setTimeout(resolve, 14_000, goalOnWatch));
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockImplementation(slowly);
  const slow = openPage();
  await jest.advanceTimersByTimeAsync(14_000);
  expect(slow.state.goal).toBe(445);
  jest.mocked(devicesManager.getInitialSleepGoalFromWatch).mockReturnValue(new Promise(() => {}));
  const page = openPage();
  await jest.advanceTimersByTimeAsync(15_000);
  expect(page.state).toMatchObject({ showLoading: false });
  expect(page.state.goal).toBeUndefined();
  expect(announce).toHaveBeenCalledWith('Syncing failed');
});
