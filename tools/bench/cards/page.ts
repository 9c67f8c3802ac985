import { createRecordsBetween, type Wearer } from '../../../sim/watch/wearer/createRecords';
import { NativeEventHandler } from '../../../src/home/events/NativeEventHandler';
import { HomeScreen } from '../../../src/home/HomeScreen';
import type { DeviceBaseEvent } from '../../../src/platform/eventPayloads';
import { appEvents } from '../../../src/platform/events';
import { createFakeNavigation } from '../createFakeNavigation';

/** Maximum number of records in one event. */
const BATCH_SIZE = 100;
const MONTH_MS = 31 * 24 * 60 * 60 * 1000;

/** Returns the events with the records of a month, by type and with the oldest records first. */
function createRecordEvents(): DeviceBaseEvent[] {
  const wearer: Wearer = {
    seed: 'wearer',
    measuresHeartRate: true,
    measuresBloodOxygen: true,
    measuresStress: true,
    workouts: [],
  };
  const now = Date.now();
  const recordsByFunctionId = Map.groupBy(
    createRecordsBetween(wearer, now - MONTH_MS, now),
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

/**
 * Returns the milliseconds to show the records on a new home screen. One that already has these records would be
 * faster.
 */
function measureCardUpdate(recordEvents: DeviceBaseEvent[]): number {
  const homeScreen = new HomeScreen(createFakeNavigation({}), 'en');
  new NativeEventHandler(homeScreen, homeScreen)._onConnectEventEmitter();
  const start = performance.now();
  for (const event of recordEvents) appEvents.emit('DeviceBaseEvent', event);
  const durationMs = performance.now() - start;
  homeScreen.onUnmount();
  return durationMs;
}

/** Shows the records of a month several times. */
function measureCardUpdates(rounds: number): number[] {
  const recordEvents = createRecordEvents();
  return Array.from({ length: rounds }, () => measureCardUpdate(recordEvents));
}

export type MeasureCardUpdates = typeof measureCardUpdates;

Object.assign(globalThis, { measureCardUpdates });
