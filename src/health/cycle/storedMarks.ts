import { DataCache } from '../../platform/DataCache';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { dateToDay, dayToDate } from './days';
import { ifStored } from './ifStored';
import { type MarkDuration, type Marks, sortMarks, type WatchMark } from './marks';

/** Days as "YYYY-MM-DD". */
interface StoredMark {
  startDate: string;
  endDate: string;
}

const written = ({ startDate, endDate }: MarkDuration): StoredMark => ({
  startDate: formatDate(dayToDate(startDate), 'YYYY-MM-DD'),
  endDate: formatDate(dayToDate(endDate), 'YYYY-MM-DD'),
});

const read = (mark: { startDate: Date | string; endDate: Date | string }): MarkDuration => ({
  startDate: dateToDay(toDate(mark.startDate)),
  endDate: dateToDay(toDate(mark.endDate)),
});

/** Several watches can have something to say at the same time. */
const turns = new TaskQueue();

async function load(userId: number): Promise<Marks> {
  const stored = await ifStored(DataCache.getInstance().getUserMarkCycleRecords(userId));
  return sortMarks((stored ?? []).map(read));
}

/** The phone is the only place that keeps all marks. */
export const loadMarks = (userId: number): Promise<Marks> => turns.run(String(userId), () => load(userId));

export function changeMarks(userId: number, change: (marks: Marks) => Marks): Promise<void> {
  return turns.run(String(userId), async () => {
    const marks = change(await load(userId));
    await DataCache.getInstance().saveUserMarkCycleRecords(userId, marks.map(written));
  });
}

const exchangedKey = (userId: number, mac: string) => `${userId} ${mac.toLowerCase()} exchangedCycleMark`;

/** The mark that the phone and the watch last agreed on; undefined for a watch that is new to the user's marks. */
export async function loadExchanged(userId: number, mac: string): Promise<WatchMark | undefined> {
  const stored = await ifStored(recordStore.load<{ mark?: StoredMark }>(exchangedKey(userId, mac)));
  return stored && { mark: stored.mark && read(stored.mark) };
}

export const saveExchanged = (userId: number, mac: string, { mark }: WatchMark) =>
  recordStore
    .saveOrKeepInMemory(exchangedKey(userId, mac), { mark: mark && written(mark) })
    .catch((error) => console.debug('the exchanged mark was not stored', error));
