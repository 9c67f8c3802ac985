import type { ScreenNavigation } from '../../app/navigation/types';
import type { Clock } from '../../platform/clock';
import type { HeartRateStatisticData } from '../healthStatisticsTypes';
import { openMonitoringScreen } from '../openMonitoringScreen';
import { type PeriodCondition, requestHealthStatistics } from '../requestHealthStatistics';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
} from '../StatisticsModel';
import { type HeartRateSummary, summarizeHeartRates } from './summarizeHeartRates';

declare module '../../app/navigation/types' {
  interface Routes {
    statisHeartRateScreen: StatisticsParams;
  }
}

export class StatisHeartRateScreen extends StatisticsModel<HeartRateSummary, PeriodCondition> {
  constructor(navigation: ScreenNavigation<StatisticsParams>, clock?: Clock) {
    super(navigation, dayToYearTabs, {}, clock);
  }

  /** Opens the setting for continuous monitoring. */
  _pushToSetScreen = (): Promise<void> => openMonitoringScreen(this.navigation, 'heartRate');

  protected async requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    const [summary, restingRate] = await Promise.all([
      requestHealthStatistics(
        { recordType: 'heart_rate', deviceId },
        period,
        (data?: HeartRateStatisticData) => summarizeHeartRates(data, period.condition === 'days'),
      ),
      requestHealthStatistics(
        { recordType: 'resting_heart_rate', deviceId },
        period,
        (data?: HeartRateStatisticData) => data?.total?.totalAvg,
      ).catch(() => undefined),
    ]);
    return summary && { ...summary, restingRate };
  }
}
