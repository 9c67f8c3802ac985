import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ScreenModel } from '../../platform/ScreenModel';
import type { DateType } from '../period/DateType';
import { type DayItem, getCurrentMonth, getPreviousMonth, type Month } from './monthGrid';
import { type DaySelectionParams, returnSelectedDay } from './returnSelectedDay';

export interface DateSelectParams extends DaySelectionParams {
  /** The type of period on the screen that opened the calendar. */
  type: DateType;
  /** Called when the calendar closes, whether or not the user has selected a day. */
  quitCallback?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    dateSelect: DateSelectParams;
  }
}

interface DateSelectState {
  /** The shown months, from the earliest to the current one. */
  datas: readonly [Month, ...Month[]];
}

/** Shows calendars in which the user selects a day. */
export class DateSelectScreen extends ScreenModel<DateSelectState> {
  constructor(private readonly navigation: ScreenNavigation<DateSelectParams>) {
    super({ datas: [getCurrentMonth()] });
  }

  override onUnmount(): void {
    super.onUnmount();
    this.navigation.getParam('quitCallback')?.();
  }

  /** Adds an earlier month at the top of the list. */
  _onLoadMoreMonthData = (): void => {
    const { datas } = this.state;
    const earlierMonth = getPreviousMonth(datas[0]);
    if (earlierMonth) this.setState({ datas: [earlierMonth, ...datas] });
    else toastShort(Strings('no_more_data'));
  };

  selectDay = (day: DayItem): void => returnSelectedDay(this.navigation, day);
}
