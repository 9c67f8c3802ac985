import AsyncStorage from '@react-native-async-storage/async-storage';
import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { startUserSession } from '../../cloud/UserSession';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { type Phone, phone } from '../../platform/phone';
import { keepPhoneWorkout } from '../../workout/phoneWorkouts';
import { testLogin } from '../testing';
import { WatchDataUpload } from './WatchDataUpload';

type Answer = (reply: { code: number }) => void;

const mockBatch = jest.fn<void, [object, RecordReport[], Answer, () => void]>();
const mockWorkout = jest.fn<void, [{ sportType: string }, FormData, Answer, () => void]>();

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onUploadHistoryData = mockBatch;
    _onAddUserMotionTrajectory = mockWorkout;
  },
}));

const watches = ['AABB', 'ccdd'] as const;
let store: StoredWatchRecord[];
let uploader: WatchDataUpload;

/** A record that waits on the phone; an outdoor run when it has a track. */
function record(id: number, devId: string = watches[0], hasGps = false): StoredWatchRecord {
  const abilityId = phone.kind === 'android' ? '0057' : '87';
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

function use(kind: Phone['kind'], makeStore: () => StoredWatchRecord[]) {
  jest.replaceProperty(phone, 'kind', kind);
  store = makeStore();
  uploader = new WatchDataUpload();
}

const upload = (onCode = jest.fn()) => uploader._onUploadExerciseData(testLogin, 'en', false, onCode);
const idsLeft = () => store.map(({ id }) => id);
const sentWorkouts = () => mockWorkout.mock.calls.map(([, form]) => (form.get('movementTrack') as File).name);

beforeEach(async () => {
  await AsyncStorage.clear();
  mockBatch.mockReset().mockImplementation((_params, _reports, ok) => ok({ code: 2000 }));
  mockWorkout.mockReset().mockImplementation((_params, _form, ok) => ok({ code: 2000 }));
  jest.spyOn(FileStore, 'exists').mockResolvedValue(true);
  jest.spyOn(FileStore, 'formPart').mockImplementation(async (_path, name) => new File([], name));
  jest.spyOn(FileStore, 'remove').mockImplementation();
  jest.spyOn(Iot.appManager, 'getExeciseDatas').mockImplementation(async () => JSON.stringify(store));
  jest.spyOn(Iot.appManager, 'deleteConfigs').mockImplementation(async (gone) => {
    store = store.filter(({ id }) => !gone.some((one) => one.id === id));
  });
  jest.spyOn(Iot.devicesManager, 'deleteFile').mockImplementation();
});

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it.each([
  ['android', '0057'],
  ['ios', '87'],
] as const)('on %s reports each watch with its records, and empties the store', async (kind, identifier) => {
  use(kind, () => [record(1), record(2, watches[1]), record(3)]);
  const onCode = jest.fn();
  await upload(onCode);
  const states = (...starts: string[]) =>
    starts.map((start) => ({ functionId: 87, identifier, data: `0000000${start}3c000278` }));
  expect(mockBatch.mock.calls[0]?.[1]).toEqual([
    { deviceId: 'aabb', stateList: states('1', '3') },
    { deviceId: 'ccdd', stateList: states('2') },
  ]);
  expect(onCode.mock.calls).toEqual([[2000, mockBatch.mock.calls[0]?.[1], true]]);
  expect(store).toEqual([]);
});

it('names what is to be deleted as the phone has stored it, a workout by its function', async () => {
  const sample = { ...record(1), identifier: '', fileName: 'kept/as/it.is', rawData: 'ff' };
  const { fileName, ...workout } = record(2, watches[0], true);
  use('android', () => [sample, { ...workout, fileName, identifier: '' }]);
  await upload();
  expect(jest.mocked(Iot.appManager.deleteConfigs).mock.calls).toEqual([
    [[{ ...sample, devId: 'aabb' }]],
    [[{ ...workout, devId: 'aabb', fileName: '2.txt', identifier: '0057' }]],
  ]);
});

it('sends 2000 records in a pass, and the rest with the next', async () => {
  use('android', () => Array.from({ length: 2001 }, (_, index) => record(index)));
  await upload();
  expect(idsLeft()).toEqual([2000]);
  await upload();
  expect(store).toEqual([]);
});

it('keeps what the cloud refuses, and still sends the workouts', async () => {
  use('android', () => [record(1), record(2, watches[0], true)]);
  mockBatch.mockImplementationOnce((_params, _reports, _ok, err) => err());
  const onCode = jest.fn();
  await upload(onCode);
  expect(idsLeft()).toEqual([1]);
  const told = () => onCode.mock.calls.map(([, [{ stateList }], isWhole]) => [stateList.length, isWhole]);
  expect(told()).toEqual([[1, true]]);
  expect(mockWorkout.mock.calls[0]?.[0].sportType).toBe('outdoor_running');
  expect(Iot.devicesManager.deleteFile).toHaveBeenCalledWith('', '/old/place/2.txt');
  await upload(onCode);
  expect(store).toEqual([]);
  expect(told()).toEqual([
    [1, true],
    [1, true],
  ]);
});

it('tells of the night before the tracks of workouts are up, and takes up what has come meanwhile', async () => {
  use('android', () => [record(1), record(2, watches[0], true)]);
  const told: [left: unknown[], isWhole: boolean][] = [];
  const onCode = (_: number, __: object, isWhole: boolean) => {
    told.push([idsLeft(), isWhole]);
    if (isWhole) return;
    store.push(record(3));
    void upload();
  };
  await uploader._onUploadExerciseData(testLogin, 'en', false, onCode);
  expect(told).toEqual([
    [[2], false],
    [[3], true],
    [[], true],
  ]);
});

it('leaves out only the workout whose track is missing, and sends it without after a day', async () => {
  const start = 0x02000000 * 1000;
  const now = jest.spyOn(Date, 'now').mockReturnValue(start + 3_600_000);
  use('ios', () => [1, 2, 3].map((id) => record(id, watches[0], true)));
  jest.spyOn(Iot.devicesManager, 'checkSportGpsPath').mockImplementation(async (name) => {
    if (name === '2') throw new Error('There is no such track');
    return `/new/place/${name}.txt`;
  });
  await upload();
  expect(sentWorkouts()).toEqual(['1.txt', '3.txt']);
  expect(idsLeft()).toEqual([2]);
  now.mockReturnValue(start + 25 * 3_600_000);
  await upload();
  expect(mockWorkout.mock.lastCall?.[1].get('movementTrack')).toMatchObject({ name: '2.txt', size: 0 });
  expect(store).toEqual([]);
});

it('sends no run in the name of who signs in before the last pass has ended', async () => {
  use('android', () => [record(1)]);
  mockBatch.mockImplementation((_params, _reports, ok) => {
    void upload();
    startUserSession();
    const { userId } = testLogin.userVO;
    const run = { id: 'run', userId: String(userId), functionData: '', path: '', fileName: '' };
    void keepPhoneWorkout({ ...run, sportType: 'run', deviceId: '' }).then(() => ok({ code: 2000 }));
  });
  await upload();
  expect(mockWorkout).not.toHaveBeenCalled();
});

it('sends nothing twice when a pass takes so long that the next one starts', async () => {
  jest.useFakeTimers();
  use('android', () => [record(1), record(2, watches[0], true)]);
  const answers: (() => void)[] = [];
  mockWorkout.mockImplementation((_params, _form, ok) => answers.push(() => ok({ code: 2000 })));

  void upload();
  await jest.advanceTimersByTimeAsync(5000);
  store.push(record(3, watches[0], true));
  void upload();
  await jest.advanceTimersByTimeAsync(5999);
  expect(sentWorkouts()).toEqual(['2.txt']);
  await jest.advanceTimersByTimeAsync(1);
  void upload();
  await jest.advanceTimersByTimeAsync(0);
  for (const answer of answers) answer();
  await jest.advanceTimersByTimeAsync(0);
  expect(sentWorkouts()).toEqual(['2.txt', '3.txt']);
  expect(mockBatch).toHaveBeenCalledTimes(1);
  expect(store).toEqual([]);
});

it('sends nothing twice when the phone cannot delete', async () => {
  use('android', () => [record(1), record(2, watches[0], true)]);
  jest
    .mocked(Iot.appManager.deleteConfigs)
    .mockRejectedValueOnce(new Error())
    .mockRejectedValueOnce(new Error());
  await upload();
  expect(idsLeft()).toEqual([1, 2]);
  await upload();
  expect([mockBatch, mockWorkout].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  expect(store).toEqual([]);
});
