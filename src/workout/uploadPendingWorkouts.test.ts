import AsyncStorage from '@react-native-async-storage/async-storage';
import type { OnFailure } from '../cloud/access/requestHelpers';
import { CloudFailure } from '../cloud/http';
import { startUserSession } from '../cloud/UserSession';
import { currentBrowserTabId } from '../platform/browserTabs';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import {
  loadPendingWorkouts,
  SPORT_PHONE,
  type SportPhoneRecord,
  savePendingWorkout,
  saveWorkoutDraft,
} from './pendingWorkouts';
import { uploadPendingWorkout, uploadPendingWorkouts } from './uploadPendingWorkouts';

type ResponseHandler = (response: { code: number }) => void;

const mockUpload = jest.fn<void, [{ sportType: string }, FormData, ResponseHandler, OnFailure]>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onAddUserMotionTrajectory = mockUpload;
  },
}));

let mockOpenTabs: string[] = [];

jest.mock('../platform/browserTabs', () => ({
  currentBrowserTabId: 'this one',
  isBrowserTabOpen: async (tab: string) => mockOpenTabs.includes(tab),
  runInOneBrowserTab: (_: string, work: () => unknown) => work(),
}));

let testNumber = 0;

const createWorkout = (userId: string, data: string): SportPhoneRecord => ({
  id: `${testNumber} ${data}`,
  userId,
  sportType: 'yoga',
  functionData: data,
  path: `file:///where/it/was/before/the/update/${data}`,
  fileName: data,
  deviceId: '',
});
const getPendingData = async () => (await loadPendingWorkouts()).map(({ functionData }) => functionData);
const getSentData = () => mockUpload.mock.calls.map(([, form]) => form.get('functionData'));

beforeEach(async () => {
  testNumber++;
  mockOpenTabs = [currentBrowserTabId];
  await AsyncStorage.clear();
  mockUpload.mockReset().mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 2000 }));
  jest.spyOn(FileStore, 'exists').mockResolvedValue(true);
  jest.spyOn(FileStore, 'write').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'createFilePart').mockImplementation(async (_path, name) => new File([], name));
  jest.spyOn(FileStore, 'remove').mockReset().mockResolvedValue(undefined);
});
afterEach(() => jest.restoreAllMocks());

it('uploads only the workouts of the given user, and deletes their track files', async () => {
  await Promise.all(
    [createWorkout('7', 'a'), createWorkout('8', 'b'), createWorkout('7', 'c')].map(savePendingWorkout),
  );
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a', 'c']);
  expect(await getPendingData()).toEqual(['b']);
  const paths = ['a', 'c'].map((name) => `${FileStore.documentsFolder}/${name}`);
  expect(jest.mocked(FileStore.remove).mock.calls.flat()).toEqual(paths);
});

it('uploads no more workouts after another user has signed in', async () => {
  for (const name of ['a', 'b']) await savePendingWorkout(createWorkout('7', name));
  mockUpload.mockImplementation((_params, _form, onSuccess) => {
    startUserSession();
    onSuccess({ code: 2000 });
  });
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
  expect(await getPendingData()).toEqual(['b']);
});

it('uploads a workout only once, even if two parts of the app start the upload at the same time', async () => {
  const workout = createWorkout('7', 'a');
  await savePendingWorkout(workout);
  await Promise.all([uploadPendingWorkout(workout), uploadPendingWorkouts('7')]);
  await uploadPendingWorkout(workout);
  expect(getSentData()).toEqual(['a']);
});

it.each([5001, 3003, 500])('keeps a workout if the cloud responds with error %i', async (code) => {
  mockUpload.mockImplementation((_params, _form, onSuccess, onFailure) =>
    code === 500 ? onFailure(new CloudFailure({ code, message: '' })) : onSuccess({ code }),
  );
  await savePendingWorkout(createWorkout('7', 'a'));
  await expect(uploadPendingWorkout(createWorkout('7', 'a'))).rejects.toMatchObject({ code });
  expect(await getPendingData()).toEqual(['a']);
});

