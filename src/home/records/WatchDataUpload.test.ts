/*
 * Checks which requests `WatchDataUpload` sends, and which records remain on the phone afterwards.
 * The array `storedRecords` plays the phone's storage: `getExeciseDatas` returns it as JSON, and
 * `deleteConfigs` removes entries by ID. The cloud consists of two mocked requests, one for
 * batches of records and one for single workouts, and tests change their responses to simulate
 * rejections, outages and slow networks. A test calls `setUpPhone` before its first upload,
 * because this fills the storage and creates the uploader. The uploader remembers rejected records
 * between uploads, so replacing it simulates a new start of the app.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { startUserSession } from '../../cloud/UserSession';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { type Phone, phone } from '../../platform/phone';
import { defaultTimeZone, setTimeZone } from '../../platform/testing';
import { savePendingWorkout } from '../../workout/pendingWorkouts';
import { testLoginInfo } from '../testing';
import { WatchDataUpload } from './WatchDataUpload';

jest.mock('../../cloud/VmWatchFetchAccess');
const uploadRecords = mockRequest('_onUploadHistoryData', () => {});
const uploadWorkout = mockRequest('_onAddUserMotionTrajectory', () => {});
// Renewing the tokens fails, so a request that is rejected because of expired tokens can't be
// repeated with new ones.
mockRequest('_onRefreshToken', () => Promise.reject(new CloudFailure({ message: '' })));

/**
 * One address is in upper case, because the uploader is expected to send and delete records with
 * lower-case addresses.
 */
const watchMacs = ['AABB', 'ccdd'] as const;
let storedRecords: StoredWatchRecord[];
let uploader: WatchDataUpload;

/** Creates a record as the phone stores it. With `hasGps`, it is an outdoor run with a track. */
function createRecord(id: number, devId: string = watchMacs[0], hasGps = false): StoredWatchRecord {
  // Both values mean type 87: Android has it as hexadecimal digits, where 0x57 is 87, and iOS as a
  // decimal number.
  const abilityId = phone.os === 'android' ? '0057' : '87';
  // The start time contains the ID as eight hexadecimal digits, so 31 becomes `0000001f`. Mocked
  // responses use this to recognize records in a request. As a time, the bytes count from last to
  // first, so ID 1 stands for 0x01000000 seconds.
  return {
    id,
    startTime: id.toString(16).padStart(8, '0'),
    devId,
    abilityId,
    identifier: abilityId,
    datas: '3c000278',
    isUpLoad: false,
    hasGps,
    fileName: hasGps ? `/old/place/${id}.txt` : '',
  };
}

/**
 * The records come from a callback because `createRecord` reads `phone.os`, which must be replaced
 * first.
 */
function setUpPhone(os: Phone['os'], createStoredRecords: () => StoredWatchRecord[]) {
  jest.replaceProperty(phone, 'os', os);
  storedRecords = createStoredRecords();
  uploader = new WatchDataUpload();
}

const upload = (onUploaded = jest.fn()) =>
  uploader._onUploadExerciseData(testLoginInfo, 'en', false, onUploaded);
const getStoredIds = () => storedRecords.map(({ id }) => id);
/**
 * Lists the name of the track file in each workout request, in the order of sending.
 */
const getSentTrackNames = () =>
  uploadWorkout.mock.calls.map(([, form]) => (form.get('movementTrack') as File).name);

beforeEach(async () => {
  await AsyncStorage.clear();
  jest.spyOn(FileStore, 'exists').mockResolvedValue(true);
  // Tracks are empty files unless a test replaces this mock, so their size tells whether a track
  // was sent.
  jest.spyOn(FileStore, 'createFilePart').mockImplementation(async (_path, name) => new File([], name));
  jest.spyOn(FileStore, 'remove').mockImplementation();
  // The list is serialized at the time of the call, so an upload also sees records that a test has
  // added since the previous one.
  jest.spyOn(Iot.appManager, 'getExeciseDatas').mockImplementation(async () => JSON.stringify(storedRecords));
  // Only the ID counts here. Another test checks the remaining fields that are passed for
  // deletion.
  jest.spyOn(Iot.appManager, 'deleteConfigs').mockImplementation(async (deletedRecords) => {
    storedRecords = storedRecords.filter(({ id }) => !deletedRecords.some((deleted) => deleted.id === id));
  });
  jest.spyOn(Iot.devicesManager, 'deleteFile').mockImplementation();
});

