/*
 * Follows the version check through the whole screen: the mocked request supplies 9.0.1, the
 * update row shows it, and a tap on that row opens the store page.
 */
import { Linking } from 'react-native';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { buildSettings } from '../../platform/buildSettings';
import { phone } from '../../platform/phone';
import { MineScreenView } from './MineScreenView';

const mockGet = jest.fn();
// Jest moves this call above the imports, so mockGet has no value yet when the factory runs. The
// arrow function reads it only when a request is made.
jest.mock('../../cloud/http', () => ({
  ...jest.requireActual('../../cloud/http'),
  HttpGet: (url: string) => mockGet(url),
}));

it('shows an iPhone user the newer version in the App Store, and opens its page there', async () => {
  jest.useFakeTimers();
  // Both replacements are needed, because other systems and variants return before any request.
  jest.replaceProperty(phone, 'os', 'ios');
  jest.replaceProperty(buildSettings, 'cloudVariant', 'production');
  // The response doesn't have the format of the cloud, so it counts as an error.
  mockGet.mockRejectedValue({ response: { results: [{ version: '9.0.1' }] } });
  const openPage = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  renderScreen(MineScreenView);
  await advanceTime();
  expect(mockGet.mock.calls).toEqual([[buildSettings.storeLookupUrl]]);
  expect(getScreenText()).toBe(
    'DAILY GOAL | FAQ | Check for updates | New version available: V9.0.1 | V1.0.0 | User feedback | Contact us',
  );
  await tap('Check for updates');
  expect(openPage.mock.calls).toEqual([[buildSettings.appStorePage]]);
});
