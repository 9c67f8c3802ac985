import { DataCache } from '../../platform/DataCache';
import { formatDate, startOfDay } from '../../platform/dates/calendar';
import { NotFoundError, recordStore } from '../../platform/storage/RecordStore';
import { inOrder, type MarkDuration, type Marks, type WatchMark } from './marks';

/** Days as texts: they stay the same days when the phone travels to another time zone. */
interface StoredMark {
  startDate: string;
  endDate: string;
}

const written = ({ startDate, endDate }: MarkDuration): StoredMark => ({
  startDate: formatDate(startDate, 'YYYY-MM-DD'),
  endDate: formatDate(endDate, 'YYYY-MM-DD'),
});

const read = ({
  startDate,
  endDate,
}: {
  startDate: Date | string;
  endDate: Date | string;
}): MarkDuration => ({
  startDate: startOfDay(startDate),
  endDate: startOfDay(endDate),
});

/** Only a store that answers has none. Taken for empty, a list that can't be read would be written over. */
function ifStored<Data>(record: Promise<Data>): Promise<Data | undefined> {
  return record.catch((error) => {
    if (error instanceof NotFoundError) return undefined;
    throw error;
  });
}

/** The phone is the only place that keeps all marks. */
export async function loadMarks(userId: number): Promise<Marks> {
  const stored = await ifStored(DataCache.getInstance().getUserMarkCycleRecords(userId));
  return inOrder((stored ?? []).map(read));
}

export const saveMarks = (userId: number, marks: Marks) =>
  DataCache.getInstance().saveUserMarkCycleRecords(userId, marks.map(written));

const exchangedKey = (userId: number, mac: string) => `${userId} ${mac.toLowerCase()} exchangedCycleMark`;

/** The mark that the phone and the watch last agreed on; undefined for a watch that is new to the user's marks. */
export async function loadExchanged(userId: number, mac: string): Promise<WatchMark | undefined> {
  const stored = await ifStored(recordStore.load<{ mark?: StoredMark }>(exchangedKey(userId, mac)));
  return stored && { mark: stored.mark && read(stored.mark) };
}

export const saveExchanged = (userId: number, mac: string, { mark }: WatchMark) =>
  recordStore
    .saveOrHold(exchangedKey(userId, mac), { mark: mark && written(mark) })
    .catch((error) => console.debug('the exchanged mark was not stored', error));