afterEach(() => setTimeZone(defaultTimeZone));

it.each([
  ['android', '0057'],
  ['ios', '87'],
] as const)(
  'on %s, uploads the records of each watch, and then deletes them from the phone',
  async (os, identifier) => {
    // The records of the two watches are interleaved, so the uploader has to group them: 1 and 3
    // belong to the first watch, 2 to the second.
    setUpPhone(os, () => [createRecord(1), createRecord(2, watchMacs[1]), createRecord(3)]);
    const onUploaded = jest.fn();
    await upload(onUploaded);
    // The data is the start time followed by the stored `datas`. Seven zeros and one digit make up
    // the eight digits of the start time.
    const createStates = (...starts: string[]) =>
      starts.map((start) => ({ functionId: 87, identifier, data: `0000000${start}3c000278` }));
    expect(uploadRecords.mock.calls[0]?.[1]).toEqual([
      { deviceId: 'aabb', stateList: createStates('1', '3') },
      { deviceId: 'ccdd', stateList: createStates('2') },
    ]);
    expect(onUploaded.mock.calls).toEqual([[2000, uploadRecords.mock.calls[0]?.[1]]]);
    expect(storedRecords).toEqual([]);
  },
);

it('identifies records for deletion by their stored fields, and workouts by their type', async () => {
  // This record isn't a workout. Its empty identifier, its path and its additional field must come
  // back unchanged for the deletion; only the address becomes lower case.
  const sampleRecord = { ...createRecord(1), identifier: '', fileName: 'kept/as/it.is', rawData: 'ff' };
  // Taking out `fileName` lets the expected workout have `2.txt` instead of the stored path. Its
  // empty identifier is expected to be filled from `abilityId`.
  const { fileName, ...workout } = createRecord(2, watchMacs[0], true);
  setUpPhone('android', () => [sampleRecord, { ...workout, fileName, identifier: '' }]);
  await upload();
  expect(jest.mocked(Iot.appManager.deleteConfigs).mock.calls).toEqual([
    [[{ ...sampleRecord, devId: 'aabb' }]],
    [[{ ...workout, devId: 'aabb', fileName: '2.txt', identifier: '0057' }]],
  ]);
});

it('uploads 2000 records in a batch, and the rest in the next one', async () => {
  // One record more than `MAX_BATCH_SIZE`, all from one watch, so each request contains a single
  // report.
  setUpPhone('android', () => Array.from({ length: 2001 }, (_, index) => createRecord(index)));
  await upload();
  expect(uploadRecords.mock.calls.map(([, [report]]) => report?.stateList.length)).toEqual([2000, 1]);
  expect(storedRecords).toEqual([]);
});

it('keeps records if there is no response, and still uploads the workouts', async () => {
  setUpPhone('android', () => [createRecord(1), createRecord(2, watchMacs[0], true)]);
  // A failure without a code stands for a missing response. It affects just the first request, so
  // the second upload succeeds.
  uploadRecords.mockRejectedValueOnce(new CloudFailure({ message: '' }));
  const onUploaded = jest.fn();
  await upload(onUploaded);
  expect(getStoredIds()).toEqual([1]);
  expect(onUploaded).toHaveBeenCalledTimes(1);
  expect(uploadWorkout.mock.calls[0]?.[0].sportType).toBe('outdoor_running');
  // The track is deleted at its stored path, although the upload uses the short name.
  expect(Iot.devicesManager.deleteFile).toHaveBeenCalledWith('', '/old/place/2.txt');
  await upload(onUploaded);
  expect(storedRecords).toEqual([]);
  expect(onUploaded).toHaveBeenCalledTimes(2);
});

it('uploads records that the phone could not read for the previous upload', async () => {
  setUpPhone('android', () => [createRecord(1)]);
  jest.mocked(Iot.appManager.getExeciseDatas).mockRejectedValueOnce(new Error());
  // The first upload can't read the records, but it must resolve all the same, or the test would
  // fail here.
  for (const _ of [1, 2]) await upload();
  expect(storedRecords).toEqual([]);
});

