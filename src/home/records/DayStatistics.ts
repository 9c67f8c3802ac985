import { ask } from '../../cloud/ask';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import type { HeartRateStatisticData, SleepStatisticData } from '../../stats/functionStatistics';
import type { HomeCore } from '../HomeCore';
import { cardDate } from './cardDate';
import { CardFunction } from './cardFunctions';
import { sleepCard } from './sleepCard';

/** What the cloud has made of a day's records, for the sleep card and for the watch. */
export class DayStatistics {
  private readonly cloud = new VmWatchFetchAccess();

  constructor(private readonly home: HomeCore) {}

  _getSleepStatisticData(date: string): void {
    this.queryDay<SleepStatisticData>(CardFunction.sleep, date, (statistics) => {
      const changes = sleepCard(statistics, date, (milliseconds) =>
        cardDate(milliseconds, this.home.languageId),
      );
      if (changes) this.home.setState(changes);
    });
  }

  /** The watch wants today's heart-rate statistics. */
  _onSyncHeartRate(): void {
    this.queryDay<HeartRateStatisticData>(
      CardFunction.heartRate,
      DateTimeChangeTool.instance._onGetCUrrentDate(),
      ({ total }) => {
        if (!total) return;
        const { totalMax = 0, totalMin = 0, totalAvg } = total;
        Iot.devicesManager
          .syncHeartRateData(totalMax, totalMin, totalAvg)
          .catch(() => this.home.log('the watch did not take the heart-rate statistics'));
      },
    );
  }

  private queryDay<Statistics>(functionId: number, date: string, onData: (data: Statistics) => void): void {
    if (!this.home.loginInfo) return;
    const deviceId = this.home.getCardDataDeviceId;
    void ask(this.cloud._onQueryUserHeartRateStaticDatas<Statistics | undefined>, {
      functionId,
      condition: 'days',
      date,
      deviceId,
    }).then(
      (data) => {
        const isStillShown = !this.home.isClosed && this.home.getCardDataDeviceId === deviceId;
        if (data && isStillShown) onData(data);
      },
      ({ message }) => this.home.log(`no statistics of function ${functionId}: ${message}`),
    );
  }
}
