import { type HomeCycleData, noCycle } from '../../health/cycle/cycleRecord';
import { fetchCycle } from '../../health/cycle/cycleServices';
import { dayToDate } from '../../health/cycle/days';
import { exchangedDay, loadExchangedDays } from '../../health/cycle/exchangedDays';
import { decryptValue } from '../../platform/fieldCipher';

/**
 * The account's cycle record, whatever watch the cards show; nothing where it has none, or has still to hear of a
 * change. It never enters the log.
 */
export async function cycleInCloud(userId: number): Promise<HomeCycleData | undefined> {
  const record = await fetchCycle();
  if (!record) return undefined;
  const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = record;
  const [known, startTime, endTime, period, cycle] = await Promise.all([
    loadExchangedDays(userId),
    ...[femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle].map(decryptValue),
  ]);
  /** By the clock of the time zone in which the phone is now. */
  const here = (time: string | undefined) =>
    Number(time) ? String(dayToDate(exchangedDay(Number(time), known)).getTime()) : undefined;
  return {
    startTime: here(startTime) ?? noCycle.startTime,
    endTime: here(endTime) ?? noCycle.endTime,
    femalePeriod: period ?? noCycle.femalePeriod,
    femaleCycle: cycle ?? noCycle.femaleCycle,
  };
}
