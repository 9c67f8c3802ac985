import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import {
  type DayItem,
  getCurrentMonth,
  getMonthKey,
  getPreviousMonth,
  type Month,
} from '../calendar/monthGrid';
import { type DaySelectionParams, returnSelectedDay } from '../calendar/returnSelectedDay';
import { getDailyActivities, getGoalProgress, RequestRangeType, requestActivity } from './activity';
import type { GoalProgress, TodayTargetData } from './goals';

export interface TodayTargetDateParams extends DaySelectionParams {
  /** MAC address of the watch whose records are shown. */
  mac: string;
  targetData: TodayTargetData;
}

declare module '../../app/navigation/types' {
  interface Routes {
    todayTargetSelectDateScreen: TodayTargetDateParams;
  }
}

interface TodayTargetDateState {
  /** The shown months, from the earliest to the current one. */
  datas: readonly [Month, ...Month[]];
  /**
   * The progress towards the goals on each day of a month. The keys are made by `getMonthKey`. A month is missing until
   * it has loaded.
   */
  progressByMonth: Readonly<Record<string, readonly GoalProgress[]>>;
}

/** A calendar that shows the progress towards the goals for each day. */
export class TodayTargetSelectDateScreen extends ScreenModel<TodayTargetDateState> {
  constructor(private readonly navigation: ScreenNavigation<TodayTargetDateParams>) {
    super({ datas: [getCurrentMonth()], progressByMonth: {} });
  }

  override onMount(): void {
    void this.loadGoalProgress(this.state.datas[0]);
  }

  /** Adds an earlier month at the top of the list and loads its progress. */
  _onLoadMoreBleData = (): void => {
    const { datas } = this.state;
    const earlierMonth = getPreviousMonth(datas[0]);
    if (!earlierMonth) return;
    this.setState({ datas: [earlierMonth, ...datas] });
    void this.loadGoalProgress(earlierMonth);
  };

  selectDay = (day: DayItem): void => returnSelectedDay(this.navigation, day);

  private async loadGoalProgress(month: Month): Promise<void> {
    const goals = this.navigation.getParam('targetData');
    const range = {
      from: new Date(month.year, month.month, 1),
      to: new Date(month.year, month.month + 1, 0),
      type: RequestRangeType.longTime,
    };
    try {
      const dailyProgress = await requestActivity(this.navigation.getParam('mac'), range, (data) =>
        getDailyActivities(data)?.map((day) => getGoalProgress(day, goals)),
      );
      if (dailyProgress)
        this.setState({
          progressByMonth: { ...this.state.progressByMonth, [getMonthKey(month)]: dailyProgress },
        });
      else this.showMessage('no_data_available');
    } catch {
      this.showMessage('network_error');
    }
  }

  private showMessage(messageKey: 'no_data_available' | 'network_error'): void {
    if (!this.isUnmounted) toastShort(Strings(messageKey));
  }
}
