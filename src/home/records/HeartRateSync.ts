/*
 * Serves a watch's request for heart rate totals: it queries the statistics of the current day for
 * the selected watch, and sends three numbers on if that watch is still selected when they arrive.
 * Errors of the query and of the sending share one catch, so the caller sees no rejection from
 * either.
 */
import { toNumber } from '../../cloud/toNumber';
import { DateTimeChangeTool } from '../../platform/DateTimeChangeTool';
import { Iot } from '../../platform/native/Iot';
import type { HeartRateStatisticData } from '../../stats/healthStatisticsTypes';
import { requestHealthStatistics } from '../../stats/requestHealthStatistics';
import type { HomeScreenBase } from '../HomeScreenBase';

/** Sends today's heart rate statistics from the cloud to the watch. */
export class HeartRateSync {
  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** Call when the watch requests the statistics. */
  async _onSyncHeartRate(): Promise<void> {
    const { homeScreen } = this;
    if (!homeScreen.loginInfo) return;
    try {
      // Read before the await, to be compared with the selected watch afterwards.
      const deviceId = homeScreen.getCardDataDeviceId;
      const todayPeriod = {
        condition: 'days',
        date: DateTimeChangeTool.instance._onGetCUrrentDate(),
      } as const;
      const heartRateSummary = await requestHealthStatistics(
        { recordType: 'heart_rate', deviceId },
        todayPeriod,
        (data?: HeartRateStatisticData) => data?.total,
      );
      if (!heartRateSummary || homeScreen.isUnmounted || homeScreen.getCardDataDeviceId !== deviceId) return;
      const { totalMax, totalMin, totalAvg } = heartRateSummary;
      // The arguments go by position: maximum, minimum, average. Swapping them would still
      // compile, as all are results of `toNumber`.
      await Iot.devicesManager.syncHeartRateData(toNumber(totalMax), toNumber(totalMin), toNumber(totalAvg));
    } catch (error) {
      homeScreen.log(`the heart rate statistics were not sent to the watch: ${(error as Error).message}`);
    }
  }
}
