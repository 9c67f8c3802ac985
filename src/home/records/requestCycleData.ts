import { requestCycle } from '../../health/cycle/cycleServices';
import { dayToDate } from '../../health/cycle/days';
import { loadDaysByTimestamp, resolveDay } from '../../health/cycle/daysByTimestamp';
import { emptyCycleData, type HomeCycleData } from '../../health/cycle/homeCycleData';
import { decryptValue } from '../../platform/fieldCipher';

/**
 * The account's cycle record, whatever watch the cards show; nothing where it has none, or has still to hear of a
 * change. It never enters the log.
 */
export async function requestCycleData(userId: number): Promise<HomeCycleData | undefined> {
  const record = await requestCycle();
  if (!record) return undefined;
  const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = record;
  const [daysByTimestamp, startTime, endTime, period, cycle] = await Promise.all([
    loadDaysByTimestamp(userId),
    ...[femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle].map(decryptValue),
  ]);
  /** By the clock of the time zone in which the phone is now. */
  const toLocalMidnight = (timestamp: string | undefined) =>
    Number(timestamp)
      ? String(dayToDate(resolveDay(Number(timestamp), daysByTimestamp)).getTime())
      : undefined;
  return {
    startTime: toLocalMidnight(startTime) ?? emptyCycleData.startTime,
    endTime: toLocalMidnight(endTime) ?? emptyCycleData.endTime,
    femalePeriod: period ?? emptyCycleData.femalePeriod,
    femaleCycle: cycle ?? emptyCycleData.femaleCycle,
  };
}