const rejectRequest = (code?: number) => Promise.reject(new CloudFailure({ code, message: '' }));
const createRecords = (count: number) => Array.from({ length: count }, (_, id) => createRecord(id));

/** Simulates that the cloud rejects each request that contains an invalid record. */
function rejectInvalidRecords(isInvalid: (id: number) => boolean) {
  uploadRecords.mockImplementation((_, recordUploads) => {
    // The first eight digits of the data are the start time, from which the ID can be read back.
    const sentIds = recordUploads.flatMap(({ stateList }) =>
      stateList.map(({ data }) => Number.parseInt(data.slice(0, 8), 16)),
    );
    // Code 2002 is neither an account error nor a server error, so the uploader looks for the
    // cause among the records and splits the request.
    return sentIds.some(isInvalid) ? rejectRequest(2002) : undefined;
  });
}

it.each<[string, number, (id: number) => boolean]>([
  ['an invalid record', 2500, (id) => id === 3],
  ['a hundred invalid records in a row', 2500, (id) => id < 100],
  ['many scattered invalid records', 300, (id) => id % 3 === 0],
])(
  'uploads all valid records around %s, and later stops sending the invalid ones',
  async (_, recordCount, isInvalid) => {
    setUpPhone('android', () => createRecords(recordCount));
    rejectInvalidRecords(isInvalid);
    // With ID 3 invalid, the batch from 0 to 1999 is rejected and split into even and odd
    // positions. The even half is accepted, and the odd half is split again until 3 is alone. A
    // hundred invalid records in a row are spread over both halves in the same way.
    await upload();
    const invalidRecords = createRecords(recordCount).filter(({ id }) => isInvalid(Number(id)));
    expect(storedRecords).toEqual(invalidRecords);

    // If there are many invalid records, it takes several uploads to find them all.
    for (let newId = 3001; newId < 3030; newId += 3) {
      // The new IDs 3001, 3004 and so on up to 3028 leave a remainder of 1 when divided by 3, so
      // they are valid in each case. Clearing the calls makes the count below cover the last
      // upload only.
      uploadRecords.mockClear();
      storedRecords.push(createRecord(newId));
      await upload();
    }
    expect(uploadRecords).toHaveBeenCalledTimes(1);
    expect(storedRecords).toEqual(invalidRecords);
  },
);

it('uploads the other records even if the invalid ones fill a batch', async () => {
  setUpPhone('android', () => createRecords(2100));
  // A batch from 0 to 1999 contains no valid record. Once these are known as rejected,
  // `selectBatch` puts them behind the records from 2000 on, so the 50 valid ones get their turn.
  rejectInvalidRecords((id) => id < 2050);
  await upload();
  await upload();
  expect(getStoredIds()).toEqual(createRecords(2050).map(({ id }) => id));
});

it.each<[string, (index: number) => boolean]>([
  ['newest', (index) => index >= 100],
  ['oldest', (index) => index < 20],
  ['newest and the oldest', (index) => index < 10 || index >= 110],
])('uploads the other records even if the %s ones of each upload are invalid', async (_, isInvalid) => {
  // The remainder is the position within an upload, because each upload adds 120 records.
  const isValid = ({ id }: StoredWatchRecord) => !isInvalid(Number(id) % 120);
  setUpPhone('android', () => []);
  rejectInvalidRecords((id) => isInvalid(id % 120));
  const records = createRecords(1200);
  for (let start = 0; start < 1200; start += 120) {
    // Ten uploads add 120 records each. After each of them, valid records may remain only from the
    // newest 120.
    storedRecords.push(...records.slice(start, start + 120));
    await upload();
    // Some of the new records may have to wait for the next upload.
    expect(storedRecords.filter(isValid).every(({ id }) => Number(id) >= start)).toBe(true);
  }
});

it.each<[string, () => StoredWatchRecord[]]>([
  ['other types', () => [createRecord(101, watchMacs[1]), { ...createRecord(102), abilityId: '0058' }]],
  ['workouts', () => [createRecord(101, watchMacs[0], true), createRecord(102, watchMacs[0], true)]],
])(
  'uploads the %s at once, even if a hundred records of one type are invalid',
  async (_, createValidRecords) => {
    // IDs 101 and 102 differ from the invalid records in watch or type, or are workouts with
    // requests of their own. Splitting by type first separates them at once, before the search
    // among the hundred uses up the allowed rejections.
    setUpPhone('android', () => [...createRecords(100), ...createValidRecords()]);
    rejectInvalidRecords((id) => id < 100);
    await upload();
    expect(storedRecords).toEqual(createRecords(100));
  },
);

