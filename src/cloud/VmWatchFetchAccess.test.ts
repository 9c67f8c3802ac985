/*
 * Runs the app's cloud requests against a simulated cloud in a child process, started once before
 * the tests and ended after them. Before each test, the XMLHttpRequest methods are wrapped to look
 * for unencrypted personal data, and a new account is registered and logged in, whose tokens go
 * into the shared `session`. The tests then send requests through `callEndpoint`, which adds that
 * session and turns the callbacks into a promise. Most of them save something, request it again
 * and compare the two. Modules of the app are loaded with `require` inside functions, since they
 * may only be loaded once the address of the server is known.
 */
import 'fake-indexeddb/auto';
import { type ChildProcess, spawn } from 'node:child_process';
import { encodeActivityTotals, encodeSample, encodeVitalityScore } from '../../sim/watch/encodeRecords';
import type { CloudResponse } from './http';
import type { LoginInfo } from './loginInfo';
import type { VmWatchFetchAccess } from './VmWatchFetchAccess';

/** Tests the requests against the simulated cloud, which rejects invalid ones as the real cloud would. */
let server: ChildProcess;
let cloud: VmWatchFetchAccess;
let root: string;
let session: { jwtToken: string; vmtoken: string; refreshToken: string; clientId: string; userId: number };

/** Each test uses another watch, because the cloud remembers the owner of a watch. */
let mac: string;
const otherMac = 'b1b2c3d4e5f6';
const pid = '2195045234';
const password = 'Correct4Horse';

