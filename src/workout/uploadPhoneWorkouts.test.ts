/*
 * Checks how workouts recorded by the phone get from storage to the cloud: which are sent, how
 * often, and what stays behind. The store of waiting workouts and the upload code run unmocked on
 * top of `AsyncStorage`, while the cloud request, the open tabs and the file calls are replaced. A
 * test usually keeps some workouts, starts an upload, and compares what the request mock received
 * with what still waits. The mocks and the test number are shared, and `beforeEach` sets them
 * anew.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import type { OnFailure } from '../cloud/access/requestHelpers';
import { CloudFailure } from '../cloud/http';
import { startUserSession } from '../cloud/UserSession';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import { thisTab } from '../platform/tabs';
import {
  keepDraft,
  keepPhoneWorkout,
  SPORT_PHONE,
  type SportPhoneRecord,
  waitingPhoneWorkouts,
} from './phoneWorkouts';
import { uploadPhoneWorkout, uploadWaitingWorkouts } from './uploadPhoneWorkouts';

/**
 * A refusal can also arrive through this callback: code 2000 counts as success, while 5001 has to
 * end as a rejected upload.
 */
type Answer = (reply: { code: number }) => void;

/**
 * Jest moves `jest.mock` calls above the imports, and lets their factories use outer variables
 * only if the names start with `mock`.
 */
const mockUpload = jest.fn<void, [{ sportType: string }, FormData, Answer, OnFailure]>();

jest.mock('../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    /**
     * Read when an instance is created, which happens for each upload, so the constant above is
     * already set by then.
     */
    _onAddUserMotionTrajectory = mockUpload;
  },
}));

let mockOpenTabs: string[] = [];

jest.mock('../platform/tabs', () => ({
  thisTab: 'this one',
  // Looks at the list on each call, so a test can close a tab halfway by assigning a new array.
  isTabOpen: async (tab: string) => mockOpenTabs.includes(tab),
  // Runs the work at once without any lock. What prevents double uploads here is therefore the
  // upload code's own bookkeeping by workout ID.
  inOneTab: (_: string, work: () => unknown) => work(),
}));

/**
 * Part of every workout ID, such as `1 a` in the first test. The modules stay loaded between
 * tests, and what they hold in memory outlives `AsyncStorage.clear()`.
 */
let test = 0;

/**
 * The name doubles as `functionData`, so `sent` and `left` can tell workouts apart by it. The
 * stored `path` is deliberately outdated: the track is expected under `FileStore.documents` with
 * the `fileName`.
 */
const waiting = (userId: string, name: string): SportPhoneRecord => ({
  id: `${test} ${name}`,
  userId,
  sportType: 'yoga',
  functionData: name,
  path: `file:///where/it/was/before/the/update/${name}`,
  fileName: name,
  deviceId: '',
});
const left = async () => (await waitingPhoneWorkouts()).map(({ functionData }) => functionData);
const sent = () => mockUpload.mock.calls.map(([, form]) => form.get('functionData'));

beforeEach(async () => {
  test++;
  mockOpenTabs = [thisTab];
  await AsyncStorage.clear();
  // `mockReset` also drops the calls of the previous test, which `sent` would otherwise count. The
  // default cloud accepts everything and replies before the request returns.
  mockUpload.mockReset().mockImplementation((_params, _form, ok) => ok({ code: 2000 }));
  jest.spyOn(FileStore, 'exists').mockResolvedValue(true);
  jest.spyOn(FileStore, 'write').mockResolvedValue(undefined);
  jest.spyOn(FileStore, 'formPart').mockImplementation(async (_path, name) => new File([], name));
  jest.spyOn(FileStore, 'remove').mockReset().mockResolvedValue(undefined);
});
afterEach(() => jest.restoreAllMocks());

it('leaves the workouts of others to their next session, and no track of its own behind', async () => {
  await Promise.all([waiting('7', 'a'), waiting('8', 'b'), waiting('7', 'c')].map(keepPhoneWorkout));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a', 'c']);
  expect(await left()).toEqual(['b']);
  const paths = ['a', 'c'].map((name) => `${FileStore.documents}/${name}`);
  expect(jest.mocked(FileStore.remove).mock.calls.flat()).toEqual(paths);
});

it('sends nothing to somebody who signs in during an upload', async () => {
  for (const name of ['a', 'b']) await keepPhoneWorkout(waiting('7', name));
  // The session changes while `a` is on its way. That upload still finishes and `a` is dropped,
  // but the next lookup sees that the session has ended, so `b` stays.
  mockUpload.mockImplementation((_params, _form, ok) => {
    startUserSession();
    ok({ code: 2000 });
  });
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
  expect(await left()).toEqual(['b']);
});

it('sends a workout once, whoever asks for it meanwhile', async () => {
  const workout = waiting('7', 'a');
  await keepPhoneWorkout(workout);
  await Promise.all([uploadPhoneWorkout(workout), uploadWaitingWorkouts('7')]);
  // By now the shared promise is gone from the map, so only the check whether the workout still
  // waits stops a second request.
  await uploadPhoneWorkout(workout);
  expect(sent()).toEqual(['a']);
});

