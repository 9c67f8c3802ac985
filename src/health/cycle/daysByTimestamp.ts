import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { type DayNumber, timestampToDay } from './days';
import { ignoreNotFound } from './ignoreNotFound';

/**
 * Which day a moment stands for that the phone has exchanged with a watch or the cloud, by its seconds. On the other
 * side of the world nobody could tell any more.
 */
export type DaysByTimestamp = Readonly<Record<string, DayNumber>>;

const getStorageKey = (userId: number) => `${userId} exchangedCycleDays`;
const taskQueue = new TaskQueue();

/** What can't be read is worked out anew. */
export const loadDaysByTimestamp = (userId: number): Promise<DaysByTimestamp> =>
  ignoreNotFound(recordStore.load<DaysByTimestamp>(getStorageKey(userId))).then(
    (stored) => stored ?? {},
    () => ({}),
  );

export function saveDaysByTimestamp(userId: number, newDays: DaysByTimestamp): Promise<void> {
  return taskQueue.run(getStorageKey(userId), async () => {
    const storedDays = await loadDaysByTimestamp(userId);
    if (Object.entries(newDays).every(([seconds, day]) => storedDays[seconds] === day)) return;
    await recordStore
      .saveOrKeepInMemory(getStorageKey(userId), { ...storedDays, ...newDays })
      .catch((error) => console.debug('the exchanged days were not stored', error));
  });
}

export const resolveDay = (milliseconds: number, daysByTimestamp: DaysByTimestamp): DayNumber =>
  daysByTimestamp[String(Math.floor(milliseconds / 1000))] ?? timestampToDay(milliseconds);