it('uploads the other workouts even if the first ones are invalid', async () => {
  setUpPhone('android', () =>
    createRecords(12).map(({ id }) => createRecord(Number(id), watchMacs[0], true)),
  );
  // A workout has its start time at the beginning of `functionData`, so those with IDs from 0 to 5
  // are rejected.
  uploadWorkout.mockImplementation((_, form) =>
    Number.parseInt(String(form.get('functionData')).slice(0, 8), 16) < 6 ? rejectRequest(2002) : undefined,
  );
  // The first upload may give up before it reaches the valid workouts. The second must not begin
  // with the same rejected ones.
  for (const _ of [1, 2]) await upload();
  expect(getStoredIds()).toEqual([0, 1, 2, 3, 4, 5]);
});

it('sends at most 50 requests while the cloud rejects all records, and uploads all of them later', async () => {
  const workoutIds = [5000, 5001, 5002, 5003, 5004, 5005, 5006, 5007];
  setUpPhone('android', () => [
    ...createRecords(1000),
    ...workoutIds.map((id) => createRecord(id, watchMacs[0], true)),
  ]);
  // As the cloud accepts nothing, a record that is rejected alone must not count as invalid.
  // Otherwise, the last upload of this test would leave it on the phone.
  uploadRecords.mockImplementation(() => rejectRequest(2002));
  uploadWorkout.mockImplementation(() => rejectRequest(2002));
  // The second call requests another upload after the first one.
  await Promise.all([upload(), upload()]);
  // Splitting 1000 records down to single ones would take far more requests. The limit on
  // rejections in a row ends the search early.
  expect(uploadRecords.mock.calls.length + uploadWorkout.mock.calls.length).toBeLessThanOrEqual(50);
  uploadRecords.mockImplementation(() => {});
  uploadWorkout.mockImplementation(() => {});
  await upload();
  expect(storedRecords).toEqual([]);
});

// Each row has the code, the age of the records in hours, and whether they are split. For code
// 2001 the age decides: at 20 hours the server is blamed, at 30 hours a record may be the cause.
it.each<[string, number | undefined, hours: number, isSplit: boolean]>([
  ['there is no response', undefined, 48, false],
  ['the session has expired', 2003, 48, false],
  ['the tokens have expired, and cannot be renewed', 2004, 48, false],
  ['there are too many requests', 429, 48, false],
  ['the server fails', 2001, 20, false],
  ['the server still fails after a day', 2001, 30, true],
  ['the watch belongs to another account', 3003, 1, true],
])(
  'sends the records in smaller parts only if they may be the cause: %s',
  async (_, code, hours, isSplit) => {
    // The start time `00000001` is read from its last byte, as 0x01000000 seconds, so `hours` is
    // the exact age of the records.
    const startMs = 0x01000000 * 1000;
    jest.spyOn(Date, 'now').mockReturnValue(startMs + hours * 3_600_000);
    // Both records have the same start time, and so the same age. If they are split, there are
    // three requests: one with both, and then one for each.
    setUpPhone('android', () => [createRecord(1), { ...createRecord(1), id: 2 }]);
    uploadRecords.mockImplementation(() => rejectRequest(code));
    await upload();
    expect(uploadRecords).toHaveBeenCalledTimes(isSplit ? 3 : 1);
  },
);

it.each([
  ['there is no response', undefined],
  ['the session has expired', 2003],
])('stops searching for invalid records if %s', async (_, code) => {
  setUpPhone('android', () => [createRecord(1), createRecord(2, watchMacs[1]), createRecord(3)]);
  // The first request gets code 2002 and is split by watch. The next failure isn't about a record,
  // so it ends the search, and the part of the other watch is never sent.
  uploadRecords
    .mockImplementation(() => rejectRequest(code))
    .mockImplementationOnce(() => rejectRequest(2002));
  await upload();
  expect(uploadRecords).toHaveBeenCalledTimes(2);
});

