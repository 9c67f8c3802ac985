import { ignoreNotFound } from '../../platform/storage/ignoreNotFound';
import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { type EpochDay, timestampToEpochDay } from './epochDays';

/**
 * The calendar days of timestamps (in seconds) that were exchanged with a watch or the cloud. They are saved because in
 * a distant time zone, the day can no longer be calculated from the timestamp.
 */
export type DaysByTimestamp = Readonly<Record<string, EpochDay>>;

const getStorageKey = (userId: number) => `${userId} exchangedCycleDays`;
const taskQueue = new TaskQueue();

/** Returns an empty object if the days can't be read. They are then calculated again. */
export const loadDaysByTimestamp = (userId: number): Promise<DaysByTimestamp> =>
  ignoreNotFound(recordStore.load<DaysByTimestamp>(getStorageKey(userId))).then(
    (storedDays) => storedDays ?? {},
    () => ({}),
  );

export function saveDaysByTimestamp(userId: number, newDays: DaysByTimestamp): Promise<void> {
  return taskQueue.run(getStorageKey(userId), async () => {
    const storedDays = await loadDaysByTimestamp(userId);
    if (Object.entries(newDays).every(([seconds, day]) => storedDays[seconds] === day)) return;
    await recordStore
      .saveOrKeepInMemory(getStorageKey(userId), { ...storedDays, ...newDays })
      .catch((error) => console.debug('the calendar days of timestamps were not stored', error));
  });
}

/** Returns the calendar day of a timestamp: the saved one, or else the calculated one. */
export const resolveDay = (timestamp: number, daysByTimestamp: DaysByTimestamp): EpochDay =>
  daysByTimestamp[String(Math.floor(timestamp / 1000))] ?? timestampToEpochDay(timestamp);
