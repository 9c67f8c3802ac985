import { onToast } from '../../app/widgets/testing';
import { CloudFailure } from '../../cloud/http';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { StravaAuthorScreen } from './StravaAuthorScreen';
import { sendPendingStravaCode } from './stravaCode';

const mockSave = jest.fn();
const toasts: string[] = [];

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    // An arrow function, because the code may create this object before the test has created `mockSave`.
    _onSaveStravaCode = (...args: unknown[]) => mockSave(...args);
  },
}));

const mockCloudResponse = (code: number) =>
  mockSave.mockImplementation((_, onSuccess, onFailure) =>
    code === 2000 ? onSuccess({ code, data: {} }) : onFailure(new CloudFailure({ code, message: 'refused' })),
  );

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
  mockSave.mockReset();
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});

it('connects and disconnects Strava only if the cloud accepts the change', async () => {
  const screen = new StravaAuthorScreen();
  mockCloudResponse(500);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([false, false]);
  expect(toasts).toEqual(['refused']);
  mockCloudResponse(2000);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([true, true]);
  mockCloudResponse(500);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([true, true]);
  mockCloudResponse(2000);
  await screen.toggleConnection();
  expect([screen.state.stravaAuth, await isShownAsConnected()]).toEqual([false, false]);
  await expect(decryptValue(mockSave.mock.lastCall?.[0].stravaCode)).resolves.toBe('null');
});

it('sends a Strava code again at the next start if it did not reach the cloud', async () => {
  mockSave.mockImplementation(() => {});
  void new StravaAuthorScreen().toggleConnection();
  await waitForUpdates();
  mockCloudResponse(2000);
  await sendPendingStravaCode();
  await sendPendingStravaCode();
  expect(mockSave).toHaveBeenCalledTimes(2);
  expect(await decryptValue(mockSave.mock.lastCall?.[0].stravaCode)).toBe(
    await decryptValue((await Iot.appManager.getStravaCode()) ?? ''),
  );
});

it('does not open the Strava login without a network', async () => {
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(false);
  const stravaAuth = jest.spyOn(Iot.appManager, 'stravaAuth').mockClear();
  await new StravaAuthorScreen().toggleConnection();
  expect(stravaAuth).not.toHaveBeenCalled();
  expect(mockSave).not.toHaveBeenCalled();
});
