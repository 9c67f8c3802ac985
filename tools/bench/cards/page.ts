import { createRecordsBetween, type Wearer } from '../../../sim/watch/wearer/createRecords';
import { WatchBleProtocol } from '../../../src/device/WatchBleProtocol';
import { NativeEventHandler } from '../../../src/home/events/NativeEventHandler';
import { HomeScreen } from '../../../src/home/HomeScreen';
import type { DeviceBaseEvent } from '../../../src/platform/eventPayloads';
import { appEvents } from '../../../src/platform/events';
import { createFakeNavigation } from '../createFakeNavigation';

/** Maximum number of records in one event. */
const BATCH_SIZE = 100;
const DAY_MS = 24 * 60 * 60 * 1000;
const language = { strings: (key: string) => key };

/** Returns the events with the records of a number of days, by type and with the oldest records first. */
function createRecordEvents(days: number): DeviceBaseEvent[] {
  const wearer: Wearer = {
    seed: 'wearer',
    measuresHeartRate: true,
    measuresBloodOxygen: true,
    measuresStress: true,
    workouts: [],
  };
  const now = Date.now();
  const recordsByFunctionId = Map.groupBy(
    createRecordsBetween(wearer, now - days * DAY_MS, now),
    ({ functionId }) => functionId,
  );
  return [...recordsByFunctionId].flatMap(([functionId, records]) => {
    const hexRecords = records.map(({ data }) => data);
    return Array.from({ length: Math.ceil(hexRecords.length / BATCH_SIZE) }, (_, index) => ({
      category: String(functionId),
      value: JSON.stringify(hexRecords.slice(index * BATCH_SIZE, (index + 1) * BATCH_SIZE)),
    }));
  });
}

const protocol = new WatchBleProtocol();

function decodeRecordEvent({ category, value = '' }: DeviceBaseEvent): void {
  const records = (JSON.parse(value) as string[]).map((functionData) => ({
    functionId: category,
    functionData,
  }));
  protocol._parseFunctionData(records, category, language, false);
}

function measureMs(callback: () => void): number {
  const start = performance.now();
  callback();
  return performance.now() - start;
}

/**
 * Returns the milliseconds to show the records on a new home screen. One that already has these records would be
 * faster.
 */
function measureCardUpdate(recordEvents: DeviceBaseEvent[]): number {
  const homeScreen = new HomeScreen(createFakeNavigation({}), 'en');
  new NativeEventHandler(homeScreen, homeScreen)._onConnectEventEmitter();
  const durationMs = measureMs(() => {
    for (const event of recordEvents) appEvents.emit('DeviceBaseEvent', event);
  });
  homeScreen.onUnmount();
  return durationMs;
}

/**
 * Returns the average milliseconds for updating the cards and for decoding the records. Both are repeated, because the
 * browser's clock is too coarse for a single day.
 */
function benchmarkCards(days: number, repetitions: number) {
  const recordEvents = createRecordEvents(days);
  let totalUpdateMs = 0;
  for (let i = 0; i < repetitions; i++) totalUpdateMs += measureCardUpdate(recordEvents);
  const totalDecodingMs = measureMs(() => {
    for (let i = 0; i < repetitions; i++) recordEvents.forEach(decodeRecordEvent);
  });
  return { updateMs: totalUpdateMs / repetitions, decodingMs: totalDecodingMs / repetitions };
}

export type BenchmarkCards = typeof benchmarkCards;

Object.assign(globalThis, { benchmarkCards });
