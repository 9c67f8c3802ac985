import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DateType } from '../period/DateType';
import { currentMonth, type DayItem, type Month, monthBefore } from './monthGrid';
import { type DayReceiver, pickDay } from './pickDay';

export interface DateSelectParams extends DayReceiver {
  /** The period on show where the day is asked for. */
  type: DateType;
  /** Called when the calendar closes, with or without a day. */
  quitCallback?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    dateSelect: DateSelectParams;
  }
}

interface DateSelectState {
  /** The earliest first. */
  datas: readonly [Month, ...Month[]];
}

export class DateSelectScreen extends ScreenModel<DateSelectState> {
  constructor(private readonly navigation: ScreenNavigation<DateSelectParams>) {
    super({ datas: [currentMonth()] });
  }

  override onUnmount(): void {
    super.onUnmount();
    this.navigation.getParam('quitCallback')?.();
  }

  _onLoadMoreMonthData = (): void => {
    const { datas } = this.state;
    const earlier = monthBefore(datas[0]);
    if (earlier) this.setState({ datas: [earlier, ...datas] });
    else toastShort(Strings('no_more_data'));
  };

  pick = (day: DayItem): void => pickDay(this.navigation, day);
}
