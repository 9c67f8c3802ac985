import { CloudFailure } from '../../cloud/http';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { systemServices } from '../../platform/systemServices';
import { StravaAuthorScreen } from './StravaAuthorScreen';
import { sendWaitingStravaCode } from './stravaCode';

const mockSave = jest.fn();
const mockToast = jest.fn();

jest.mock('../../app/widgets/toast', () => ({ toastShort: (text: string) => mockToast(text) }));

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onSaveStravaCode = mockSave;
  },
}));

const answer = (code: number) =>
  mockSave.mockImplementation((_, ok, err) =>
    code === 2000 ? ok({ code, data: {} }) : err(new CloudFailure({ code, message: 'refused' })),
  );

const settle = () => new Promise((resolve) => setTimeout(resolve, 10));

/** What a screen that is opened now would say. */
async function isLinked(): Promise<boolean> {
  const screen = new StravaAuthorScreen();
  screen.onMount();
  await settle();
  return screen.state.stravaAuth;
}

beforeEach(async () => {
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(true);
  await Iot.appManager.deleteStravaCode();
  mockSave.mockReset();
});

it('counts as linked what cloud and phone agree on', async () => {
  const screen = new StravaAuthorScreen();
  answer(500);
  await screen.change();
  expect([screen.state.stravaAuth, await isLinked()]).toEqual([false, false]);
  expect(mockToast).toHaveBeenLastCalledWith('refused');
  answer(2000);
  await screen.change();
  expect([screen.state.stravaAuth, await isLinked()]).toEqual([true, true]);
  answer(500);
  await screen.change();
  expect([screen.state.stravaAuth, await isLinked()]).toEqual([true, true]);
  answer(2000);
  await screen.change();
  expect([screen.state.stravaAuth, await isLinked()]).toEqual([false, false]);
  await expect(decryptValue(mockSave.mock.lastCall?.[0].stravaCode)).resolves.toBe('null');
});

it('sends a code that has not reached the cloud with the next start', async () => {
  mockSave.mockImplementation(() => {});
  void new StravaAuthorScreen().change();
  await settle();
  answer(2000);
  await sendWaitingStravaCode();
  await sendWaitingStravaCode();
  expect(mockSave).toHaveBeenCalledTimes(2);
  expect(await decryptValue(mockSave.mock.lastCall?.[0].stravaCode)).toBe(
    await decryptValue((await Iot.appManager.getStravaCode()) ?? ''),
  );
});

it('asks nobody without a network', async () => {
  jest.spyOn(systemServices, 'isOnline').mockResolvedValue(false);
  const stravaAuth = jest.spyOn(Iot.appManager, 'stravaAuth').mockClear();
  await new StravaAuthorScreen().change();
  expect(stravaAuth).not.toHaveBeenCalled();
  expect(mockSave).not.toHaveBeenCalled();
});