it('sends one request while the server fails, even if an invalid record has been on the phone for a day', async () => {
  const startMs = 0x01000000 * 1000;
  jest.spyOn(Date, 'now').mockReturnValue(startMs + 30 * 3_600_000);
  /** Creates a record that is 12 hours old. */
  const createNewRecord = (id: number) => ({ ...createRecord(id), startTime: '00000101' });
  // This record is 30 hours old, and so old enough to be blamed for a server error.
  setUpPhone('android', () => [createRecord(1)]);
  rejectInvalidRecords((id) => id === 1);
  // A record counts as invalid only if it is rejected alone after the cloud has accepted another
  // one in the same upload. Two uploads with a valid record each give the uploader this chance.
  for (const id of [2, 3]) {
    storedRecords.push(createNewRecord(id));
    await upload();
  }
  uploadRecords.mockReset().mockImplementation(() => rejectRequest(2001));
  // Only these two records are sent now, and they are less than a day old, so a server error
  // doesn't lead to splitting. If record 1 were still among them, its age would allow that.
  storedRecords.push(createNewRecord(4), createNewRecord(5));
  await upload();
  expect(uploadRecords).toHaveBeenCalledTimes(1);
});

it('uploads all records and workouts after a few uploads if the cloud recovers during the first one', async () => {
  setUpPhone('android', () => [
    ...createRecords(30),
    ...[31, 32, 33].map((id) => createRecord(id, watchMacs[0], true)),
  ]);
  // Twelve rejections stay below the limit of 20 in a row, so the cloud recovers while the
  // uploader is still splitting.
  for (let request = 0; request < 12; request++)
    uploadRecords.mockImplementationOnce(() => rejectRequest(2002));
  for (const _ of [1, 2]) await upload();
  expect(storedRecords).toEqual([]);

  storedRecords = [41, 42, 43].map((id) => createRecord(id, watchMacs[0], true));
  // The cloud rejects four requests although all workouts are valid. None of them may be given up
  // for good because of that.
  for (let request = 0; request < 4; request++)
    uploadWorkout.mockImplementationOnce(() => rejectRequest(2002));
  for (const _ of [1, 2, 3]) await upload();
  expect(storedRecords).toEqual([]);
});

it('uploads old records again after a server error, even if the cloud has accepted others', async () => {
  // These start times are decades in the past, so even a server error makes the uploader split the
  // records.
  setUpPhone('android', () => [createRecord(1), createRecord(2), createRecord(3, watchMacs[0], true)]);
  // The server recovers during the upload.
  for (let request = 0; request < 2; request++)
    uploadRecords.mockImplementationOnce(() => rejectRequest(2001));
  uploadWorkout.mockImplementationOnce(() => rejectRequest(2001));
  await upload();
  // The request with both records fails, then record 1 fails alone, and record 2 is accepted. The
  // workout fails too, so 1 and 3 remain. A server error doesn't mark them as invalid, although
  // the cloud has accepted record 2.
  expect(storedRecords).toHaveLength(2);
  await upload();
  expect(storedRecords).toEqual([]);
});

it.each([
  ['if the cloud rejects its track', 2002, []],
  ['but not if the server fails', 2001, [1]],
  ['but not if the cloud rejects it for another reason', 1012, [1]],
])('uploads a workout without its track %s', async (_, code, remainingIds) => {
  // Record 2 isn't a workout, and the cloud accepts it whatever happens to the workout.
  setUpPhone('android', () => [createRecord(1, watchMacs[0], true), createRecord(2)]);
  jest.mocked(FileStore.createFilePart).mockImplementation(async (_, name) => new File(['track'], name));
  uploadWorkout.mockImplementation((_, form) => {
    // Only requests with a track are rejected. With an empty file, the same workout is accepted.
    if ((form.get('movementTrack') as File).size > 0) return rejectRequest(code);
  });
  await upload();
  expect(getStoredIds()).toEqual(remainingIds);
});

it('keeps the track of a workout if the cloud rejects all requests for a short time', async () => {
  setUpPhone('android', () => [createRecord(1, watchMacs[0], true)]);
  jest.mocked(FileStore.createFilePart).mockImplementation(async (_, name) => new File(['track'], name));
  uploadWorkout.mockImplementationOnce(() => rejectRequest(2002));
  for (const _ of [1, 2]) await upload();
  const trackSizes = uploadWorkout.mock.calls.map(([, form]) => (form.get('movementTrack') as File).size);
  // Both requests contain the five bytes of `track`. A single rejection, with nothing accepted
  // before, must not cost the user the track.
  expect(trackSizes).toEqual([5, 5]);
  expect(storedRecords).toEqual([]);
});

