import { systemPermissions } from './systemPermissions.android';

const mockQuestions: { names: string[]; answer(answers: Record<string, string>): void }[] = [];
// What tests get in place of "react-native".
jest.mock('react-native-web/dist/index', () => ({
  PermissionsAndroid: {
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
  expect(systemPermissions.isAsking()).toBe(true);

  mockQuestions[1]?.answer({ 'android.permission.CAMERA': 'granted' });
  expect(await camera).toEqual({ CAMERA: 'granted' });
  expect(systemPermissions.isAsking()).toBe(false);
});
