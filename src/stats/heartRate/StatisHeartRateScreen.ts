import type { ScreenNavigation } from '../../app/navigation/types';
import type { HeartRateStatisticData } from '../healthStatisticsTypes';
import { LatestRequest } from '../LatestRequest';
import { openMonitoringScreen } from '../openMonitoringScreen';
import { type PeriodCondition, requestHealthStatistics } from '../requestHealthStatistics';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
  type StatisticsState,
} from '../StatisticsModel';
import { type HeartRateSummary, summarizeHeartRates } from './summarizeHeartRates';

declare module '../../app/navigation/types' {
  interface Routes {
    statisHeartRateScreen: StatisticsParams;
  }
}

interface HeartRateState extends StatisticsState<HeartRateSummary> {
  /** The resting heart rate of each period, because it may arrive before or after the other values of the period. */
  restingRates: ReadonlyMap<StatisticsPeriod, number | undefined>;
}

export class StatisHeartRateScreen extends StatisticsModel<
  HeartRateSummary,
  PeriodCondition,
  HeartRateState
> {
  private readonly latestRestingRateRequest = new LatestRequest(this);

  constructor(navigation: ScreenNavigation<StatisticsParams>) {
    super(navigation, dayToYearTabs, { restingRates: new Map() });
  }

  /** Opens the setting for continuous monitoring. */
  _pushToSetScreen = (): Promise<void> => openMonitoringScreen(this.navigation, 'heartRate');

  protected override requestPeriod(period: StatisticsPeriod<PeriodCondition>): void {
    const requestRestingRate = () =>
      requestHealthStatistics(
        { recordType: 'resting_heart_rate', deviceId: this.navigation.getParam('connectedMac') },
        period,
        (data?: HeartRateStatisticData) => data?.total?.totalAvg,
      );
    this.latestRestingRateRequest.send(requestRestingRate, {
      onSuccess: (restingRate) =>
        this.setState({ restingRates: new Map(this.state.restingRates).set(period, restingRate) }),
    });
    // Request these last. So the resting heart rate usually arrives first, and the page shows all values at once.
    super.requestPeriod(period);
  }

  protected requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    return requestHealthStatistics(
      { recordType: 'heart_rate', deviceId: this.navigation.getParam('connectedMac') },
      period,
      (data?: HeartRateStatisticData) => summarizeHeartRates(data, period.condition === 'days'),
    );
  }
}
