/*
 * Connects the stress statistics of one watch to the shared statistics model. The base class gets
 * the navigation and the tabs, and requestSummary turns the response for a period into a summary.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import type { StressStatisticData } from '../healthStatisticsTypes';
import { openMonitoringScreen } from '../openMonitoringScreen';
import { type PeriodCondition, requestHealthStatistics } from '../requestHealthStatistics';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
} from '../StatisticsModel';
import { type SampleSummary, summarizeSamples } from '../summarizeSamples';

/**
 * Adds the route to the shared interface, so its parameters are known to the type checker.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    statisticsStressScreen: StatisticsParams;
  }
}

export class StatisticsStressScreen extends StatisticsModel<SampleSummary, PeriodCondition> {
  constructor(navigation: ScreenNavigation<StatisticsParams>) {
    super(navigation, dayToYearTabs, {});
  }

  /** Opens the setting for continuous monitoring. */
  _pushToSetScreen = (): Promise<void> => openMonitoringScreen(this.navigation, 'stress');

  protected requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    // Data can be undefined. Missing totals then lead to no summary, which the view shows as an
    // empty chart.
    return requestHealthStatistics(
      { recordType: 'watch_stress', deviceId },
      period,
      (data?: StressStatisticData) =>
        summarizeSamples(data?.total, data?.watch_stress, period.condition === 'days'),
    );
  }
}
