/*
 * Checks which services the sync screen offers on each platform, and what the Apple Health screen
 * does once the user has answered the permission request. The answer comes from a simulated
 * control named "Phone settings".
 */
import { cleanup } from '@testing-library/react';
import { getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { pressControl } from '../../device/testing';
import { DataCache } from '../../platform/DataCache';
import { phone } from '../../platform/phone';
import { HealthConnectScreenView } from './HealthConnectScreenView';
import { SyncWithThirdPartyScreenView } from './SyncWithThirdPartyScreenView';

beforeEach(() => jest.useFakeTimers());
// Grants permissions again, so that the "off" case can't affect a later test.
afterEach(() => pressControl('Phone settings', 'Grants permissions', 'on'));

it('offers Apple Health only on an iPhone, and Strava on all phones', async () => {
  const title = 'Sync with third party services';
  const osMock = jest.replaceProperty(phone, 'os', 'android');
  renderScreen(SyncWithThirdPartyScreenView);
  expect(getScreenText()).toBe(`${title} | Strava`);
  // Removes the Android screen first, because the next text must come from the iPhone screen
  // alone.
  cleanup();
  osMock.replaceValue('ios');
  const { navigate } = renderScreen(SyncWithThirdPartyScreenView);
  expect(getScreenText()).toBe(`${title} | Sync with Apple Health | Strava`);
  await tap('Sync with Apple Health', 'Strava');
  expect(navigate.mock.calls).toEqual([['healthConnect'], ['stravaAuthorScreen']]);
});

it.each([
  ['on', true, 'Authorization successful'],
  ['off', false, 'Authorization failed'],
])('saves whether the user has granted access to Apple Health (%s)', async (option, isAllowed, message) => {
  await DataCache.getInstance().whenLoaded;
  // Starts from the opposite value, so the test passes only if the screen really saves the answer.
  // Waiting for the cache first keeps its loading from overlapping with this.
  DataCache.getInstance().saveHealth(!isAllowed);
  pressControl('Phone settings', 'Grants permissions', option);
  const { pop } = renderScreen(HealthConnectScreenView);
  await tap('Go to Health app');
  expect(DataCache.getInstance().healthProps.healthAuth).toBe(isAllowed);
  expect(getScreenText()).toContain(message);
  // The screen closes once after either answer, so a refusal doesn't keep the user there.
  expect(pop).toHaveBeenCalledTimes(1);
});
