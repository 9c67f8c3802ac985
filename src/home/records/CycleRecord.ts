/*
 * Fetches the cycle record, deciphers its four fields and puts them into `cycleData` in one
 * update. A failed or missing answer leaves the state as it is, while a single field that
 * deciphers to null or undefined takes its value from `noCycle`.
 */
import { ask } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { noCycle } from '../../health/cycle/cycleRecord';
import { decipher } from '../../platform/fieldCipher';
import type { HomeCore } from '../HomeCore';

/** The cycle record belongs to the account, whatever watch the cards show. Its dates never enter the log. */
export class CycleRecord {
  private readonly cloud = new VmWatchFetchAccess();

  constructor(private readonly home: HomeCore) {}

  async _onGetFemaleHealthData(): Promise<void> {
    const record = await ask(this.cloud._onGetWomenHealthData, {}).catch(() => undefined);
    if (!record) return;
    const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = record;
    // `Promise.all` keeps positions, so the names on the left must stay in the order of the array.
    const [startTime, endTime, period, cycle] = await Promise.all(
      [femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle].map(decipher),
    );
    this.home.setState({
      cycleData: {
        startTime: startTime ?? noCycle.startTime,
        endTime: endTime ?? noCycle.endTime,
        femalePeriod: period ?? noCycle.femalePeriod,
        femaleCycle: cycle ?? noCycle.femaleCycle,
      },
    });
  }
}
