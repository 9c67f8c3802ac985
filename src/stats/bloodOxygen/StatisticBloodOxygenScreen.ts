import type { ScreenNavigation } from '../../app/navigation/types';
import { functionStatistics, type PeriodCondition } from '../functionLog';
import type { BloodOxygenStatisticData } from '../functionStatistics';
import { openMonitoring } from '../openMonitoring';
import { dayToYear, StatisticsModel, type StatisticsParams, type StatisticsPeriod } from '../StatisticsModel';
import { type SampledFigures, sampledFigures } from '../sampledFigures';

declare module '../../app/navigation/types' {
  interface Routes {
    statisticBloodOxygen: StatisticsParams;
  }
}

export class StatisticBloodOxygenScreen extends StatisticsModel<SampledFigures, PeriodCondition> {
  constructor(navigation: ScreenNavigation<StatisticsParams>) {
    super(navigation, dayToYear, {});
  }

  _pushToSetScreen = (): Promise<void> => openMonitoring(this.navigation, 'bloodOxygen');

  protected query(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    return functionStatistics({ kind: 'blood_oxygen', deviceId }, period, (data?: BloodOxygenStatisticData) =>
      sampledFigures(data?.total, data?.blood_oxygen, period.condition === 'days'),
    );
  }
}