it('sends an invalid record again after the next start of the app, in case it is valid', async () => {
  setUpPhone('android', () => [createRecord(1), createRecord(2)]);
  rejectInvalidRecords((id) => id === 2);
  await upload();
  // From here on, the cloud accepts everything. The same uploader still leaves out record 2,
  // because it was rejected alone after record 1 had been accepted.
  uploadRecords.mockReset();
  await upload();
  expect(uploadRecords).not.toHaveBeenCalled();
  // A new uploader has an empty set of invalid records, so it sends record 2 again.
  uploader = new WatchDataUpload();
  await upload();
  expect(storedRecords).toEqual([]);
});

describe('while records are invalid for days', () => {
  const isInvalid = (id: number) => id % 10 === 0;

  /** Adds 100 records on this day, of which 10 are invalid. Returns the number of requests. */
  async function uploadOnDay(day: number): Promise<number> {
    jest.spyOn(Date, 'now').mockReturnValue(new Date(2026, 2, day, 12).getTime());
    uploadRecords.mockClear();
    // Five uploads per day add 20 records each. Day 1 has the IDs from 100 to 199, of which 100,
    // 110 and so on are invalid.
    for (let start = day * 100; start < (day + 1) * 100; start += 20) {
      storedRecords.push(...createRecords(start + 20).slice(start));
      await upload();
    }
    return uploadRecords.mock.calls.length;
  }

  it('sends no more requests from day to day, and uploads all valid records', async () => {
    setUpPhone('android', () => []);
    rejectInvalidRecords(isInvalid);
    const requestCounts: number[] = [];
    for (let day = 1; day <= 14; day++) requestCounts.push(await uploadOnDay(day));
    const [firstWeek, secondWeek] = [requestCounts.slice(0, 7), requestCounts.slice(7)];
    // Ten more invalid records stay on the phone each day, 140 in the end. If the uploader kept
    // sending them, the second week would need more requests than the first.
    expect(Math.max(...secondWeek)).toBeLessThanOrEqual(Math.max(...firstWeek));
    expect(storedRecords.filter(({ id }) => !isInvalid(Number(id)))).toEqual([]);
  });

  it.each([
    ['', undefined],
    [', even if the network fails meanwhile', 200],
  ])(
    'uploads valid records that were rejected for days after the next start of the app%s',
    async (_, failingRequest) => {
      setUpPhone('android', () => []);
      // During the first week, the cloud also rejects valid records with even IDs, such as 102, so
      // the uploader takes them for invalid.
      rejectInvalidRecords((id) => isInvalid(id) || id % 2 === 0);
      for (let day = 1; day <= 7; day++) await uploadOnDay(day);
      uploader = new WatchDataUpload();
      rejectInvalidRecords(isInvalid);
      const respond = uploadRecords.getMockImplementation();
      // The current call is already in `mock.calls`, so its length is the number of this request,
      // counted from the start of day 8. With `undefined` as the number, no request fails.
      uploadRecords.mockImplementation((...args) =>
        uploadRecords.mock.calls.length === failingRequest ? rejectRequest() : respond?.(...args),
      );
      await uploadOnDay(8);
      expect(storedRecords.filter(({ id }) => !isInvalid(Number(id)))).toEqual([]);
    },
  );
});

it('reports other records before the tracks of workouts are uploaded, and then uploads records that have arrived meanwhile', async () => {
  setUpPhone('android', () => [createRecord(1), createRecord(2, watchMacs[0], true)]);
  const remainingIds: unknown[][] = [];
  const onUploaded = () => {
    remainingIds.push(getStoredIds());
    // Only the first callback adds a record and requests another upload. Without this check, the
    // uploads would go on forever.
    if (remainingIds.length > 1) return;
    storedRecords.push(createRecord(3));
    void upload();
  };
  await uploader._onUploadExerciseData(testLoginInfo, 'en', false, onUploaded);
  // At the first callback, record 1 is deleted and the workout still waits. At the second, the
  // workout is gone and record 3 has arrived. The third follows its upload, and awaiting the first
  // call covers all three.
  expect(remainingIds).toEqual([[2], [3], []]);
});

