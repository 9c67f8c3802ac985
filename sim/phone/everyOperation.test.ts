import { WATCH_MODELS, type WatchModel } from '../watch/models';
import {
  ASSISTANCE,
  aboutWatch,
  FACE,
  FORMS,
  isRefusal,
  type Kind,
  ofHealthPlatform,
  ofPhone,
  ofPush,
  ofStore,
  ofWatch,
  type Table,
  TRACK,
} from './testCalls';
import { startPhone } from './testing';

const MODULES = [
  'RNIotDevicesManager',
  'RNIotAppManager',
  'RNIotHealthConnect',
  'RNIotMqttManager',
  'DataStoreModule',
] as const;
type Module = (typeof MODULES)[number];

async function start(kind: Kind, model: WatchModel, isConnected: boolean) {
  const phone = startPhone(kind);
  const { simulation, files, modules } = phone;
  Object.assign(simulation.around, { connectPush: async () => ({ on: () => undefined }) });
  await simulation.isReady;
  await files.write(FACE, 'face');
  await files.write(TRACK, 'track');
  await files.write(ASSISTANCE, Uint8Array.from([...Buffer.from('EPO1'), 1, 0, 0, 0, 7]));
  simulation.phone.change({
    userConfigs: { 7: { callRemind: true } },
    permissions: ['ACCESS_COARSE_LOCATION', 'LOCATION_WHEN_IN_USE'],
  });
  const watch = simulation.watchNamed(model.mac);
  if (isConnected && watch) {
    simulation.links.open(watch);
    await modules.RNIotDevicesManager.setOtaFilePath(model.mac, FACE, '1');
    await modules.RNIotDevicesManager.paramsNegotiate('', model.mac);
  }
  return modules;
}

/** What the operation comes to within half a minute. */
async function outcome(operation: (...args: unknown[]) => Promise<unknown>, args: unknown[]) {
  const late = new Error('It has not settled');
  let result: unknown = late;
  const settle = (answer: unknown) => {
    result = answer;
  };
  operation(...args).then(settle, settle);
  for (let passed = 0; passed < 30_000 && result === late; passed += 500) {
    await jest.advanceTimersByTimeAsync(500);
  }
  jest.clearAllTimers();
  return result;
}

const places = (['android', 'ios'] as const).flatMap((kind) =>
  WATCH_MODELS.flatMap((model) => [true, false].map((isConnected) => ({ kind, model, isConnected }))),
);

it.each(places)('settles every operation ($kind, $model.name, connected: $isConnected)', async (place) => {
  const { kind, model, isConnected } = place;
  const wrong: string[] = [];
  const modules = await start(kind, model, false);
  const left = new Set(
    MODULES.flatMap((module) => Object.keys(modules[module]).map((name) => `${module}.${name}`)),
  );

  async function check(module: Module, table: Table, needsWatch = false) {
    for (const [form, calls] of Object.entries(table)) {
      for (const [name, args] of Object.entries(calls)) {
        const operations = (await start(kind, model, isConnected))[module] as object;
        const answer = await outcome(operations[name as never], args);
        const isRight = needsWatch && !isConnected ? isRefusal : FORMS[form as keyof typeof FORMS];
        if (!isRight(answer, kind)) wrong.push(`${name}: ${form} expected, got ${answer}`);
        left.delete(`${module}.${name}`);
      }
    }
  }
  await check('RNIotDevicesManager', ofWatch(model, kind), true);
  await check('RNIotDevicesManager', aboutWatch(model, kind));
  await check('RNIotAppManager', ofPhone(kind));
  await check('RNIotHealthConnect', ofHealthPlatform);
  await check('RNIotMqttManager', ofPush);
  await check('DataStoreModule', ofStore);
  expect(wrong).toEqual([]);
  expect([...left]).toEqual([]);
});

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2026, 2, 10, 9, 30) });
  Object.assign(globalThis, { fetch: async () => ({ arrayBuffer: async () => new ArrayBuffer(0) }) });
});
afterEach(() => {
  jest.useRealTimers();
});
