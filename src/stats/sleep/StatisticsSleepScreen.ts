/*
 * Connects the sleep statistics screen to its data and to the setting of the sleep goal. For a
 * chosen period, requestSummary asks for the sleep records of the connected watch and hands the
 * answer to summarizeSleep, so the view works with a SleepSummary instead of raw records. The
 * route declared here ties the screen's name to the parameters it has to be opened with.
 */
import type { ScreenNavigation } from '../../app/navigation/types';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { type PeriodCondition, requestHealthStatistics } from '../requestHealthStatistics';
import {
  dayToYearTabs,
  StatisticsModel,
  type StatisticsParams,
  type StatisticsPeriod,
} from '../StatisticsModel';
import { type SleepSummary, summarizeSleep } from './summarizeSleep';

export interface SleepParams extends StatisticsParams {
  /** Model of the watch. */
  pid: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    statisticsSleepScreen: SleepParams;
  }
}

export class StatisticsSleepScreen extends StatisticsModel<SleepSummary, PeriodCondition> {
  protected override readonly noDataKey = 'no_sleep_data';

  constructor(protected override readonly navigation: ScreenNavigation<SleepParams>) {
    super(navigation, dayToYearTabs, {});
  }

  /** Opens the setting of the sleep goal. The watch has to be connected, because it stores the goal. */
  _onSleepSettingClick = async (): Promise<void> => {
    const mac = this.navigation.getParam('connectedMac');
    if (await checkWatchConnection(mac)) this.navigation.navigate('sleepSetting', { mac });
  };

  protected requestSummary(period: StatisticsPeriod<PeriodCondition>) {
    const deviceId = this.navigation.getParam('connectedMac');
    // The condition 'days' selects the single-day summary with blocks and naps. Other conditions
    // give one bar per entry.
    return requestHealthStatistics(
      { recordType: 'sleep_data', deviceId },
      period,
      (data?: Parameters<typeof summarizeSleep>[0]) => summarizeSleep(data, period.condition === 'days'),
    );
  }
}
