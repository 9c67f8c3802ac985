/*
 * Tests how workouts stored on the phone reach the cloud, from saving through sending to cleaning
 * up. Two parts are replaced: the cloud call, which answers through callbacks, and the file store,
 * whose file parts expose their size. Records still go through `recordStore` to AsyncStorage, so a
 * test can make storage fail with spies. A test typically saves workouts, starts an upload, and
 * compares what was sent with what is left.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import type { OnFailure } from '../cloud/access/requestHelpers';
import { CloudFailure } from '../cloud/http';
import { startUserSession } from '../cloud/UserSession';
import { startActivity } from '../device/activities';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import {
  loadPendingWorkouts,
  type PendingWorkout,
  SPORT_PHONE,
  savePendingWorkout,
  saveWorkoutDraft,
} from './pendingWorkouts';
import { uploadPendingWorkout, uploadPendingWorkouts } from './uploadPendingWorkouts';

type ResponseHandler = (response: { code: number }) => void;

/**
 * Jest moves the `jest.mock` calls above the imports and lets their factories refer to outer
 * variables only if the names start with "mock".
 */
const mockUpload = jest.fn<void, [{ sportType: string }, FormData, ResponseHandler, OnFailure]>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Read when an instance is created, not when the factory runs, because `mockUpload` may not be
     * initialized yet at that time.
     */
    _onAddUserMotionTrajectory = mockUpload;
  },
}));

jest.mock('../platform/FileStore', () => {
  // Loaded inside the factory, since the imports of this module aren't available when it runs.
  const fileStore = jest.requireActual('../platform/storage/testing').createTestFileStore();
  // Puts the stored text into a real `File`, so that its size reveals which track was sent: '01ff'
  // gives 4, and a missing track 0.
  const createFilePart = async (path: string, name: string) =>
    new File([await fileStore.readText(path)], name);
  return { FileStore: { ...fileStore, createFilePart } };
});

/**
 * Makes the workout IDs differ between tests. The imported modules stay loaded for the whole run,
 * so anything they remember about an ID would otherwise carry over.
 */
let testNumber = 0;

/**
 * The path points to a folder that doesn't hold the file. The tests find the track under
 * `fileName` in the current documents folder, so an upload that relied on `path` would miss it.
 */
const createWorkout = (userId: string, data: string): PendingWorkout => ({
  id: `${testNumber} ${data}`,
  userId,
  sportType: 'yoga',
  functionData: data,
  path: `file:///where/it/was/before/the/update/${data}`,
  fileName: data,
  deviceId: '',
  track: '01ff',
});
/**
 * Not a mere read: `loadPendingWorkouts` also tries again to store workouts that could not be
 * saved before.
 */
const getPendingData = async () => (await loadPendingWorkouts()).map(({ functionData }) => functionData);
/**
 * Lists every attempt in order, including those that the cloud rejected.
 */
const getSentData = () => mockUpload.mock.calls.map(([, form]) => form.get('functionData'));
const getFileNames = () => FileStore.list(FileStore.documentsFolder);
const deleteFiles = async () => {
  for (const name of await getFileNames()) await FileStore.remove(`${FileStore.documentsFolder}/${name}`);
};

beforeEach(async () => {
  testNumber++;
  await AsyncStorage.clear();
  // `mockReset` drops the calls and answers of the previous test. Unless a test overrides it, an
  // upload then succeeds at once with code 2000.
  mockUpload.mockReset().mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 2000 }));
  await deleteFiles();
});

it('uploads only the workouts of the given user, and deletes their track files', async () => {
  await Promise.all(
    [createWorkout('7', 'a'), createWorkout('8', 'b'), createWorkout('7', 'c')].map(savePendingWorkout),
  );
  const updateHomeTab = jest.fn();
  const subscription = appEvents.addListener('PhoneWorkoutUploaded', updateHomeTab);
  await uploadPendingWorkouts('7');
  subscription.remove();
  // Once for each uploaded workout of user 7, not once for the whole run.
  expect(updateHomeTab).toHaveBeenCalledTimes(2);
  expect(getSentData()).toEqual(['a', 'c']);
  expect(mockUpload.mock.lastCall?.[1].get('deviceId')).toBe('');
  expect(await getPendingData()).toEqual(['b']);
  expect(await getFileNames()).toEqual(['b']);
});

