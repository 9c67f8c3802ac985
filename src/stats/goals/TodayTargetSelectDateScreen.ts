import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import { currentMonth, type DayItem, type Month, monthBefore, monthKey } from '../calendar/monthGrid';
import { type DayReceiver, pickDay } from '../calendar/pickDay';
import { activityByDay, activityStatistics, goalShares, RequestRangeType } from './activity';
import type { GoalShares, TodayTargetData } from './goals';

export interface TodayTargetDateParams extends DayReceiver {
  /** The watch whose records are shown. */
  mac: string;
  targetData: TodayTargetData;
}

declare module '../../app/navigation/types' {
  interface Routes {
    todayTargetSelectDateScreen: TodayTargetDateParams;
  }
}

interface TodayTargetDateState {
  /** The earliest first. */
  datas: readonly [Month, ...Month[]];
  /** The shares of each day, by `monthKey`, as soon as they are known. */
  shares: Readonly<Record<string, readonly GoalShares[]>>;
}

/** Calendars that show for each day how far it came towards its goals. */
export class TodayTargetSelectDateScreen extends ScreenModel<TodayTargetDateState> {
  constructor(private readonly navigation: ScreenNavigation<TodayTargetDateParams>) {
    super({ datas: [currentMonth()], shares: {} });
  }

  override onMount(): void {
    void this.loadShares(this.state.datas[0]);
  }

  _onLoadMoreBleData = (): void => {
    const { datas } = this.state;
    const earlier = monthBefore(datas[0]);
    if (!earlier) return;
    this.setState({ datas: [earlier, ...datas] });
    void this.loadShares(earlier);
  };

  pick = (day: DayItem): void => pickDay(this.navigation, day);

  private async loadShares(month: Month): Promise<void> {
    const targets = this.navigation.getParam('targetData');
    const range = {
      from: new Date(month.year, month.month, 1),
      to: new Date(month.year, month.month + 1, 0),
      type: RequestRangeType.longTime,
    };
    try {
      const days = await activityStatistics(this.navigation.getParam('mac'), range, (data) =>
        activityByDay(data)?.map((day) => goalShares(day, targets)),
      );
      if (days) this.setState({ shares: { ...this.state.shares, [monthKey(month)]: days } });
      else this.tell('no_data_available');
    } catch {
      this.tell('network_error');
    }
  }

  private tell(message: 'no_data_available' | 'network_error'): void {
    if (!this.isUnmounted) toastShort(Strings(message));
  }
}
