import type { ScreenNavigation } from '../../app/navigation/types';
import { functionStatistics, type PeriodCondition } from '../functionLog';
import type { StressStatisticData } from '../functionStatistics';
import { openMonitoring } from '../openMonitoring';
import { dayToYear, StatisticsModel, type StatisticsParams, type StatisticsPeriod } from '../StatisticsModel';
import { type SampledFigures, sampledFigures } from '../sampledFigures';

declare module '../../app/navigation/types' {
  interface Routes {
    statisticsStressScreen: StatisticsParams;
  }
}

export class StatisticsStressScreen extends StatisticsModel<SampledFigures, PeriodCondition> {
  constructor(navigation: ScreenNavigation<StatisticsParams>) {
    super(navigation, dayToYear, {});
  }

  _pushToSetScreen = (): Promise<void> => openMonitoring(this.navigation, 'stress');

  protected query(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    return functionStatistics({ kind: 'watch_stress', deviceId }, period, (data?: StressStatisticData) =>
      sampledFigures(data?.total, data?.watch_stress, period.condition === 'days'),
    );
  }
}
