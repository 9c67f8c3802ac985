import { requestCycle } from '../../health/cycle/cycleServices';
import { epochDayToDate, timestampToEpochDay } from '../../health/cycle/epochDays';
import { emptyCycleData, type HomeCycleData } from '../../health/cycle/homeCycleData';
import { decryptValue } from '../../platform/fieldCipher';

/**
 * Requests the cycle from the user's account. It doesn't depend on the selected watch. Resolves to undefined if there
 * is none, or if a change hasn't been uploaded yet. Never write the cycle to the log.
 */
export async function requestCycleData(): Promise<HomeCycleData | undefined> {
  const encryptedCycle = await requestCycle();
  if (!encryptedCycle) return undefined;
  const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = encryptedCycle;
  const [startTime, endTime, period, cycle] = await Promise.all(
    [femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle].map(decryptValue),
  );
  /** Returns the start of the timestamp's calendar day in the phone's current time zone. */
  const toLocalMidnight = (timestamp: string | undefined) =>
    Number(timestamp) ? String(epochDayToDate(timestampToEpochDay(Number(timestamp))).getTime()) : undefined;
  return {
    startTime: toLocalMidnight(startTime) ?? emptyCycleData.startTime,
    endTime: toLocalMidnight(endTime) ?? emptyCycleData.endTime,
    femalePeriod: period ?? emptyCycleData.femalePeriod,
    femaleCycle: cycle ?? emptyCycleData.femaleCycle,
  };
}
