import type { ScreenNavigation } from '../../app/navigation/types';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { functionStatistics, type PeriodCondition } from '../functionLog';
import { dayToYear, StatisticsModel, type StatisticsParams, type StatisticsPeriod } from '../StatisticsModel';
import { type SleepFigures, sleepFigures } from './sleepFigures';

export interface SleepParams extends StatisticsParams {
  /** The model of the watch. */
  pid: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    statisticsSleepScreen: SleepParams;
  }
}

export class StatisticsSleepScreen extends StatisticsModel<SleepFigures, PeriodCondition> {
  protected override readonly noDataText = 'no_sleep_data';

  constructor(protected override readonly navigation: ScreenNavigation<SleepParams>) {
    super(navigation, dayToYear, {});
  }

  /** The goal lives on the watch. */
  _onSleepSettingClick = async (): Promise<void> => {
    const mac = this.navigation.getParam('connectedMac');
    if (await checkWatchConnection(mac)) this.navigation.navigate('sleepSetting', { mac });
  };

  protected query(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    return functionStatistics(
      { kind: 'sleep_data', deviceId },
      period,
      (data?: Parameters<typeof sleepFigures>[0]) => sleepFigures(data, period.condition === 'days'),
    );
  }
}