it('uploads a draft only after the tab that was recording the workout has been closed', async () => {
  await saveWorkoutDraft(createWorkout('7', 'a'));
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual([]);
  mockOpenTabs = [];
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
});

it('uploads pending workouts even if the record of another workout is damaged', async () => {
  await recordStore.save(`${SPORT_PHONE}:1`, null);
  await savePendingWorkout(createWorkout('7', 'a'));
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
});

it('uploads a workout that the phone could not store, and only once, even if its draft cannot be deleted', async () => {
  const draft = createWorkout('7', 'a');
  await saveWorkoutDraft(draft);
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  jest.spyOn(AsyncStorage, 'removeItem').mockRejectedValue(new Error('busy'));
  const finishedWorkout = { ...draft, functionData: 'whole', track: '01ff' };
  await expect(savePendingWorkout(finishedWorkout)).rejects.toThrow('full');
  for (let attempt = 0; attempt < 2; attempt++) await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['whole']);
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ size: 4 });
});

it('stores a workout later if the phone had no space for it at first', async () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  const workout = { ...createWorkout('7', 'a'), track: '01ff' };
  await expect(savePendingWorkout(workout)).rejects.toThrow('full');
  expect(await getPendingData()).toEqual(['a']);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toHaveLength(1);
  expect(FileStore.write).toHaveBeenLastCalledWith(`${FileStore.documentsFolder}/a`, '01ff');
});

it('does not store a workout that was uploaded while its track was being written', async () => {
  const workout = { ...createWorkout('7', 'a'), track: '01ff' };
  jest.mocked(FileStore.write).mockRejectedValueOnce(new Error('full'));
  await expect(savePendingWorkout(workout)).rejects.toThrow('could not be stored');
  let finishWriting = () => {};
  jest.mocked(FileStore.write).mockReturnValueOnce(new Promise((resolve) => (finishWriting = resolve)));
  const pendingWorkoutsPromise = loadPendingWorkouts();
  await uploadPendingWorkout(workout);
  finishWriting();
  expect(await pendingWorkoutsPromise).toEqual([]);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toEqual([]);
  expect(FileStore.remove).toHaveBeenCalledTimes(2);
});

it('stores a workout with the track of its last draft until there is space for the complete track', async () => {
  const workout = { ...createWorkout('7', 'a'), track: '01ff', draftFileName: 'draft' };
  jest.mocked(FileStore.write).mockRejectedValueOnce(new Error('full'));
  await expect(savePendingWorkout(workout)).rejects.toThrow('could not be stored');
  const loadStoredWorkout = () => recordStore.load(`${SPORT_PHONE}:${workout.id}`);
  expect(await loadStoredWorkout()).toMatchObject({ fileName: 'draft' });
  await loadPendingWorkouts();
  expect(await loadStoredWorkout()).toMatchObject({ fileName: 'a' });
  expect(FileStore.remove).toHaveBeenCalledWith(`${FileStore.documentsFolder}/draft`);
});

it('uploads a workout with an empty track if its track file is missing', async () => {
  jest.mocked(FileStore.exists).mockResolvedValue(false);
  await savePendingWorkout(createWorkout('7', 'a'));
  await uploadPendingWorkouts('7');
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: 'a', size: 0 });
});

it.each([
  ['one workout', (workout: object) => workout, ['a']],
  [
    'several workouts',
    (workout: object) => [
      { ...workout, functionData: 'b' },
      null,
      { ...workout, functionData: 'c', draftOf: 1 },
    ],
    ['b', 'c'],
  ],
])('uploads workouts from an earlier version of the app: %s', async (_, toLegacyFormat, expected) => {
  const { id: _id, ...workout } = createWorkout('7', 'a');
  await recordStore.save(SPORT_PHONE, toLegacyFormat(workout));
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(expected);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toEqual([]);
});
