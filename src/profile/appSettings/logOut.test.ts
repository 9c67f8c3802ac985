import { createTestNavigation } from '../../app/navigation/testing';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { SettingScreen } from './SettingScreen';

jest.mock('../../cloud/VmWatchFetchAccess');

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  startUserSession();
  DataCache.getInstance().autoLoginCache.jwtToken = 'j';
  jest.useFakeTimers();
});

afterEach(() => jest.useRealTimers());

it('signs out once after three seconds without a response from the cloud, and cancels the phone reminders', async () => {
  mockRequest('_onUserLogOut', () => new Promise((resolve) => setTimeout(resolve, 5000)));
  const cancelReminders = jest.spyOn(Iot.appManager, 'cancelFemaleHealthNotificationTask');
  const navigation = createTestNavigation();
  const screen = new SettingScreen(navigation);
  void screen.logOut();
  void screen.logOut();
  await jest.advanceTimersByTimeAsync(2900);
  expect(screen.state.isLoggingOut).toBe(true);
  expect(navigation.navigate).not.toHaveBeenCalled();

  await jest.advanceTimersByTimeAsync(200);
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(2000);
  expect(navigation.navigate.mock.calls).toEqual([['Auth']]);
  expect(getCurrentSession().hasEnded).toBe(true);
  expect(cancelReminders).toHaveBeenCalledTimes(1);
  expect(DataCache.getInstance().autoLoginCache.jwtToken).toBe('');
});
