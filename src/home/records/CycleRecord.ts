import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { type HomeCycleData, noCycle } from '../../health/cycleRecord';
import { DataCache } from '../../platform/DataCache';
import { decipher } from '../../platform/fieldCipher';
import type { HomeCore } from '../HomeCore';

/** The cycle record belongs to the account, whatever watch the cards show. Its dates never enter the log. */
export class CycleRecord {
  private readonly cloud = new VmWatchFetchAccess();

  constructor(private readonly home: HomeCore) {}

  _onGetFemaleHealthData(): void {
    this.cloud._onGetWomenHealthData(this.session, async ({ data }) => {
      if (!data) return;
      const { femaleRecentTime, femaleEndTime, femalePeriod, femaleCycle } = data;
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
    });
  }

  _uploadNewConfigToServer({ startTime, endTime, femalePeriod, femaleCycle }: HomeCycleData): void {
    this.home.log('Upload New Config To Server');
    this.cloud._onUpdateWomenHealthData(
      {
        ...this.session,
        femaleRecentTime: startTime,
        femaleEndTime: endTime,
        femalePeriod: String(femalePeriod),
        femaleCycle: String(femaleCycle),
      },
      () => this.home.log('update success'),
    );
  }

  private get session() {
    const { jwtToken, clientId } = DataCache.getInstance().autoLoginCache;
    return { jwtToken, clientId };
  }
}