// The order of the steps matters: the port is known only when the server prints it, the hosts need
// the port, and the app's modules need the hosts. A static import of the app's code would run
// before all of this, so the imports at the top take only types from it.
beforeAll(async () => {
  server = spawn(process.execPath, ['--import', 'tsx', 'sim/cloud/testing/serve.ts'], {
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  // The first output of the server has to be the port alone. `Number` ignores the line break after
  // it, but other text would give NaN and an unusable host.
  const port = await new Promise((resolve) => server.stdout?.once('data', (line) => resolve(Number(line))));
  // The app reads the cloud's host while it is being loaded, so it's imported after this.
  process.env.EXPO_PUBLIC_CLOUD_HOST = `localhost:${port}`;
  process.env.EXPO_PUBLIC_HELPDESK_HOST = `localhost:${port}`;
  root = `http://localhost:${port}`;
  cloud = new (require('./VmWatchFetchAccess') as typeof import('./VmWatchFetchAccess')).VmWatchFetchAccess();
  // On a busy machine, compiling the cloud and the app can take long.
}, 120_000);

/** Names of fields with data about a person. Fields such as `unitWeight` have only settings. */
const PERSONAL_FIELD =
  /^(?!unit)(.*(heart|pulse|blood|oxygen|stress|sleep|height|weight|birth|female|mood)|nickname|email)/i;
/**
 * At least 32 Base64 characters, then optional padding. A plain height such as 172 or a date such
 * as 1990-03-15 is too short and doesn't match.
 */
const ENCRYPTED_VALUE = /^[\w+/]{32,}=*$/;
let unencryptedFields: string[] = [];

/**
 * Notes the name of a personal field whose value doesn't look encrypted. It only collects names
 * and throws nothing, so the request goes on and `afterEach` reports all the fields together.
 * Objects, booleans, null and empty strings are skipped. For example, `height` with 172 is noted,
 * but `unitWeight` with 1 isn't.
 */
function checkEncryption(fieldName: string, value: unknown): unknown {
  const isValue = typeof value === 'number' || (typeof value === 'string' && value !== '');
  if (isValue && PERSONAL_FIELD.test(fieldName) && !ENCRYPTED_VALUE.test(String(value)))
    unencryptedFields.push(fieldName);
  // `JSON.parse` calls this function as its reviver, which would drop each property for which it
  // returned undefined.
  return value;
}

// The wrappers are installed before the account is registered, so the requests of the registration
// and the login are checked, too.
beforeEach(async () => {
  unencryptedFields = [];
  // The original methods are kept here because the wrappers have to call them. Looking them up on
  // the prototype later would find the wrappers themselves and never end.
  const { open, send } = XMLHttpRequest.prototype;
  jest.spyOn(XMLHttpRequest.prototype, 'open').mockImplementation(function (
    this: XMLHttpRequest,
    method,
    url,
  ) {
    // Parameters in the address are always strings, so a number such as 60 is checked as text
    // here.
    new URL(url).searchParams.forEach((value, name) => void checkEncryption(name, value));
    open.call(this, method, url, true);
  });
  jest.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, body) {
    // Only text that starts like a JSON object or array is parsed, so form data goes through
    // unchecked. The parsed result is thrown away, and the body is sent exactly as the app made
    // it.
    if (typeof body === 'string' && /^[[{]/.test(body)) JSON.parse(body, checkEncryption);
    send.call(this, body);
  });
  await logIn(await registerAccount());
  // This has to come after the registration, which increases `accountCount`. With a count of 3,
  // the address is a1b2c3d4e503. The padding keeps it at 12 digits up to a count of 99.
  mac = `a1b2c3d4e5${String(accountCount).padStart(2, '0')}`;
  // The account needs the time zone in which `logTime` is formatted. Otherwise the times in the
  // statistics would differ from the expected ones.
  await callEndpoint('_setTimeZone', { timeZones: 'Asia/Tokyo' });
});

afterEach(() => {
  // If this fails, encrypt the field with `encryptValue` before you send it.
  expect(unencryptedFields).toEqual([]);
});

afterAll(async () => {
  // Listens for the exit before the input is closed, so the event can't be missed. Waiting for it
  // keeps the server from outliving the tests.
  const end = new Promise((resolve) => server.once('exit', resolve));
  server.stdin?.end();
  await end;
});

/**
 * The workouts come in groups, each with its own `data`, so the ids have to be collected across
 * the groups.
 */
interface WorkoutList {
  list: { data: { id: number }[] }[];
  pages: number;
}

/**
 * `total` is missing, not zero, in some replies without matching records. The tests compare it
 * with undefined in these cases.
 */
interface StatisticsResponse {
  total?: object;
}

/** Time of the uploaded records, in seconds. */
const recordTime = Math.floor(Date.now() / 1000) - 60;
/** The same time as the cloud returns it, in the user's time zone. The Swedish format is YYYY-MM-DD HH:mm:ss. */
const logTime = new Date(recordTime * 1000).toLocaleString('sv', { timeZone: 'Asia/Tokyo' });

/**
 * Leaves out the fields whose names end in `Access`, which hold the grouped request objects, so
 * only the requests themselves can be named.
 */
type Endpoint = Exclude<keyof VmWatchFetchAccess, `${string}Access`>;

/** Sends a request with the given parameters and those of the session. */
function callEndpoint<Data = unknown>(
  endpoint: Endpoint,
  params: object = {},
  body?: unknown,
): Promise<Data> {
  // Resolves with the `data` of the reply alone and rejects with whatever the failure callback
  // gets, so tests can match the `code` of a failure.
  return new Promise((resolve, reject) => {
    const method = cloud[endpoint] as (...args: unknown[]) => void;
    const callbacks = [(reply: CloudResponse<Data>) => resolve(reply.data), reject];
    // Parameters of the test replace those of the session with the same name. A body goes between
    // the parameters and the callbacks. Without one, its place is left out instead of filled with
    // undefined, because the success callback then has to be the second argument.
    method({ ...session, ...params }, ...(body === undefined ? [] : [body]), ...callbacks);
  });
}

/**
 * Numbers the mail addresses and the watches. It grows with each registration, also with those
 * inside a test, so no two accounts in a run share an address.
 */
let accountCount = 0;

/** Registers a new account with the code from the mail. Returns the params of its login. */
async function registerAccount() {
  const { EncrypUtils, RSA_PUBLIC_KEY } = require('./UrlUtils') as typeof import('./UrlUtils');
  const { Iot } = require('../platform/native/Iot') as typeof import('../platform/native/Iot');
  const { HttpGet } = require('./http') as typeof import('./http');

  accountCount++;
  const email = `zoe${accountCount}@example.com`;
  // The requests for the code and for the registration take the encrypted address, while the
  // returned login has the plain one. A test that needs it encrypted again has to do that itself.
  const user = await Iot.appManager.aesEncrypt(email);
  const account = { clientId: 'this phone', encryptType: 'RSA' };
  const encryptedPassword = EncrypUtils._onRASEncrypt(RSA_PUBLIC_KEY, password);

  await callEndpoint('_onGetCodeUrl', { account: user });
  // If `HttpGet` rejects, the mails are read from the response attached to the failure, so both
  // outcomes lead to the same `data`.
  const { data } = await HttpGet<{ mails: { content: string }[] }>(`${root}/simulation`).catch(
    (failure) => failure.response,
  );
  // Each registration reads the first entry, so the mail that was just requested has to be at the
  // front of the list. Its whole content is used as the code.
  const code = data.mails[0].content;
  await callEndpoint('_onRegisterWatchUrl', { ...account, user, password: encryptedPassword, code });
  return {
    ...account,
    user: email,
    password: encryptedPassword,
    type: 'email',
    phoneModel: 'A phone',
    timeStamp: `${Date.now()}`,
  };
}

/**
 * Makes the given account the one that later calls of `callEndpoint` use. The login request itself
 * still carries the previous session. At the first login there is none, and spreading undefined
 * adds nothing.
 */
async function logIn(login: Awaited<ReturnType<typeof registerAccount>>): Promise<void> {
  const { DataCache } = require('../platform/DataCache') as typeof import('../platform/DataCache');
  const { userVO, ...tokens } = await callEndpoint<LoginInfo>('_onLoginWatchUrl', login);
  session = { ...tokens, clientId: login.clientId, userId: userVO.userId };
  DataCache.getInstance().loginHost = userVO.host;
}

test('registers an account with the code from the mail, and logs in only with its password', async () => {
  const login = await registerAccount();
  // Everything but the password is the same as in the successful login below, so the rejection
  // must come from the password.
  await expect(callEndpoint('_onLoginWatchUrl', { ...login, password: 'open' })).rejects.toMatchObject({
    code: 2002,
  });
  await logIn(login);
  const { Iot } = require('../platform/native/Iot') as typeof import('../platform/native/Iot');
  await callEndpoint('_onGetResetPsdUrl', { ...login, user: await Iot.appManager.aesEncrypt(login.user) });
});

/**
 * Reads `mac` only when it's called, so it adds the watch of the current test.
 */
const addWatch = () => callEndpoint('_onWatchAddDeviceUrl', { mac, pid, watchKey: 'k1' });

test('adds a watch to the account and requests data for it', async () => {
  await addWatch();
  // The product id is sent as a string but comes back as a number, hence the conversion.
  expect(await callEndpoint('_onGetDeviceListUrl', { placeId: session.userId })).toMatchObject([
    { mac, pid: Number(pid) },
  ]);
  expect(await callEndpoint('_isDeviceBound', { mac })).toBe(1);
  expect(await callEndpoint('_onGetProductInfo', { time: '' })).toHaveProperty('productions.0.pid');
  expect(await callEndpoint('_onGetProductImage', { pid })).toHaveProperty('0.img');
  expect(await callEndpoint('_onCheckClientIdUrl', { pid: Number(pid) })).toBe(true);

  const otaQuery = { pid: Number(pid), deviceId: mac, sessionId: '1234', swVersion: '0.0.1' };
  // The query goes into the body as an array, because the request takes several watches, and the
  // reply has its answer at the same index.
  expect(await callEndpoint('_onCheckOtaAvailable', {}, [otaQuery])).toHaveProperty('0.newVersion');
  const weather = { longitude: 13, latitude: 52, localization: 'en', dateTime: '2026-03-10' };
  expect(await callEndpoint('_onGetWeather', weather)).toMatchObject({
    city: { name: 'Berlin' },
    weather: { date: '2026-03-10' },
    forecast24hours: expect.any(Array),
  });
  // Only the language differs from the request before, so the changed city name shows that the
  // language reaches the cloud.
  expect(await callEndpoint('_onGetWeather', { ...weather, localization: 'zh-CN' })).toMatchObject({
    city: { name: '柏林' },
  });
  const info = { deviceId: mac, sn: 's', protocol: '1', color: '01', pid, swVersion: '1' };
  await callEndpoint('_setVersionAgreementUrl', info);
  const { Iot } = require('../platform/native/Iot') as typeof import('../platform/native/Iot');
  // This request gets the encrypted address of the watch, unlike the two around it that share
  // `info`.
  await callEndpoint('_setWatchDeviceInfo', { ...info, deviceId: await Iot.appManager.aesEncrypt(mac) });
  await callEndpoint('_recordOtaNumber', info);
  await callEndpoint('_onDevicePush', { platform: 'android', deviceToken: 'x' });
});

test('uploads health records, and requests them and the statistics of one watch', async () => {
  await addWatch();
  const totals = { steps: 700, distance: 500, kilocalories: 40, exerciseMinutes: 6, standHours: 2 };
  const intensities = {
    low: { score: 100, minutes: 1 },
    medium: { score: 200, minutes: 2 },
    high: { score: 300, minutes: 3 },
  };
  const heartRate = encodeSample(recordTime, 60);
  // Each `identifier` is the `functionId` as four hexadecimal digits: 83 is 0053, 86 is 0056 and
  // 341 is 0155.
  const stateList = [
    { functionId: 83, identifier: '0053', data: heartRate },
    { functionId: 86, identifier: '0056', data: encodeActivityTotals({ time: recordTime, ...totals }) },
    { functionId: 341, identifier: '0155', data: encodeVitalityScore(recordTime, intensities) },
  ];
  await callEndpoint('_onUploadHistoryData', {}, [{ deviceId: mac, stateList }]);
  const range = {
    functionId: '83',
    deviceId: '',
    startTime: '2020-01-01 00:00:00',
    endTime: '2100-01-01 00:00:00',
  };
  expect(await callEndpoint('_onQueryUserExeciseDatas', range)).toMatchObject({
    list: [{ functionData: heartRate }],
  });
  // There is just one heart rate record, so the second page has to be empty instead of repeating
  // the first.
  expect(await callEndpoint('_onQueryUserExeciseDatas', { ...range, pageNum: 2 })).toEqual({ list: [] });

  // The records are timed in seconds, but these requests take milliseconds. The range covers two
  // days and ends exactly at the time of the records, so its end has to be included.
  const days = { startTime: recordTime * 1000 - 172_800_000, endTime: recordTime * 1000 };
  // Requests four kinds of statistics at once. `Promise.all` keeps their order, so the results can
  // be compared by position: heart rate, activity, vitality and training load.
  const getTotals = async (deviceId: string) => {
    const year = { date: logTime.slice(0, 10), condition: 'years', functionId: 83 };
    const responses = await Promise.all([
      callEndpoint<StatisticsResponse>('_onQueryUserHeartRateStaticDatas', { ...year, deviceId }),
      callEndpoint<StatisticsResponse>('_onGetTodayTargetStatisticData', {
        ...days,
        deviceId,
        statisticType: 1,
      }),
      callEndpoint<StatisticsResponse>('_onGetUserPaiStatisticData', { ...days, deviceId }),
      callEndpoint<StatisticsResponse>('_onGetTrainingLoadData', { ...days, deviceId }),
    ]);
    return responses.map(({ total }) => total);
  };
  // The average is that of the single sample, 60. The vitality total is the sum of the three
  // uploaded scores, 100 + 200 + 300 = 600.
  expect(await getTotals(mac)).toMatchObject([
    { totalAvg: 60 },
    { totalSteps: 700 },
    { totalPai: 600 },
    { totalTrainingLoad: 0 },
  ]);
  // Another watch must not get these records. The first two statistics then have no total at all,
  // while the other two report zero.
  expect(await getTotals(otherMac)).toEqual([
    undefined,
    undefined,
    { totalPai: 0 },
    { totalTrainingLoad: 0 },
  ]);

  // The same range is requested with both types. Type 1 gives one entry with the time of the
  // record itself, and type 2 gives several entries.
  const [oneDay, severalDays] = await Promise.all(
    [1, 2].map((statisticType) =>
      callEndpoint<{ count_step: object[] }>('_onGetTodayTargetStatisticData', {
        ...days,
        deviceId: mac,
        statisticType,
      }),
    ),
  );
  expect(oneDay).toMatchObject({ count_step: [{ logTime, steps: 700 }] });
  expect(severalDays?.count_step.length).toBeGreaterThan(1);
});

test('uploads a workout, and requests it by its sport, its watch and the page of the list', async () => {
  await addWatch();
  const form = new FormData();
  form.append('movementTrack', new File(['00'.repeat(28)], 'track.txt'));
  // The first eight hexadecimal digits of an encoded sample are its time, so the encoder for
  // samples also serves for the start of the workout.
  const startTime = encodeSample(recordTime, 0).slice(0, 8);
  // The record is filled up with zeros to 64 digits, which are 32 bytes. The 78 before them is
  // hexadecimal for 120, the average heart rate expected below.
  form.append('functionData', `${startTime}3c000278`.padEnd(64, '0'));
  form.append('deviceId', mac);
  await callEndpoint('_onAddUserMotionTrajectory', { sportType: 'outdoor_running' }, form);

  const allWorkouts = { sportType: 'all', deviceId: '', pageSize: 10, pageNum: 1 };
  const getWorkouts = async (filter: Partial<typeof allWorkouts> = {}) => {
    const query = { ...allWorkouts, ...filter };
    const { list, pages } = await callEndpoint<WorkoutList>('_onQueryUserMotionRecordingDataList', query);
    return { ids: list.flatMap(({ data }) => data.map(({ id }) => id)), pages };
  };
  const workouts = await getWorkouts();
  expect(workouts).toEqual({ ids: [expect.any(Number)], pages: 1 });
  // A page after the last one has no workouts but still reports the number of pages. If nothing
  // matches the filter, as below, that number is 0.
  expect(await getWorkouts({ pageNum: 2 })).toEqual({ ids: [], pages: 1 });
  expect(await callEndpoint('_onQueryUserMotionRecordDetail', { dataId: workouts.ids[0] })).toMatchObject({
    avgHeartRate: 120,
  });

  const getTotal = async (filter: Partial<typeof allWorkouts> = {}) => {
    const period = { date: logTime.slice(0, 10), condition: 'years', vmToken: session.vmtoken };
    const query = { ...period, sportType: 'all', deviceId: '', ...filter };
    return (await callEndpoint<StatisticsResponse>('_onQueryUserMotionStaticDatas', query)).total;
  };
  expect(await getTotal()).toMatchObject({ totalCount: 1 });
  // Each filter differs from the uploaded workout in one respect only, so both the sport and the
  // watch have to be taken into account, in the list and in the total.
  for (const filter of [{ sportType: 'yoga' }, { deviceId: otherMac }])
    expect([await getWorkouts(filter), await getTotal(filter)]).toEqual([{ ids: [], pages: 0 }, undefined]);
});

test("saves the user's common sports", async () => {
  const sportTypes = [{ sportType: 'yoga', sectionIndex: 1, listIndex: 9, selectStyle: 2 }];
  await callEndpoint('_onSetSportsListSequence', { sportTypes });
  expect(await callEndpoint('_onGetSportsListSequence')).toEqual(sportTypes);
});

test('saves changes to the profile', async () => {
  const { Iot } = require('../platform/native/Iot') as typeof import('../platform/native/Iot');
  const [gender, height, weight, weightLb, birth, nickName] = await Promise.all(
    ['1', '172', '60', '132', '1990-03-15', 'Zoe'].map((value) => Iot.appManager.aesEncrypt(value)),
  );
  // These fields have the same names in the request and in the profile. The birthday and the name
  // are kept apart because they come back as `birthday` and `nickName`.
  const personalValues = { gender, height, weight, weightLb };
  await callEndpoint('_onUpdateUserInfoData', { ...personalValues, birth, name: nickName, unitWeight: 1 });
  await callEndpoint('_onUpdateUserInfoNewData', { exercisePlan: { step: 5000 } });
  const profile = await callEndpoint('_onQueryUserNewInfoData');
  expect(profile).toMatchObject({
    ...personalValues,
    birthday: birth,
    nickName,
    unitLength: 0,
    exercisePlan: { step: expect.any(String) },
  });
  // Both requests return the same profile, except that this one has the gender as a plain number
  // instead of the encrypted text.
  expect(await callEndpoint('_onQueryUserInfoData')).toEqual({ ...(profile as object), gender: 1 });

  const picture = 'data:image/png;base64,iVBORw0KGgo=';
  const name = await Iot.appManager.aesEncrypt('Zoë');
  globalThis.fetch = jest.fn(
    async () =>
      ({
        // A small Buffer usually shares a larger memory pool, and its `buffer` would be that whole
        // pool. Copying the bytes into a new array gives a buffer of exactly these eight bytes.
        arrayBuffer: async () => Uint8Array.from(Buffer.from('89504e470d0a1a0a', 'hex')).buffer,
      }) as Response,
  );
  expect(await callEndpoint('_onUpdateUserInfoAvatar', { name, imageUrl: picture })).toMatchObject({
    headUrl: expect.stringContaining('/file/'),
  });
  expect(await callEndpoint('_onQueryUserNewInfoData')).toHaveProperty('nickName', name);
  await callEndpoint('_onUpdateUserInfoAvatar', { name });

  const cycle = { femaleRecentTime: '1', femaleEndTime: '2', femalePeriod: '5', femaleCycle: '28' };
  await callEndpoint('_onUpdateWomenHealthData', cycle);
  const savedCycle = await callEndpoint<typeof cycle>('_onGetWomenHealthData');
  for (const [field, value] of Object.entries(cycle)) {
    const savedValue = await Iot.appManager.aesDecrypt(savedCycle[field as keyof typeof cycle]);
    // The numbers are compared instead of the texts, so another notation of the same number
    // passes. The name of the field is included so that a failure shows which one is wrong.
    expect([field, Number.parseInt(savedValue, 10)]).toEqual([field, Number(value)]);
  }
  const stravaCode = await Iot.appManager.aesEncrypt('a code');
  await callEndpoint('_onSaveStravaCode', { stravaCode });
  // The code is returned together with the cycle, and saving it must leave the cycle as it was.
  expect(await callEndpoint('_onGetWomenHealthData')).toEqual({ ...savedCycle, stravaCode });
});

test.each([
  ['_onUpdateUserInfoData', 1],
  ['_onUpdateUserInfoNewData', 0],
  ['_onHttpSaveUnit', 1],
] as const)('sends the current units together with a changed one (%s)', async (endpoint, currentUnit) => {
  const { DataCache } = require('../platform/DataCache') as typeof import('../platform/DataCache');
  const cache = DataCache.getInstance();
  const unitFields = ['lengthUnitType', 'weightUnitType', 'tempUnitType', 'hourTimeUnit'];
  const selectedUnits = Object.fromEntries(unitFields.map((field) => [field, currentUnit]));
  // The copy keeps the other properties of `unitProps` and sets all four units to the same value.
  jest.replaceProperty(cache, 'unitProps', { ...cache.unitProps, ...selectedUnits });
  const currentUnits = {
    unitLength: currentUnit,
    unitWeight: currentUnit,
    unitTemp: currentUnit,
    unitTime: currentUnit,
  };
  for (const changedField of Object.keys(currentUnits)) {
    // Switches between the two values: 1 becomes 0, and 0 becomes 1.
    const change = { [changedField]: 1 - currentUnit };
    await callEndpoint(endpoint, change);
    // The cache keeps the old units, so each request also resets the unit changed before it. With
    // a current value of 1, changing `unitLength` saves 0, and the next request, for `unitWeight`,
    // has to bring `unitLength` back to 1.
    expect(await callEndpoint('_onQueryUserNewInfoData')).toMatchObject({ ...currentUnits, ...change });
  }
});

test('uploads the menstrual cycle while the display is off', async () => {
  const { backgroundClock } = require('../platform/clock') as typeof import('../platform/clock');
  // The real timer has to be kept before it's replaced below, because the background clock passes
  // its timers on to it.
  const { setTimeout } = globalThis;
  jest.spyOn(backgroundClock, 'setTimeout').mockImplementation((action, ms) => setTimeout(action, ms));
  // Android pauses all other timers.
  jest.spyOn(globalThis, 'setTimeout').mockReturnValue(0 as never);
  const cycle = { femaleRecentTime: '1', femaleEndTime: '2', femalePeriod: '6', femaleCycle: '30' };
  // Nothing is compared here. A request that waited for a normal timer would never finish, so the
  // test would fail by running out of time.
  await callEndpoint('_onUpdateWomenHealthData', cycle);
});

test('finds, adds and creates watch faces', async () => {
  const market = { pid, region: 'en-US', pageNum: 1 };
  const { list } = await callEndpoint<{ list: { id: number; name: string }[] }>('_onGetAllDials', market);
  // Takes the last face of the list, and searching for its name has to find it first. The fallback
  // only satisfies the types, as an empty list fails the next check.
  const { id, name: keyword } = list.at(-1) ?? { id: 0, name: '' };
  expect(list.length).toBeGreaterThan(12);
  expect(await callEndpoint('_onGetSearchDial', { ...market, keyword, pageSize: 5 })).toHaveProperty(
    'list.0.id',
    id,
  );
  expect(await callEndpoint('_onGetDialDetail', { ...market, id })).toHaveProperty('id', id);
  expect(await callEndpoint('_onGetDialBatch', { ids: [id] })).toMatchObject([
    { id, dialInfos: expect.any(Array) },
  ]);

  const idList = [id, list[0]?.id];
  for (const addedId of idList) await callEndpoint('_onAddMyDial', { pid, id: addedId });
  const addedFaces = await callEndpoint<{ list: { name: string }[] }>('_onGetMyDials', market);
  // Sets are compared because the order of the added faces doesn't matter.
  expect(new Set(addedFaces.list.map(({ name }) => name))).toEqual(new Set([keyword, list[0]?.name]));
  await callEndpoint('_onDeleteDial', { idList });
  expect(await callEndpoint('_onGetMyDials', market)).toEqual({ list: [] });

  const formData = new FormData();
  formData.append('image', new File([Buffer.from('89504e470d0a1a0a', 'hex')], 'custom1.jpg'));
  formData.append('customIndex', '999');
  // The form is one of the parameters here, not a separate body as for a workout.
  await callEndpoint('_onUpdateCustomDial', { pid, formData });
  const getCustomFaces = () =>
    callEndpoint<{ list: { id: number }[] }>('_onGetCustomDial', { pid, customIndex: 999 });
  const [customFace] = (await getCustomFaces()).list;
  await callEndpoint('_onDeleteCustomDial', { dialId: customFace?.id });
  expect(await getCustomFaces()).toMatchObject({ list: [] });
});

test('requests help, renews the tokens and logs out', async () => {
  const { temporaryToken } = await callEndpoint<{ temporaryToken: string }>('_onGetTemporaryToken');
  expect(await callEndpoint('_onGetCommonProblems', { token: temporaryToken, region: 'en' })).toHaveProperty(
    'list.0',
  );
  // Called directly instead of through `callEndpoint`, so this request goes out without the tokens
  // of the session.
  const products = new Promise((resolve, reject) => {
    cloud._getVmProductList({ deviceType: 'watch', timestamp: `${Date.now()}` }, resolve, reject);
  });
  expect(await products).toHaveProperty('products');
  const form = new FormData();
  form.append('file', new File(['packed'], 'log.gz'));
  form.append('body', JSON.stringify({ description: 'It stopped.', swVersion: '1', pid }));
  await callEndpoint('_onUploadLog', { phoneModel: 'Téléphone', version: '1', form });
  const lookup = new Promise((resolve) => {
    cloud._onGetAppStoreVersion({ urlPath: `${root}/store/lookup` }, resolve);
  });
  expect(await lookup).toHaveProperty('results.0.version');

  // The renewed tokens replace the old ones, while `clientId` and `userId` stay. The requests for
  // the watch that follow then use the new tokens.
  session = { ...session, ...(await callEndpoint<object>('_onRefreshToken')) };
  await addWatch();
  await callEndpoint('_onWatchDeleteDeviceUrl', { mac, placeId: session.userId });
  expect(await callEndpoint('_onGetDeviceListUrl', { placeId: session.userId })).toEqual([]);

  await callEndpoint('_onUserLogOut');
  // `session` still holds the tokens after the logout, so this shows that the cloud no longer
  // accepts them.
  await expect(callEndpoint('_onGetDeviceListUrl', { placeId: session.userId })).rejects.toMatchObject({
    code: 401,
  });
});
