import { createRecordsBetween, type Life } from '../../../sim/watch/life/records';
import { WatchBleProtocol } from '../../../src/device/WatchBleProtocol';
import { EventHub } from '../../../src/home/events/EventHub';
import { HomeScreen } from '../../../src/home/HomeScreen';
import type { DeviceBaseEvent } from '../../../src/platform/eventPayloads';
import { appEvents } from '../../../src/platform/events';
import { standStill } from '../navigation';

/** As many records as the phone reports at once. */
const BATCH = 100;
const DAY = 24 * 60 * 60 * 1000;
const language = { strings: (key: string) => key };

/** What a watch has to tell of so many days, by function and oldest first. */
function reports(days: number): DeviceBaseEvent[] {
  const life: Life = { seed: 'wearer', heartRate: true, bloodOxygen: true, stress: true, workouts: [] };
  const now = Date.now();
  const functions = Map.groupBy(
    createRecordsBetween(life, now - days * DAY, now),
    ({ functionId }) => functionId,
  );
  return [...functions].flatMap(([functionId, records]) => {
    const texts = records.map(({ data }) => data);
    return Array.from({ length: Math.ceil(texts.length / BATCH) }, (_, index) => ({
      category: String(functionId),
      value: JSON.stringify(texts.slice(index * BATCH, (index + 1) * BATCH)),
    }));
  });
}

const protocol = new WatchBleProtocol();

function decode({ category, value = '' }: DeviceBaseEvent): void {
  const records = (JSON.parse(value) as string[]).map((functionData) => ({
    functionId: category,
    functionData,
  }));
  protocol._parseFunctionData(records, category, language, false);
}

function milliseconds(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** On a home that has not heard of them: what it knows already is soon done with. */
function putOnCards(batches: DeviceBaseEvent[]): number {
  const home = new HomeScreen(standStill({}), 'en');
  new EventHub(home, home)._onConnectEventEmitter();
  const time = milliseconds(() => {
    for (const report of batches) appEvents.emit('DeviceBaseEvent', report);
  });
  home.onUnmount();
  return time;
}

/** Milliseconds that each takes, for one go at all reports. The browser's clock is too coarse for a single day. */
function measure(days: number, times: number) {
  const batches = reports(days);
  let cards = 0;
  for (let i = 0; i < times; i++) cards += putOnCards(batches);
  const decoding = milliseconds(() => {
    for (let i = 0; i < times; i++) batches.forEach(decode);
  });
  return { cards: cards / times, decoding: decoding / times };
}

export type Measure = typeof measure;

Object.assign(globalThis, { measure });
