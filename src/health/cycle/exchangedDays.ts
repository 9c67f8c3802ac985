import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { type Day, dayOf } from './days';
import { ifStored } from './ifStored';

/**
 * Which day a moment stands for that the phone has exchanged with a watch or the cloud, by its seconds. On the other
 * side of the world nobody could tell any more.
 */
export type ExchangedDays = Readonly<Record<string, Day>>;

const keyOf = (userId: number) => `${userId} exchangedCycleDays`;
const turns = new TaskQueue();

/** What can't be read is worked out anew. */
export const loadExchangedDays = (userId: number): Promise<ExchangedDays> =>
  ifStored(recordStore.load<ExchangedDays>(keyOf(userId))).then(
    (stored) => stored ?? {},
    () => ({}),
  );

export function noteExchangedDays(userId: number, days: ExchangedDays): Promise<void> {
  return turns.run(keyOf(userId), async () => {
    const known = await loadExchangedDays(userId);
    if (Object.entries(days).every(([seconds, day]) => known[seconds] === day)) return;
    await recordStore
      .saveOrKeepInMemory(keyOf(userId), { ...known, ...days })
      .catch((error) => console.debug('the exchanged days were not stored', error));
  });
}

export const exchangedDay = (milliseconds: number, known: ExchangedDays): Day =>
  known[String(Math.floor(milliseconds / 1000))] ?? dayOf(milliseconds);
