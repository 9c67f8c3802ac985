import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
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

export interface HeartRateState extends StatisticsState<HeartRateSummary> {
  /** The resting heart rate and the period that it belongs to. It's loaded by a separate request. */
  restingRate?: { period: StatisticsPeriod; value?: number };
}

const RESTING_RATE_DELAY_MS = 200;

export class StatisHeartRateScreen extends StatisticsModel<
  HeartRateSummary,
  PeriodCondition,
  HeartRateState
> {
  private readonly latestRestingRateRequest = new LatestRequest(this);
  /** The period of the latest request for the resting heart rate. */
  private restingRatePeriod: StatisticsPeriod | undefined;

  constructor(navigation: ScreenNavigation<StatisticsParams>, clock?: Clock) {
    super(navigation, dayToYearTabs, {}, clock);
  }

  private get deviceId(): string {
    return this.navigation.getParam('connectedMac');
  }

  /** Opens the setting for continuous monitoring. */
  _pushToSetScreen = (): Promise<void> => openMonitoringScreen(this.navigation, 'heartRate');

  protected requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    this.runAfter(RESTING_RATE_DELAY_MS, () => this.requestRestingRate(period));
    return requestHealthStatistics(
      { recordType: 'heart_rate', deviceId: this.deviceId },
      period,
      (data?: HeartRateStatisticData) => summarizeHeartRates(data, period.condition === 'days'),
    );
  }

  private requestRestingRate(period: StatisticsPeriod<PeriodCondition>): void {
    if (period === this.restingRatePeriod) {
      this.latestRestingRateRequest.repeat();
      return;
    }
    this.restingRatePeriod = period;
    const sendRequest = () =>
      requestHealthStatistics(
        { recordType: 'resting_heart_rate', deviceId: this.deviceId },
        period,
        (data?: HeartRateStatisticData) => data?.total?.totalAvg,
      );
    this.latestRestingRateRequest.handle(sendRequest, {
      onSuccess: (value) => this.setState({ restingRate: { period, value } }),
      onFailure: () => {
        this.setState({ restingRate: { period } });
        toastShort(Strings('network_error'));
      },
    });
  }
}
