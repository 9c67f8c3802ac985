import { DataCache } from '../../platform/DataCache';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { ignoreNotFound } from '../../platform/storage/ignoreNotFound';
import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { type CycleMarks, type MarkDuration, sortMarks, type WatchMark } from './cycleMarks';
import { dateToEpochDay, epochDayToDate } from './epochDays';

/** A mark as it is stored. Its dates have the format "YYYY-MM-DD". */
interface StoredMark {
  startDate: string;
  endDate: string;
}

const serializeMark = ({ startDate, endDate }: MarkDuration): StoredMark => ({
  startDate: formatDate(epochDayToDate(startDate), 'YYYY-MM-DD'),
  endDate: formatDate(epochDayToDate(endDate), 'YYYY-MM-DD'),
});

const parseMark = (mark: { startDate: Date | string; endDate: Date | string }): MarkDuration => ({
  startDate: dateToEpochDay(toDate(mark.startDate)),
  endDate: dateToEpochDay(toDate(mark.endDate)),
});

/** Runs reads and writes one after the other, because several watches may report changes at the same time. */
const taskQueue = new TaskQueue();

async function readMarks(userId: number): Promise<CycleMarks> {
  const storedMarks = await ignoreNotFound(DataCache.getInstance().getUserMarkCycleRecords(userId));
  return sortMarks((storedMarks ?? []).map(parseMark));
}

/** Loads all marks. Only the phone stores all of them. */
export const loadMarks = (userId: number): Promise<CycleMarks> =>
  taskQueue.run(String(userId), () => readMarks(userId));

export function updateMarks(userId: number, update: (marks: CycleMarks) => CycleMarks): Promise<void> {
  return taskQueue.run(String(userId), async () => {
    const marks = update(await readMarks(userId));
    await DataCache.getInstance().saveUserMarkCycleRecords(userId, marks.map(serializeMark));
  });
}

const getSyncedMarkKey = (userId: number, mac: string) => `${userId} ${mac.toLowerCase()} exchangedCycleMark`;

/**
 * Returns the mark that the phone and the watch had in common after the last sync. Returns undefined if the watch has
 * never been synced for this user.
 */
export async function loadSyncedMark(userId: number, mac: string): Promise<WatchMark | undefined> {
  const storedState = await ignoreNotFound(
    recordStore.load<{ mark?: StoredMark }>(getSyncedMarkKey(userId, mac)),
  );
  return storedState && { mark: storedState.mark && parseMark(storedState.mark) };
}

export const saveSyncedMark = (userId: number, mac: string, { mark }: WatchMark) =>
  recordStore
    .saveOrKeepInMemory(getSyncedMarkKey(userId, mac), { mark: mark && serializeMark(mark) })
    .catch((error) => console.debug('the last synced mark was not stored', error));
