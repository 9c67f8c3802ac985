import { ask } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { type HomeCycleData, noCycle } from '../../health/cycle/cycleRecord';
import { decipher } from '../../platform/fieldCipher';

/** The account's cycle record, whatever watch the cards show; nothing where it has none. It never enters the log. */
export async function cycleInCloud(): Promise<HomeCycleData | undefined> {
  const record = await ask(new VmWatchFetchAccess()._onGetWomenHealthData, {});
  if (!record) return undefined;
  const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = record;
  const [startTime, endTime, period, cycle] = await Promise.all(
    [femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle].map(decipher),
  );
  return {
    startTime: startTime ?? noCycle.startTime,
    endTime: endTime ?? noCycle.endTime,
    femalePeriod: period ?? noCycle.femalePeriod,
    femaleCycle: cycle ?? noCycle.femaleCycle,
  };
}