// 5001 and 3003 come as ordinary replies, 500 through the failure callback. Both ways must reject
// with the code and leave the workout in the store.
it.each([5001, 3003, 500])('keeps a workout that the cloud answers with %i', async (code) => {
  mockUpload.mockImplementation((_params, _form, ok, err) =>
    code === 500 ? err(new CloudFailure({ code, message: '' })) : ok({ code }),
  );
  await keepPhoneWorkout(waiting('7', 'a'));
  await expect(uploadPhoneWorkout(waiting('7', 'a'))).rejects.toMatchObject({ code });
  expect(await left()).toEqual(['a']);
});

it('sends what an app did not live to finish, but not what another tab is still recording', async () => {
  await keepDraft(waiting('7', 'a'));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual([]);
  // The draft was kept by `this one`. While that tab counts as open, the draft may still be
  // growing; with no tab open, it is sent as it is.
  mockOpenTabs = [];
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
});

it('sends what waits beside a damaged record', async () => {
  await recordStore.save(`${SPORT_PHONE}:1`, null);
  await keepPhoneWorkout(waiting('7', 'a'));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['a']);
});

it('sends from its memory what a full phone could not keep, and never again what that cannot forget', async () => {
  const draft = waiting('7', 'a');
  await keepDraft(draft);
  // From here on the stored draft with `a` can be neither replaced nor deleted, so `whole` exists
  // only in memory. The second round would send the leftover draft if the store did not remember
  // that its ID is done.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('full'));
  jest.spyOn(AsyncStorage, 'removeItem').mockRejectedValue(new Error('busy'));
  const whole = { ...draft, functionData: 'whole', track: '01ff' };
  await expect(keepPhoneWorkout(whole)).rejects.toThrow('full');
  for (let time = 0; time < 2; time++) await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(['whole']);
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ size: 4 });
});

it('stores what it held as soon as there is room', async () => {
  // Only the first write fails, so the next listing of waiting workouts finds room and stores the
  // record and its track.
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
  const workout = { ...waiting('7', 'a'), track: '01ff' };
  await expect(keepPhoneWorkout(workout)).rejects.toThrow('full');
  expect(await left()).toEqual(['a']);
  expect(await recordStore.keysFrom(SPORT_PHONE)).toHaveLength(1);
  expect(FileStore.write).toHaveBeenLastCalledWith(`${FileStore.documents}/a`, '01ff');
});

it('stores nothing that was sent while it was still looking for room', async () => {
  const workout = { ...waiting('7', 'a'), track: '01ff' };
  jest.mocked(FileStore.write).mockRejectedValueOnce(new Error('full'));
  await expect(keepPhoneWorkout(workout)).rejects.toThrow('no room');
  let finishWriting = () => {};
  // Keeps the second attempt to write the track open until `finishWriting` is called, so the
  // upload ends in between. The executor runs immediately, so the variable is set before its use.
  jest.mocked(FileStore.write).mockReturnValueOnce(new Promise((resolve) => (finishWriting = resolve)));
  const looking = waitingPhoneWorkouts();
  await uploadPhoneWorkout(workout);
  finishWriting();
  expect(await looking).toEqual([]);
  expect(await recordStore.keysFrom(SPORT_PHONE)).toEqual([]);
  expect(FileStore.remove).toHaveBeenCalledTimes(2);
});

it('keeps a workout with the track of its last draft while there is no room for its own', async () => {
  const workout = { ...waiting('7', 'a'), track: '01ff', draftFile: 'draft' };
  jest.mocked(FileStore.write).mockRejectedValueOnce(new Error('full'));
  await expect(keepPhoneWorkout(workout)).rejects.toThrow('no room');
  // Read directly from the record store, because `waitingPhoneWorkouts` would itself try to write
  // the track again and change the record from `draft` to `a`.
  const stored = () => recordStore.load(`${SPORT_PHONE}:${workout.id}`);
  expect(await stored()).toMatchObject({ fileName: 'draft' });
  await waitingPhoneWorkouts();
  expect(await stored()).toMatchObject({ fileName: 'a' });
  expect(FileStore.remove).toHaveBeenCalledWith(`${FileStore.documents}/draft`);
});

it('sends a workout whose track is gone with an empty one', async () => {
  jest.mocked(FileStore.exists).mockResolvedValue(false);
  await keepPhoneWorkout(waiting('7', 'a'));
  await uploadWaitingWorkouts('7');
  expect(mockUpload.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: 'a', size: 0 });
});

it.each([
  ['one', (workout: object) => workout, ['a']],
  [
    'several',
    (workout: object) => [
      { ...workout, functionData: 'b' },
      null,
      { ...workout, functionData: 'c', draftOf: 1 },
    ],
    ['b', 'c'],
  ],
])('also sends %s that earlier versions kept', async (_, form, expected) => {
  // Older records have no ID and lie under the bare key, as one object or as an array. Empty
  // entries are skipped, an entry with `draftOf` is sent too, and the old key must be gone
  // afterwards.
  const { id: _id, ...workout } = waiting('7', 'a');
  await recordStore.save(SPORT_PHONE, form(workout));
  await uploadWaitingWorkouts('7');
  expect(sent()).toEqual(expected);
  expect(await recordStore.keysFrom(SPORT_PHONE)).toEqual([]);
});
