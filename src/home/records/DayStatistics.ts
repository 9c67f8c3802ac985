/*
 * Asks the cloud for the day's heart-rate totals of the watch on the cards and passes maximum,
 * minimum and average to the native devices manager. Without a login nothing is requested, and a
 * failure ends in the log instead of reaching the caller.
 */
import { toNumber } from '../../cloud/toNumber';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import { functionStatistics } from '../../stats/functionLog';
import type { HeartRateStatisticData } from '../../stats/functionStatistics';
import type { HomeCore } from '../HomeCore';

/** Tells the watch what the cloud has made of today's records. */
export class DayStatistics {
  constructor(private readonly home: HomeCore) {}

  /** The watch wants today's heart-rate statistics. */
  async _onSyncHeartRate(): Promise<void> {
    const { home } = this;
    if (!home.loginInfo) return;
    try {
      const deviceId = home.getCardDataDeviceId;
      const today = { condition: 'days', date: DateTimeChangeTool.instance._onGetCUrrentDate() } as const;
      const total = await functionStatistics(
        { kind: 'heart_rate', deviceId },
        today,
        (data?: HeartRateStatisticData) => data?.total,
      );
      // The cards may have turned to another watch during the request. `syncHeartRateData` gets no
      // address, so totals of the former watch must be dropped here.
      if (!total || home.isUnmounted || home.getCardDataDeviceId !== deviceId) return;
      const { totalMax, totalMin, totalAvg } = total;
      await Iot.devicesManager.syncHeartRateData(toNumber(totalMax), toNumber(totalMin), toNumber(totalAvg));
    } catch (error) {
      home.log(`the watch has got no heart-rate statistics: ${(error as Error).message}`);
    }
  }
}
