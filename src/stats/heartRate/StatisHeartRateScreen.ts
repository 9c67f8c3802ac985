import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import type { Clock } from '../../platform/clock';
import { functionStatistics, type PeriodCondition } from '../functionLog';
import type { HeartRateStatisticData } from '../functionStatistics';
import { NewestAnswer } from '../NewestAnswer';
import { openMonitoring } from '../openMonitoring';
import {
  dayToYear,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
  type StatisticsState,
} from '../StatisticsModel';
import { type HeartRateFigures, heartRateFigures } from './heartRateFigures';

declare module '../../app/navigation/types' {
  interface Routes {
    statisHeartRateScreen: StatisticsParams;
  }
}

export interface HeartRateState extends StatisticsState<HeartRateFigures> {
  /** Comes by a question of its own. */
  resting?: { period: StatisticsPeriod; rate?: number };
}

const RESTING_DELAY = 200;

export class StatisHeartRateScreen extends StatisticsModel<
  HeartRateFigures,
  PeriodCondition,
  HeartRateState
> {
  private readonly newestResting = new NewestAnswer(this);

  constructor(navigation: ScreenNavigation<StatisticsParams>, clock?: Clock) {
    super(navigation, dayToYear, {}, clock);
  }

  private get deviceId(): string {
    return this.navigation.getParam('connectedMac');
  }

  _pushToSetScreen = (): Promise<void> => openMonitoring(this.navigation, 'heartRate');

  protected query(period: StatisticsPeriod<PeriodCondition>, tellsFailure: boolean) {
    this.runAfter(RESTING_DELAY, () => this.askForResting(period, tellsFailure));
    return functionStatistics(
      { kind: 'heart_rate', deviceId: this.deviceId },
      period,
      (data?: HeartRateStatisticData) => heartRateFigures(data, period.condition === 'days'),
    );
  }

  private askForResting(period: StatisticsPeriod<PeriodCondition>, tellsFailure: boolean): void {
    const rate = functionStatistics(
      { kind: 'resting_heart_rate', deviceId: this.deviceId },
      period,
      (data?: HeartRateStatisticData) => data?.total?.totalAvg,
    );
    this.newestResting.ask(rate, {
      onAnswer: (answer) => this.setState({ resting: { period, rate: answer } }),
      onFailure: () => {
        this.setState({ resting: { period } });
        if (tellsFailure) toastShort(Strings('network_error'));
      },
    });
  }
}