it('skips only the workout whose track is missing, and uploads it without a track after a day', async () => {
  // This is the start of workout 2, whose stored time `00000002` is read from its last byte. One
  // hour later, its track may still arrive.
  const start = 0x02000000 * 1000;
  const now = jest.spyOn(Date, 'now').mockReturnValue(start + 3_600_000);
  setUpPhone('ios', () => [1, 2, 3].map((id) => createRecord(id, watchMacs[0], true)));
  jest.spyOn(Iot.devicesManager, 'checkSportGpsPath').mockImplementation(async (name) => {
    if (name === '2') throw new Error('There is no such track');
    return `/new/place/${name}.txt`;
  });
  await upload();
  expect(getSentTrackNames()).toEqual(['1.txt', '3.txt']);
  expect(getStoredIds()).toEqual([2]);
  // After 25 hours, the workout is more than a day old, so it is sent with an empty file instead
  // of waiting longer.
  now.mockReturnValue(start + 25 * 3_600_000);
  await upload();
  expect(uploadWorkout.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: '2.txt', size: 0 });
  expect(storedRecords).toEqual([]);
});

it('does not upload a workout to the account of another user who logs in during an upload', async () => {
  setUpPhone('android', () => [createRecord(1)]);
  uploadRecords.mockImplementation(() => {
    // The second upload is requested with the first user's login while the first one is running.
    // Then the session changes, and a workout of the first user is waiting on the phone. Neither
    // upload may send it.
    void upload();
    startUserSession();
    const { userId } = testLoginInfo.userVO;
    const phoneWorkout = { id: 'run', userId: String(userId), functionData: '', path: '', fileName: '' };
    return savePendingWorkout({ ...phoneWorkout, sportType: 'run', deviceId: '' });
  });
  await upload();
  expect(uploadWorkout).not.toHaveBeenCalled();
});

it('uploads each record once, even if an upload is so slow that the next one starts', async () => {
  jest.useFakeTimers();
  setUpPhone('android', () => [createRecord(1), createRecord(2, watchMacs[0], true)]);
  const sendResponses: (() => void)[] = [];
  // Workout requests stay pending until the test calls the collected functions.
  uploadWorkout.mockImplementation(() => new Promise<void>((resolve) => sendResponses.push(resolve)));

  void upload();
  await jest.advanceTimersByTimeAsync(5000);
  storedRecords.push(createRecord(3, watchMacs[0], true));
  void upload();
  // This is 10,999 ms after the first upload began and 5999 ms after the second was requested. The
  // second must still wait for the first.
  await jest.advanceTimersByTimeAsync(5999);
  expect(getSentTrackNames()).toEqual(['2.txt']);
  await jest.advanceTimersByTimeAsync(1);
  // The request for workout 2 is still pending, so another upload must not send it again.
  void upload();
  await jest.advanceTimersByTimeAsync(0);
  // Only requests that have been sent by now get a response. As the phone is empty in the end,
  // workout 3 must have been sent before workout 2 was answered.
  for (const sendResponse of sendResponses) sendResponse();
  await jest.advanceTimersByTimeAsync(0);
  expect(getSentTrackNames()).toEqual(['2.txt', '3.txt']);
  expect(uploadRecords).toHaveBeenCalledTimes(1);
  expect(storedRecords).toEqual([]);
});

it("uploads each record once, even if the phone can't delete it", async () => {
  setUpPhone('android', () => [createRecord(1), createRecord(2, watchMacs[0], true)]);
  // The deletion of the record and that of the workout both fail once. Later calls remove records
  // as usual.
  jest
    .mocked(Iot.appManager.deleteConfigs)
    .mockRejectedValueOnce(new Error())
    .mockRejectedValueOnce(new Error());
  await upload();
  expect(getStoredIds()).toEqual([1, 2]);
  // The phone returns both records again, but this uploader has sent them already, so the counts
  // stay at one request each.
  await upload();
  expect([uploadRecords, uploadWorkout].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  // After the next start, the app uploads the workout again, and needs its track for this.
  expect(Iot.devicesManager.deleteFile).not.toHaveBeenCalled();
});
