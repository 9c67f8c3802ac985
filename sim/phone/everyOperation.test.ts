/*
 * Calls the operations of five native modules with prepared arguments and checks that each one
 * settles with a result of the expected kind. The call tables group operations by result type, and
 * RESULT_CHECKS holds the matching test for each type. Every call gets a new phone, and fake
 * timers drive it until it settles or 30 seconds have passed. Operations are crossed off a list as
 * they run, so one that no table covers fails the test.
 */
import { NEW_WATCHES, type WatchInfo } from '../watch/watchInfo';
import {
  ASSISTANCE_DATA_PATH,
  type CallsByResultType,
  createAppManagerCalls,
  createWatchCalls,
  createWatchManagerCalls,
  FACE_PATH,
  healthPlatformCalls,
  isCommandFailure,
  type PhoneOs,
  pushCalls,
  RESULT_CHECKS,
  statisticsStoreCalls,
  TRACK_PATH,
} from './testCalls';
import { createTestPhone } from './testing';

const MODULES = [
  'RNIotDevicesManager',
  'RNIotAppManager',
  'RNIotHealthConnect',
  'RNIotMqttManager',
  'DataStoreModule',
] as const;
type Module = (typeof MODULES)[number];

/**
 * Prepares a phone on which operations find what they need: files, a user's settings, permissions
 * and, if requested, a connected watch.
 */
async function createTestModules(os: PhoneOs, watchInfo: WatchInfo, isConnected: boolean) {
  const phone = createTestPhone(os);
  const { simulation, files, modules } = phone;
  // The push client accepts listeners but never calls them, so no connection is opened.
  Object.assign(simulation.environment, { connectPush: async () => ({ on: () => undefined }) });
  // The phone's state is changed only once the simulation is ready.
  await simulation.whenReady;
  await files.write(FACE_PATH, 'face');
  await files.write(TRACK_PATH, 'track');
  await files.write(ASSISTANCE_DATA_PATH, Uint8Array.from([...Buffer.from('EPO1'), 1, 0, 0, 0, 7]));
  simulation.phoneState.update({
    userConfigs: { 7: { callRemind: true } },
    permissions: ['ACCESS_COARSE_LOCATION', 'LOCATION_WHEN_IN_USE'],
  });
  const watch = simulation.findWatch(watchInfo.mac);
  if (isConnected && watch) {
    simulation.connections.connect(watch);
    // These calls go through the connected watch, so they come after `connect`.
    await modules.RNIotDevicesManager.setOtaFilePath(watchInfo.mac, FACE_PATH, '1');
    await modules.RNIotDevicesManager.paramsNegotiate('', watchInfo.mac);
  }
  return modules;
}

/** Returns the result or the error of an operation, or `timeoutError` if it takes longer than 30 seconds. */
async function getOutcome(operation: (...args: unknown[]) => Promise<unknown>, args: unknown[]) {
  // A new object, compared by identity below, so no real result or error can be mistaken for it,
  // not even undefined.
  const timeoutError = new Error('It has not settled');
  let result: unknown = timeoutError;
  const saveResult = (value: unknown) => {
    result = value;
  };
  // Success and failure are saved alike, because a rejection can be a valid outcome. The promise
  // isn't awaited, since it may settle only when the fake timers advance.
  operation(...args).then(saveResult, saveResult);
  // Advances at most 60 steps of 500 ms and stops as soon as there is an outcome.
  for (let elapsedMs = 0; elapsedMs < 30_000 && result === timeoutError; elapsedMs += 500) {
    await jest.advanceTimersByTimeAsync(500);
  }
  // Removes timers that the operation left behind, so that they can't fire during the next one.
  jest.clearAllTimers();
  return result;
}

const setups = (['android', 'ios'] as const).flatMap((os) =>
  NEW_WATCHES.flatMap((watchInfo) =>
    [true, false].map((isConnected) => ({ kind: os, model: watchInfo, isConnected })),
  ),
);

it.each(setups)(
  'every operation ends with a valid result or failure ($kind, $model.name, connected: $isConnected)',
  async (setup) => {
    const { kind: os, model, isConnected } = setup;
    // Collects problems instead of stopping at the first, so one run shows every operation that
    // fails.
    const failures: string[] = [];
    // This phone only supplies the names of the operations; the calls below use phones of their
    // own.
    const modules = await createTestModules(os, model, false);
    const uncheckedOperations = new Set(
      MODULES.flatMap((module) => Object.keys(modules[module]).map((name) => `${module}.${name}`)),
    );

    async function checkOperations(module: Module, callTable: CallsByResultType, needsWatch = false) {
      for (const [resultType, calls] of Object.entries(callTable)) {
        for (const [name, args] of Object.entries(calls)) {
          // A new phone for each call keeps one operation from changing the outcome of the next.
          // The function is called without its module as `this`.
          const operations = (await createTestModules(os, model, isConnected))[module] as object;
          const result = await getOutcome(operations[name as never], args);
          // Without a connection, an operation that needs the watch must end in a command failure,
          // whatever result type its table names.
          const isExpected =
            needsWatch && !isConnected
              ? isCommandFailure
              : RESULT_CHECKS[resultType as keyof typeof RESULT_CHECKS];
          if (!isExpected(result, os)) failures.push(`${name}: ${resultType} expected, got ${result}`);
          uncheckedOperations.delete(`${module}.${name}`);
        }
      }
    }
    // Only this table needs a connected watch. The next one covers the rest of the same module.
    await checkOperations('RNIotDevicesManager', createWatchCalls(model, os), true);
    await checkOperations('RNIotDevicesManager', createWatchManagerCalls(model, os));
    await checkOperations('RNIotAppManager', createAppManagerCalls(os));
    await checkOperations('RNIotHealthConnect', healthPlatformCalls);
    await checkOperations('RNIotMqttManager', pushCalls);
    await checkOperations('DataStoreModule', statisticsStoreCalls);
    expect(failures).toEqual([]);
    // Names that remain here belong to operations without an entry in any table. A new operation
    // therefore needs one.
    expect([...uncheckedOperations]).toEqual([]);
  },
);

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
  // Replaces the global fetch with one that returns an empty body, so these calls don't reach the
  // network.
  Object.assign(globalThis, { fetch: async () => ({ arrayBuffer: async () => new ArrayBuffer(0) }) });
});
