import AsyncStorage from '@react-native-async-storage/async-storage';
import type { OnFailure } from '../cloud/access/calling';
import { CloudFailure } from '../cloud/http';
import { beginSignIn } from '../cloud/SignIn';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import { keepDraft, keepPhoneWorkout, SPORT_PHONE, type SportPhoneRecord } from './phoneWorkouts';
import { uploadPhoneWorkout, uploadWaitingWorkouts } from './uploadPhoneWorkouts';

type Answer = (reply: { code: number }) => void;

const mockUpload = jest.fn<void, [{ sportType: string }, FormData, Answer, OnFailure]>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onAddUserMotionTrajectory = mockUpload;
  },
}));

const waiting = (userId: string, name: string): SportPhoneRecord => ({
  userId,
  sportType: 'yoga',
  functionData: name,
  path: `file:///where/it/was/before/the/update/${name}`,
  fileName: name,
  deviceId: '',
});
const left = () => recordStore.load<SportPhoneRecord[]>(SPORT_PHONE).catch(() => []);
const sent = () => mockUpload.mock.calls.map(([, form]) => (form.get('movementTrack') as File).name);

beforeEach(async () => {
  await AsyncStorage.clear();
  mockUpload.mockReset().mockImplementation((_params, _form, ok) => ok({ code: 2000 }));
  jest.spyOn(FileStore, 'formPart').mockImplementation(async (_path, name) => new File([], name));
  jest.spyOn(FileStore, 'remove').mockReset().mockResolvedValue(undefined);
});

it('leaves the workouts of others to their next session, and no track of its own behind', async () => {
  await Promise.all([waiting('7', 'a'), waiting('8', 'b'), waiting('7', 'c')].map(keepPhoneWorkout));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a', 'c']);
  expect(await left()).toEqual([waiting('8', 'b')]);
  const paths = ['a', 'c'].map((name) => `${FileStore.documents}/${name}`);
  expect(jest.mocked(FileStore.remove).mock.calls.flat()).toEqual(paths);
});

it('sends nothing to somebody who signs in during an upload', async () => {
  for (const name of ['a', 'b']) await keepPhoneWorkout(waiting('7', name));
  mockUpload.mockImplementation((_params, _form, ok) => {
    beginSignIn();
    ok({ code: 2000 });
  });
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
  expect(await left()).toEqual([waiting('7', 'b')]);
});

it('keeps what waits when the phone could not read it once', async () => {
  await keepPhoneWorkout(waiting('7', 'a'));
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('busy'));
  await expect(keepDraft(waiting('7', 'b'))).rejects.toThrow('busy');
  expect(await left()).toEqual([waiting('7', 'a')]);
});

it('sends a workout once, whoever asks for it meanwhile', async () => {
  const workout = waiting('7', 'a');
  await keepPhoneWorkout(workout);
  await Promise.all([uploadPhoneWorkout(workout), uploadWaitingWorkouts('7')]);
  expect(sent()).toEqual(['a']);
});

it.each([5001, 3003, 500])('keeps a workout that the cloud answers with %i', async (code) => {
  mockUpload.mockImplementation((_params, _form, ok, err) =>
    code === 500 ? err(new CloudFailure({ code, message: '' })) : ok({ code }),
  );
  await keepPhoneWorkout(waiting('7', 'a'));
  await expect(uploadPhoneWorkout(waiting('7', 'a'))).rejects.toMatchObject({ code });
  expect(await left()).toEqual([waiting('7', 'a')]);
});

it('also sends what an earlier run of the app did not live to finish', async () => {
  await keepPhoneWorkout({ ...waiting('7', 'a'), draftOf: 1 });
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
});

it('also reads what earlier versions kept', async () => {
  await recordStore.save(SPORT_PHONE, waiting('7', 'a'));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
  expect(await left()).toEqual([]);
});
