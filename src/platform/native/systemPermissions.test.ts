import { AppState } from 'react-native';
import { systemPermissions } from './systemPermissions.android';

const mockQuestions: { names: string[]; answer(answers: Record<string, string>): void }[] = [];
// What tests get in place of "react-native".
jest.mock('react-native-web/dist/index', () => ({
  PermissionsAndroid: {
    check: async () => true,
    requestMultiple: (names: string[]) =>
      new Promise((answer) => {
        mockQuestions.push({ names, answer });
      }),
  },
}));

const settle = () => new Promise((resolve) => setTimeout(resolve));

it('has Android ask one question after the other', async () => {
  const sms = systemPermissions.requestPermissions(['READ_SMS']);
  const camera = systemPermissions.requestPermissions(['CAMERA']);
  await settle();
  expect(mockQuestions.map(({ names }) => names)).toEqual([['android.permission.READ_SMS']]);

  mockQuestions[0]?.answer({ 'android.permission.READ_SMS': 'never_ask_again' });
  expect(await sms).toEqual({ READ_SMS: 'blocked' });
  await settle();
  expect(systemPermissions.isPermissionPromptOpen()).toBe(true);

  mockQuestions[1]?.answer({ 'android.permission.CAMERA': 'granted' });
  expect(await camera).toEqual({ CAMERA: 'granted' });
  expect(systemPermissions.isPermissionPromptOpen()).toBe(false);
});

it('takes a question for answered when the app has been in front for some seconds', async () => {
  jest.useFakeTimers();
  const appStates = jest.spyOn(AppState, 'addEventListener');
  const turnApp = (state: 'active' | 'background') => appStates.mock.calls[0]?.[1](state);
  const forgotten = systemPermissions.requestPermissions(['READ_SMS']);
  const camera = systemPermissions.requestPermissions(['CAMERA']);
  await jest.advanceTimersByTimeAsync(1000);
  turnApp('background');
  await jest.advanceTimersByTimeAsync(60_000);
  expect(mockQuestions).toHaveLength(3);
  turnApp('active');
  await jest.advanceTimersByTimeAsync(5000);
  expect(await forgotten).toEqual({ READ_SMS: 'granted' });
  mockQuestions[3]?.answer({ 'android.permission.CAMERA': 'granted' });
  expect(await camera).toEqual({ CAMERA: 'granted' });
  expect(systemPermissions.isPermissionPromptOpen()).toBe(false);
  jest.useRealTimers();
});
