/*
 * Tests the settings screen through its visible text and the calls that taps cause. One test goes
 * through the rows on both platforms, the other through the logout with its confirmation. Both
 * start with a running session and a login token in the cache, which the logout has to end and
 * clear.
 */
import { cleanup } from '@testing-library/react';
import { Linking } from 'react-native';
import { getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { LOGIN_INFO } from '../../device/testing';
import { buildSettings } from '../../platform/buildSettings';
import { DataCache } from '../../platform/DataCache';
import { GoogleSignIn } from '../../platform/externalSignIn';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { recordStore } from '../../platform/storage/RecordStore';
import { LOGIN_TYPE } from '../../platform/storageKeys';
import { SettingScreenView } from './SettingScreenView';

// Replaces the module for cloud requests. `mockRequest` sets the response where a test needs one.
jest.mock('../../cloud/VmWatchFetchAccess');

beforeEach(async () => {
  jest.useFakeTimers();
  // The token below is written to the cache only after the cache has been loaded.
  await DataCache.getInstance().whenLoaded;
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  startUserSession();
  DataCache.getInstance().autoLoginCache.jwtToken = 'j';
});

it('opens the screen or web page of each row, and hides the background protection on an iPhone', async () => {
  jest.replaceProperty(phone, 'os', 'android');
  const openPage = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  const { navigate } = renderScreen(SettingScreenView, { loginInfo: LOGIN_INFO });
  const rows = [
    'Sync with third party services',
    'Background protection',
    'User Agreement',
    'Privacy Policy',
    'Open Source Licenses',
    'Unit settings',
    'Color theme',
    'About',
    'DELETE ACCOUNT',
  ];
  // `navigate` only records its calls here, so the settings stay on the screen and the rows can be
  // tapped one after the other.
  await tap(...rows);
  // Accepts any host, but the address has to end with the given path.
  const websiteUrl = (path: string) => expect.stringMatching(new RegExp(`^https?://.+/${path}$`));
  // Nine taps lead to eight navigations, because the row for deleting the account opens a web page
  // instead.
  expect(navigate.mock.calls).toEqual([
    ['syncWithThirdPartyScreen'],
    ['backgroundProtectionScreen'],
    ['service', { type: 2, url: websiteUrl('user-agreement'), title: 'User Agreement' }],
    ['service', { type: 2, url: websiteUrl('privacy-policy'), title: 'Privacy Policy' }],
    ['service', { type: 3, title: 'Open Source Licenses' }],
    ['unitsSettingScreen', { loginInfo: LOGIN_INFO }],
    ['displaySettingScreen'],
    ['about'],
  ]);
  expect(openPage.mock.calls).toEqual([[buildSettings.accountDeletionPage]]);

  // Removes the Android screen, so that the text below comes only from the screen rendered for the
  // iPhone.
  cleanup();
  jest.replaceProperty(phone, 'os', 'ios');
  renderScreen(SettingScreenView);
  expect(getScreenText()).toBe(
    'SETTINGS | Sync with third party services | 24-hour clock | on | User Agreement | Privacy Policy | Open Source Licenses | Unit settings | Color theme | About | SIGN OUT | DELETE ACCOUNT',
  );
});

it('logs out after a confirmation, without waiting for the cloud, and cancels the phone reminders', async () => {
  // This promise never settles. If the logout waited for the response, the expectations below
  // would fail.
  const sendLogout = mockRequest('_onUserLogOut', () => new Promise(() => {}));
  const cancelReminders = jest.spyOn(Iot.appManager, 'cancelFemaleHealthNotificationTask');
  const disconnectPush = jest.spyOn(Iot.mqttManager, 'disConnectMqtt');
  // The saved login type and the Google sign-in have to exist first. Otherwise, the last two
  // expectations would hold even if the logout left them alone.
  await recordStore.save(LOGIN_TYPE, 1);
  await GoogleSignIn.signIn();
  const { navigate } = renderScreen(SettingScreenView);
  await tap('SIGN OUT');
  expect(getScreenText()).toBe('Are you sure you want to sign out? | NO | YES');
  await tap('NO');
  // Declining closes the dialog and leaves the session running.
  expect([getScreenText().startsWith('SETTINGS'), getCurrentSession().hasEnded]).toEqual([true, false]);
  await tap('SIGN OUT', 'YES');
  // The request contains the old token although the cache is empty afterwards, so the token must
  // be read before the session ends.
  expect(sendLogout.mock.calls).toEqual([[expect.objectContaining({ jwtToken: 'j' })]]);
  expect(navigate.mock.calls).toEqual([['Auth']]);
  expect(getCurrentSession().hasEnded).toBe(true);
  expect(cancelReminders).toHaveBeenCalledTimes(1);
  expect(disconnectPush).toHaveBeenCalledTimes(1);
  expect(DataCache.getInstance().autoLoginCache.jwtToken).toBe('');
  expect(await GoogleSignIn.isSignedIn()).toBe(false);
  // Otherwise, the app would log in automatically at the next start.
  await expect(recordStore.load(LOGIN_TYPE)).rejects.toThrow();
});
