/*
 * Supplies the shared statistics model with what is specific to blood oxygen. The model is set up
 * with the day-to-year tabs, and its request for a period's summary asks for the samples of one
 * device and reduces them to a `SampleSummary`. The module declaration makes the route and its
 * parameters known to the typed navigation.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { BloodOxygenStatisticData } from '../healthStatisticsTypes';
import { openMonitoringScreen } from '../openMonitoringScreen';
import { type PeriodCondition, requestHealthStatistics } from '../requestHealthStatistics';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
} from '../StatisticsModel';
import { type SampleSummary, summarizeSamples } from '../summarizeSamples';

declare module '../../app/navigation/types' {
  interface Routes {
    statisticBloodOxygen: StatisticsParams;
  }
}

export class StatisticBloodOxygenScreen extends StatisticsModel<SampleSummary, PeriodCondition> {
  constructor(navigation: ScreenNavigation<StatisticsParams>) {
    super(navigation, dayToYearTabs, {});
  }

  /** Opens the setting for continuous monitoring. */
  _pushToSetScreen = (): Promise<void> => openMonitoringScreen(this.navigation, 'bloodOxygen');

  /**
   * Both arguments from `data` are undefined if the request gives no data, so `summarizeSamples`
   * has to cope with that.
   */
  protected requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    return requestHealthStatistics(
      { recordType: 'blood_oxygen', deviceId },
      period,
      (data?: BloodOxygenStatisticData) =>
        summarizeSamples(data?.total, data?.blood_oxygen, period.condition === 'days'),
    );
  }
}
