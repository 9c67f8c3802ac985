/*
 * Tests the Android permissions with prompts that stay open until the test answers them. Each
 * mocked request is added to a list together with the function that resolves it, so a test can
 * decide when and whether a prompt returns a result. The tests share this list and the imported
 * module, so each test has to finish its requests.
 */
import { AppState } from 'react-native';
import { systemPermissions } from './systemPermissions.android';

const mockPrompts: { names: string[]; respond(results: Record<string, string>): void }[] = [];
// Jest replaces "react-native" with this file.
jest.mock('react-native-web/dist/index', () => ({
  PermissionsAndroid: {
    // Differs from the answers given to the prompts, which shows whether a status comes from a
    // check or from a prompt.
    check: async (name: string) => name !== 'android.permission.CAMERA',
    requestMultiple: (names: string[]) =>
      new Promise((respond) => {
        mockPrompts.push({ names, respond });
      }),
  },
}));

beforeEach(() => {
  // The mock keeps adding to this same array, so it's emptied instead of replaced.
  mockPrompts.length = 0;
});

/**
 * The timer only fires after the promise callbacks that are already waiting, so a queued request
 * can reach its prompt by then.
 */
const waitForUpdates = () => new Promise((resolve) => setTimeout(resolve));

it('reports which permissions the user of an Android phone has granted', async () => {
  expect(await systemPermissions.checkPermissions(['READ_SMS', 'CAMERA', 'READ_CONTACTS'])).toEqual({
    READ_SMS: 'granted',
    CAMERA: 'denied',
    READ_CONTACTS: 'granted',
  });
});

it('shows one permission prompt at a time on Android', async () => {
  const smsPromise = systemPermissions.requestPermissions(['READ_SMS']);
  const cameraPromise = systemPermissions.requestPermissions(['CAMERA']);
  await waitForUpdates();
  expect(mockPrompts.map(({ names }) => names)).toEqual([['android.permission.READ_SMS']]);

  mockPrompts[0]?.respond({ 'android.permission.READ_SMS': 'never_ask_again' });
  expect(await smsPromise).toEqual({ READ_SMS: 'blocked' });
  await waitForUpdates();
  // The first request is finished, but the second one still counts as open.
  expect(systemPermissions.isPermissionPromptOpen()).toBe(true);

  mockPrompts[1]?.respond({ 'android.permission.CAMERA': 'granted' });
  expect(await cameraPromise).toEqual({ CAMERA: 'granted' });
  expect(systemPermissions.isPermissionPromptOpen()).toBe(false);
});

it('uses the current permissions if a prompt was closed but never returned a result', async () => {
  jest.useFakeTimers();
  const addAppStateListener = jest.spyOn(AppState, 'addEventListener');
  // Calls the listener that the first request has registered.
  const setAppState = (state: 'active' | 'background') => addAppStateListener.mock.calls[0]?.[1](state);
  const unansweredPromise = systemPermissions.requestPermissions(['READ_SMS']);
  const cameraPromise = systemPermissions.requestPermissions(['CAMERA']);
  await jest.advanceTimersByTimeAsync(1000);
  setAppState('background');
  // The background state has cleared the timer, so even a minute doesn't end the first request,
  // and the second one stays in the queue.
  await jest.advanceTimersByTimeAsync(60_000);
  expect(mockPrompts).toHaveLength(1);
  setAppState('active');
  // The full 5000 ms start again when the app becomes active. The second that passed before
  // doesn't count.
  await jest.advanceTimersByTimeAsync(5000);
  expect(await unansweredPromise).toEqual({ READ_SMS: 'granted' });
  mockPrompts[1]?.respond({ 'android.permission.CAMERA': 'granted' });
  expect(await cameraPromise).toEqual({ CAMERA: 'granted' });
  expect(systemPermissions.isPermissionPromptOpen()).toBe(false);
});
