import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DateType } from '../period/DateType';
import { type DayItem, getCurrentMonth, getPreviousMonth, type Month } from './monthGrid';
import { type DaySelectionParams, returnSelectedDay } from './returnSelectedDay';

export interface DateSelectParams extends DaySelectionParams {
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
    super({ datas: [getCurrentMonth()] });
  }

  override onUnmount(): void {
    super.onUnmount();
    this.navigation.getParam('quitCallback')?.();
  }

  _onLoadMoreMonthData = (): void => {
    const { datas } = this.state;
    const earlierMonth = getPreviousMonth(datas[0]);
    if (earlierMonth) this.setState({ datas: [earlierMonth, ...datas] });
    else toastShort(Strings('no_more_data'));
  };

  selectDay = (day: DayItem): void => returnSelectedDay(this.navigation, day);
}
