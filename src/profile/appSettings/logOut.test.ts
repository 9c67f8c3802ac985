/*
 * Tests the logout directly on the model, without rendering the screen or going through the
 * confirmation dialog.
 */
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
});

it('logs out without waiting for the cloud, and cancels the phone reminders', () => {
  // The cloud never responds in this test, so the logout has to finish without it.
  const sendLogout = mockRequest('_onUserLogOut', () => new Promise(() => {}));
  const cancelReminders = jest.spyOn(Iot.appManager, 'cancelFemaleHealthNotificationTask');
  const navigation = createTestNavigation();
  // The expectations follow without an `await`. So the request, the end of the session, the
  // cleared token and the navigation all have to happen before `logOut` returns.
  new SettingScreen(navigation).logOut();
  expect(sendLogout.mock.calls).toEqual([[expect.objectContaining({ jwtToken: 'j' })]]);
  expect(navigation.navigate.mock.calls).toEqual([['Auth']]);
  expect(getCurrentSession().hasEnded).toBe(true);
  expect(cancelReminders).toHaveBeenCalledTimes(1);
  expect(DataCache.getInstance().autoLoginCache.jwtToken).toBe('');
});