it('uploads no more workouts after another user has signed in', async () => {
  for (const name of ['a', 'b']) await savePendingWorkout(createWorkout('7', name));
  mockUpload.mockImplementation((_params, _form, onSuccess) => {
    // The session changes while the first upload is still waiting for its answer. That workout
    // still counts as uploaded and is removed, but the second one must stay for its owner.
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
  // The first line covers an upload that is still under way, the next one an upload that has
  // already finished.
  await Promise.all([uploadPendingWorkout(workout), uploadPendingWorkouts('7')]);
  await uploadPendingWorkout(workout);
  expect(getSentData()).toEqual(['a']);
});

// The cloud reports errors in two ways: 5001 and 3003 arrive as a normal response with a code
// other than 2000, while 500 arrives through the failure callback. Both must reject with the code
// and keep the workout.
it.each([5001, 3003, 500])(
  'keeps a workout if the cloud responds with error %i, and uploads it later',
  async (code) => {
    mockUpload.mockImplementation((_params, _form, onSuccess, onFailure) =>
      code === 500 ? onFailure(new CloudFailure({ code, message: '' })) : onSuccess({ code }),
    );
    await savePendingWorkout(createWorkout('7', 'a'));
    await expect(uploadPendingWorkout(createWorkout('7', 'a'))).rejects.toMatchObject({ code });
    expect(await getPendingData()).toEqual(['a']);
    mockUpload.mockImplementation((_params, _form, onSuccess) => onSuccess({ code: 2000 }));
    await uploadPendingWorkouts('7');
    // Two entries, one for the rejected attempt and one for the repeated upload.
    expect(getSentData()).toEqual(['a', 'a']);
  },
);

it('does not upload the draft of a running workout', async () => {
  // While this activity runs, the draft belongs to a workout that is still being recorded. Once it
  // has ended, the same draft counts as a pending workout and is uploaded with its track.
  const endWorkout = startActivity('workout');
  await saveWorkoutDraft(createWorkout('7', 'a'));
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual([]);
  endWorkout();
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: 'a', size: 4 });
});

it('uploads pending workouts even if the record of another workout is damaged', async () => {
  // Two kinds of damage: a record that loads as null, and a raw text that isn't valid JSON.
  // Neither may stop the loop before the intact workout.
  await recordStore.save(`${SPORT_PHONE}1`, null);
  await AsyncStorage.setItem(`record:${SPORT_PHONE}2`, 'damaged');
  await savePendingWorkout(createWorkout('7', 'a'));
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
});

it('uploads a workout that the phone could not store, and only once, even if its draft cannot be deleted at first', async () => {
  const draft = createWorkout('7', 'a');
  await saveWorkoutDraft(draft);
  // From here on, nothing can be written or deleted, so the finished workout exists only in memory
  // while its older draft remains stored under the same ID.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  jest.spyOn(AsyncStorage, 'removeItem').mockRejectedValue(new Error('busy'));
  jest.spyOn(FileStore, 'write').mockRejectedValue(new Error('full'));
  const finishedWorkout = { ...draft, functionData: 'whole', track: '01ff02' };
  await expect(savePendingWorkout(finishedWorkout)).rejects.toThrow('full');
  // The second attempt still finds the draft, because deleting it failed. It must not be sent
  // again.
  for (let attempt = 0; attempt < 2; attempt++) await uploadPendingWorkouts('7');
  await uploadPendingWorkout(finishedWorkout);
  expect(getSentData()).toEqual(['whole']);
  // Size 6 belongs to '01ff02', the finished track. The stored draft would have given 4.
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ size: 6 });
  // Lets deletion work again, so that the next run can remove the leftover draft without sending
  // it.
  jest.restoreAllMocks();
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['whole']);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toEqual([]);
});

it('stores a workout later if the phone had no space for it at first', async () => {
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  await expect(savePendingWorkout(createWorkout('7', 'a'))).rejects.toThrow('full');
  // Must come before the two checks below, because this call stores the workout that failed at
  // first.
  expect(await getPendingData()).toEqual(['a']);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toHaveLength(1);
  expect(await getFileNames()).toEqual(['a']);
});

it('keeps the last draft until there is space for the finished workout', async () => {
  const workout = createWorkout('7', 'finished');
  await saveWorkoutDraft({ ...workout, functionData: 'draft', track: '01' });
  jest.spyOn(FileStore, 'write').mockRejectedValueOnce(new Error('full'));
  await expect(savePendingWorkout(workout)).rejects.toThrow('full');
  // Reads the record and the track file directly, since `getPendingData` would itself store the
  // finished workout and hide the state before that.
  const loadStoredWorkout = async () => {
    const { functionData } = await recordStore.load<PendingWorkout>(`${SPORT_PHONE}${workout.id}`);
    return [functionData, await FileStore.readText(`${FileStore.documentsFolder}/finished`)];
  };
  // Record and track must change together: after the failed write both still belong to the draft,
  // and after the next load both belong to the finished workout.
  expect(await loadStoredWorkout()).toEqual(['draft', '01']);
  expect(await getPendingData()).toEqual(['finished']);
  expect(await loadStoredWorkout()).toEqual(['finished', '01ff']);
});

it('uploads a workout with an empty track if its track file is missing', async () => {
  await savePendingWorkout(createWorkout('7', 'a'));
  await deleteFiles();
  await uploadPendingWorkouts('7');
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: 'a', size: 0 });
});

it("uploads the track of a workout even if the phone can't check whether its file exists", async () => {
  await savePendingWorkout(createWorkout('7', 'a'));
  // A failed check must not be taken for a missing file, which would send an empty track of size 0
  // instead of 4.
  jest.spyOn(FileStore, 'exists').mockRejectedValue(new Error('busy'));
  await uploadPendingWorkouts('7');
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: 'a', size: 4 });
});

it('uploads a workout that is stored without an ID', async () => {
  const { id: _id, track: _track, ...workout } = createWorkout('7', 'a');
  // Saved directly under the bare prefix, with neither an ID nor a track file. The prefix search
  // must still find it, and the upload must delete exactly this key.
  await recordStore.save(SPORT_PHONE, workout);
  await uploadPendingWorkouts('7');
  expect(getSentData()).toEqual(['a']);
  expect(await recordStore.getKeysWithPrefix(SPORT_PHONE)).toEqual([]);
});
