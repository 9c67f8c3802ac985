/*
 * Plays one long scenario with two users against a server process that acts as the cloud. The
 * app's modules run inside the test and are loaded afresh to imitate a restart, while the
 * IndexedDB globals set by this import outlive each reload. Records go from the simulated watch to
 * the phone's store and from there to the server, and each user's set of reported records is the
 * expected content of the cloud. The steps depend on each other: each one leaves records behind
 * that a later upload must still deliver.
 */
import 'fake-indexeddb/auto';
import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { CloudResponse } from '../../cloud/http';
import type { LoginInfo } from '../../cloud/loginInfo';

// Tests uploads from the simulated phone to the local cloud while connections, the cloud and the app fail.

const cloudFolder = mkdtempSync(join(tmpdir(), 'cloud-'));
/**
 * Must outlive a single start, because the scenario kills this process and starts another one.
 */
let server: ChildProcess;
/**
 * Holds '0' only until the first start. After that it is the port that the server has printed, so
 * a restarted server gets the same port and the host that the app was given stays valid.
 */
let port = '0';

/**
 * Starts the server with the same folder each time, so that a restart finds what the previous
 * process has written there. Stdin is a pipe because closing it is how `afterAll` ends the
 * process.
 */
async function startCloud(): Promise<void> {
  server = spawn(process.execPath, ['--import', 'tsx', 'sim/cloud/testing/serve.ts', port, cloudFolder], {
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  // The first output is the port. Waiting for it also keeps the test from sending requests before
  // the server has started.
  port = await new Promise((resolve) => server.stdout?.once('data', (line) => resolve(String(line).trim())));
}

/**
 * These are types only, so they load no module. The modules themselves must come from the
 * `require` calls in `loadApp`.
 */
type Access = typeof import('../../cloud/VmWatchFetchAccess');
type Uploader = typeof import('./WatchDataUpload');
type Store = typeof import('../../platform/DataCache');

/** Loads the app as after a restart. It only knows what the phone has stored. */
function loadApp() {
  // Empties the module registry, so the calls of `require` below create new singletons. With
  // imports at the top of the file, the test would keep the instances from before the restart.
  jest.resetModules();
  // React Native protects this property, and would fail to set it when it is loaded again.
  Object.defineProperty(globalThis, '__fbBatchedBridgeConfig', { value: {}, configurable: true });
  const { VmWatchFetchAccess } = require('../../cloud/VmWatchFetchAccess') as Access;
  const { WatchDataUpload } = require('./WatchDataUpload') as Uploader;
  const { DataCache } = require('../../platform/DataCache') as Store;
  // Keeps the modules of one load together. A helper that mixed two loads would, for example,
  // listen to an event emitter on which the current app emits nothing.
  return {
    ...(require('../../cloud/http') as typeof import('../../cloud/http')),
    ...(require('../../cloud/UserSession') as typeof import('../../cloud/UserSession')),
    ...(require('../../cloud/access/requestHelpers') as typeof import('../../cloud/access/requestHelpers')),
    ...(require('../../platform/events') as typeof import('../../platform/events')),
    ...(require('../../platform/FileStore') as typeof import('../../platform/FileStore')),
    ...(require('../../platform/native/Iot') as typeof import('../../platform/native/Iot')),
    ...(require('../../workout/pendingWorkouts') as typeof import('../../workout/pendingWorkouts')),
    cloud: new VmWatchFetchAccess(),
    uploader: new WatchDataUpload(),
    session: DataCache.getInstance().autoLoginCache,
  };
}

/**
 * The helpers read this variable when they are called, so they use the new app after each
 * `loadApp`.
 */
let app: ReturnType<typeof loadApp>;

interface TestUser {
  login: LoginInfo;
  /** The user's watch, and the records that it has reported, each with its type and hexadecimal data. */
  mac: string;
  pid: string;
  /**
   * Holds strings such as `87 80b0…`, the form that `getCloudRecords` returns. A record that is
   * reported twice counts once here, but a duplicate in the cloud would make the final comparison
   * fail.
   */
  reportedRecords: Set<string>;
}

/**
 * Gets an identity token, logs in with it and adds the watch to the new account. The token headers
 * come from this login, so the watch goes to the right account whichever user is logged in.
 */
async function signUp(email: string, mac: string, pid: string): Promise<TestUser> {
  const { token } = (await app.HttpPost<{ token: string }>('/identity/google', { email })).data;
  const params = { type: 'google', third_token: token, clientId: 'phone', phoneModel: 'A phone' } as const;
  const loginInfo = await new Promise<LoginInfo>((resolve, reject) => {
    app.cloud._onLoginWatchUrl(
      { ...params, timeStamp: `${Date.now()}` },
      ({ data }) => resolve(data),
      reject,
    );
  });
  const { jwtToken } = loginInfo;
  const headers = { ...app.KEY_ID_HEADER, ...app.createRequestIdHeader(), ...app.getClientIdHeader(params) };
  const tokens = app.getTokenHeaders({ jwtToken, vmtoken: jwtToken });
  const watch = { mac, pid, color: '01', nickName: 'Kesto' };
  await app.HttpPost('/vm/v4/watch/user/device/add', watch, { headers: { ...headers, ...tokens } });
  return { login: loginInfo, mac, pid, reportedRecords: new Set() };
}

/** Logs the user in, and connects their watch. */
async function logInWithWatch({ login, mac, pid }: TestUser): Promise<void> {
  // The session is started and filled before the watch connects, so that reports of the new watch
  // meet the login of its owner.
  app.startUserSession();
  Object.assign(app.session, login);
  await app.Iot.devicesManager.disConnectAllDevice();
  await app.Iot.devicesManager.reConnectDevicePresence(mac, {
    jwtToken: login.jwtToken,
    vmtoken: login.vmtoken,
    vmKeyId: '',
    pid,
    userId: String(login.userVO.userId),
    color: '01',
    baseUrl: '',
  });
}

/** Fetches the watch's records. `onReport` can disconnect the watch. Resolves to whether all records have arrived. */
async function fetchRecords(user: TestUser, onReport = () => {}): Promise<boolean> {
  // Adds the listeners after the query has resolved, and collects reports until either `endUpload`
  // or a disconnection ends the wait.
  await app.Iot.devicesManager.queryDataNotUpload('');
  return new Promise((resolve) => {
    const reportSubscription = app.appEvents.addListener('DeviceBaseEvent', ({ category, value }) => {
      // A category of digits is a record type, and its value is a JSON array of hexadecimal
      // records. Other categories carry no records to remember.
      if (/^\d+$/.test(category)) {
        for (const record of JSON.parse(value ?? '[]')) user.reportedRecords.add(`${category} ${record}`);
      }
      if (category === 'endUpload') finish(true);
      else onReport();
    });
    const connectionSubscription = app.appEvents.addListener(
      'ConnectEvent',
      ({ connected }) => connected || finish(false),
    );
    // Removes both listeners, because a later fetch for the other user would otherwise add its
    // records to this user's set as well.
    const finish = (isComplete: boolean) => {
      reportSubscription.remove();
      connectionSubscription.remove();
      resolve(isComplete);
    };
  });
}

/** Runs one upload. Resolves to whether the cloud has stored records. */
async function upload({ login }: TestUser): Promise<boolean> {
  // The uploader reports success only through this callback, so a failed upload shows as a
  // callback without calls.
  const onUploaded = jest.fn();
  await app.uploader._onUploadExerciseData(login, 'en', false, onUploaded);
  return onUploaded.mock.calls.length > 0;
}

/** Saves a workout that the phone has recorded but not uploaded. Returns its type and data. */
async function savePendingWorkout({ login }: TestUser): Promise<string> {
  const path = `${app.FileStore.documentsFolder}/workout.txt`;
  await app.FileStore.write(path, '00'.repeat(28));
  // Pads the 16 given characters with zeros to 64, which is 32 bytes.
  const functionData = '80b02b6b3c000278'.padEnd(64, '0');
  const userId = String(login.userVO.userId);
  const sportType = 'outdoor_running';
  await app.savePendingWorkout({
    id: 'workout',
    userId,
    sportType,
    functionData,
    path,
    fileName: 'workout.txt',
    deviceId: '',
  });
  // The type and data are joined as in `reportedRecords`, so the caller can add the result to that
  // set.
  return `87 ${functionData}`;
}

/** Simulates that the phone has stored a damaged record. The cloud rejects it. */
function addDamagedRecord(): void {
  const { appManager } = app.Iot;
  // Must be read before the spy replaces the method, or the mock would call itself.
  const getStoredRecords = appManager.getExeciseDatas;
  jest.spyOn(appManager, 'getExeciseDatas').mockImplementation(async (isUploaded) => {
    // The damaged copy comes before the intact records, so the upload has to get past a rejection
    // to deliver the rest. It needs at least one stored record to copy.
    const [firstRecord, ...records] = JSON.parse((await getStoredRecords(isUploaded)) as string);
    return [{ ...firstRecord, id: 'damaged', datas: '0' }, firstRecord, ...records];
  });
}

/**
 * With 'none' and a delay, requests become slow instead of failing, which leaves time to interrupt
 * them.
 */
const simulateFailure = (failure: string, delay = 0) => app.HttpPut('/simulation/faults', { failure, delay });

/**
 * The cloud is asked for these types alone. If the watch reported another one, the final
 * comparison would fail.
 */
const RECORD_TYPES = [83, 84, 85, 86, 87, 88, 157, 341];

/**
 * Asks for each type separately, over a period and with a page size large enough for this
 * scenario. Duplicates stay in the result.
 */
async function getCloudRecords({ login }: TestUser): Promise<string[]> {
  const fullPeriod = {
    deviceId: '',
    startTime: '2000-01-01 00:00:00',
    endTime: '2100-01-01 00:00:00',
    pageSize: 1000,
  };
  const recordPromises = RECORD_TYPES.map(
    (recordType) =>
      new Promise<string[]>((resolve, reject) => {
        const onSuccess = ({ data }: CloudResponse<{ list: { functionData: string }[] }>) =>
          resolve(data.list.map(({ functionData }) => `${recordType} ${functionData}`));
        app.cloud._onQueryUserExeciseDatas(
          { ...login, ...fullPeriod, functionId: recordType },
          onSuccess,
          reject,
        );
      }),
  );
  return (await Promise.all(recordPromises)).flat();
}

beforeAll(startCloud);
afterAll(async () => {
  // Listens for the exit before closing stdin, so the event can't be missed.
  const exitPromise = new Promise((resolve) => server.once('exit', resolve));
  server.stdin?.end();
  await exitPromise;
});
beforeEach(() => {
  // The test environment reports each request that gets no response as an error.
  jest.spyOn(console, 'error').mockImplementation();
});

it('uploads every record once, and to the right account, whatever fails', async () => {
  // Must be set before `loadApp`, so that the modules find the host even if they read it while
  // loading. The port is known by now because `beforeAll` has finished.
  process.env.EXPO_PUBLIC_CLOUD_HOST = `localhost:${port}`;
  app = loadApp();
  const ann = await signUp('ann@example.com', 'c4de7f10a2b1', '2195045234');
  const bob = await signUp('bob@example.com', 'c4de7f20b3c2', '888612945');

  await logInWithWatch(ann);
  const disconnectWatch = () => void app.Iot.devicesManager.disConnectDevice(ann.mac);
  // The first report disconnects the watch, so this fetch stays incomplete and the next one has to
  // get the rest.
  expect(await fetchRecords(ann, disconnectWatch)).toBe(false);
  await logInWithWatch(ann);
  expect(await fetchRecords(ann)).toBe(true);

  await simulateFailure('error page');
  expect(await upload(ann)).toBe(false);

  await simulateFailure('none', 500);
  const interruptedUpload = upload(ann);
  // Kills the server after 200 ms, while its answers are delayed by 500, so the upload loses its
  // connection halfway.
  setTimeout(() => server.kill('SIGKILL'), 200);
  expect(await interruptedUpload).toBe(false);
  await startCloud();

  const pendingWorkout = await savePendingWorkout(ann);
  ann.reportedRecords.add(pendingWorkout);

  await logInWithWatch(bob);
  await fetchRecords(bob);
  await simulateFailure('none', 300);
  // Bob's upload is still waiting when Ann logs in. It must end without success, and none of his
  // records may reach her account.
  const slowUpload = upload(bob);
  await logInWithWatch(ann);
  expect(await slowUpload).toBe(false);
  expect(await getCloudRecords(ann)).toEqual([]);

  addDamagedRecord();
  // The app ends when the cloud has stored the records, but the phone hasn't deleted them.
  jest.spyOn(app.Iot.appManager, 'deleteConfigs').mockRejectedValue(new Error());
  // Succeeds although the deletion fails: the cloud has the records, and the phone still has them
  // too. The upload after the restart therefore sends them again, and the cloud must not store
  // them twice.
  expect(await upload(ann)).toBe(true);
  app = loadApp();
  await logInWithWatch(ann);
  await fetchRecords(ann);
  expect(await upload(ann)).toBe(true);
  await logInWithWatch(bob);
  expect(await upload(bob)).toBe(true);

  // The phone may forget records only once they are stored, so an empty store is checked together
  // with the complete lists in the cloud.
  expect(JSON.parse((await app.Iot.appManager.getExeciseDatas(false)) as string)).toEqual([]);
  for (const user of [ann, bob])
    expect((await getCloudRecords(user)).sort()).toEqual([...user.reportedRecords].sort());
}, 60_000);
