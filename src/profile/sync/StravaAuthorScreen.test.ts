import { onToast } from '../../app/widgets/testing';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { StravaAuthorScreen } from './StravaAuthorScreen';

jest.mock('../../cloud/VmWatchFetchAccess');

const toasts: string[] = [];
const saveCode = mockRequest('_onSaveStravaCode', () => {});
const refusal = new CloudFailure({ code: 500, message: 'refused' });

const waitForUpdates = () => jest.advanceTimersByTimeAsync(0);

/** Returns whether a newly opened screen shows Strava as connected. */
async function isShownAsConnected(): Promise<boolean> {
  const screen = new StravaAuthorScreen();
  screen.onMount();
  await waitForUpdates();
  return screen.state.stravaAuth;
}

beforeEach(async () => {
  jest.useFakeTimers();
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(true);
  await Iot.appManager.deleteStravaCode();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

it('connects and disconnects Strava only if the cloud accepts the change', async () => {
  const screen = new StravaAuthorScreen();
  saveCode.mockRejectedValueOnce(refusal);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([false, false]);
  expect(toasts).toEqual(['refused']);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([true, true]);
  saveCode.mockRejectedValueOnce(refusal);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([true, true]);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([false, false]);
  await expect(decryptValue(saveCode.mock.lastCall?.[0].stravaCode)).resolves.toBe('null');
});

it('does not open the Strava login without a network', async () => {
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(false);
  const stravaAuth = jest.spyOn(Iot.appManager, 'stravaAuth').mockClear();
  await new StravaAuthorScreen().toggleConnection();
  expect(stravaAuth).not.toHaveBeenCalled();
  expect(saveCode).not.toHaveBeenCalled();
});
