import { DataCache } from '../../platform/DataCache';
import { formatDate, toDate } from '../../platform/dates/calendar';
import type { FemaleCycleConfig } from '../../platform/native/watchLists';
import { ignoreNotFound } from '../../platform/storage/ignoreNotFound';
import { recordStore } from '../../platform/storage/RecordStore';
import { parseWatchDays } from './cycleConfig';
import { type CycleMarks, type MarkDuration, sortMarks } from './cycleMarks';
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

/** Loads all marks. Only the phone stores all of them. */
export async function loadMarks(userId: number): Promise<CycleMarks> {
  const storedMarks = await ignoreNotFound(DataCache.getInstance().getUserMarkCycleRecords(userId));
  return sortMarks((storedMarks ?? []).map(parseMark));
}

export const saveMarks = (userId: number, marks: CycleMarks): Promise<void> =>
  DataCache.getInstance().saveUserMarkCycleRecords(userId, marks.map(serializeMark));

const getSyncedMarkKey = (userId: number, mac: string) => `${userId} ${mac.toLowerCase()} exchangedCycleMark`;

/** Returns the latest mark in the watch's format. Unlike its days, this stays the same in another time zone. */
export const getMarkDates = ({ cycleMarkStartDate, cycleMarkEndDate }: FemaleCycleConfig) =>
  `${cycleMarkStartDate} ${cycleMarkEndDate}`;

/**
 * Returns the mark that the phone and the watch had in common after the last sync. Returns undefined if the watch has
 * never been synced for this user.
 */
export async function loadSyncedMark(userId: number, mac: string) {
  const syncedMark = await ignoreNotFound(
    recordStore.load<{ mark?: StoredMark; watchDates: string }>(getSyncedMarkKey(userId, mac)),
  );
  return syncedMark && { ...syncedMark, mark: syncedMark.mark && parseMark(syncedMark.mark) };
}

export function saveSyncedMark(userId: number, mac: string, config: FemaleCycleConfig): Promise<void> {
  const { mark } = parseWatchDays(config);
  const syncedMark = { mark: mark && serializeMark(mark), watchDates: getMarkDates(config) };
  return recordStore
    .saveOrKeepInMemory(getSyncedMarkKey(userId, mac), syncedMark)
    .catch((error) => console.debug('the last synced mark was not stored', error));
}
