import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { type DateInput, formatDate, toDate } from '../../platform/dates/calendar';
import { getWeekOf } from '../../platform/dates/periods';
import { ScreenModel } from '../../platform/ScreenModel';
import { getToday } from '../../platform/today';
import type { CalendarParams } from '../calendar/CalendarButton';
import { type CardParams, runWhenParamsReady } from '../cardParams';
import { LatestRequest } from '../LatestRequest';
import { getMonthName } from '../period/periods';
import { showNewDayAtMidnight } from '../showNewDayAtMidnight';
import {
  type Activity,
  type DayActivity,
  getDailyActivities,
  RequestRangeType,
  requestActivity,
  toDayActivity,
} from './activity';
import type { TodayTargetData } from './goals';

export interface TodayTargetParams extends CalendarParams, CardParams<TodayTargetParams> {
  /** MAC address of the watch whose records are shown. */
  mac: string;
  targetData: TodayTargetData;
  /** Resolves to the user's goals. Only set while they are loading. Until then, `targetData` has the default goals. */
  goalsPromise?: Promise<TodayTargetData>;
  /** The shown day. The screen sets it as its title. */
  title?: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    todayTargetStatisticScreen: TodayTargetParams;
  }
}

interface TodayTargetState {
  goals: TodayTargetData;
  /** The selected day, as YYYY-MM-DD. */
  date: string;
  /** The activity of each day in the selected day's week, from Monday to Sunday. Empty until it has loaded. */
  weekActivities: readonly Activity[];
  /** Activity of the selected day, or of the previous one until the selected day has loaded. */
  activity?: DayActivity;
  isLoading: boolean;
}

/** Time until this screen has opened, or the calendar above it has closed. */
const SLIDE_DURATION_MS = 600;

/** Shows the progress towards the goals on one day, and the week around it. */
export class TodayTargetStatisticScreen extends ScreenModel<TodayTargetState> {
  private readonly latestDayRequest = new LatestRequest(this);
  private readonly latestWeekRequest = new LatestRequest(this);

  constructor(
    private readonly navigation: ScreenNavigation<TodayTargetParams>,
    private readonly languageId: string,
  ) {
    const goals = navigation.getParam('targetData');
    super({ goals, date: getToday(), weekActivities: [], isLoading: true });
  }

  override onMount(): void {
    this.navigation.setParams({ editDateTime: this._onEditDateTime });
    this._selectDateCallback(this.state.date);
    showNewDayAtMidnight(this, () => this.state.date, this._selectDateCallback);
    void this.navigation.getParam('goalsPromise')?.then((goals) => this.setState({ goals }));
  }

  /** Shows another day of the same week. */
  selectDay = (day: DateInput): void => {
    const date = formatDate(day, 'YYYY-MM-DD');
    this.setState({ date, isLoading: true });
    this.navigation.setParams({ title: formatDateTitle(date, this.languageId) });
    const range = { from: date, to: date, type: RequestRangeType.singleDay };
    this.latestDayRequest.send(() => this.requestActivityWhenReady(range, toDayActivity), {
      onSuccess: (activity) => this.setState({ activity, isLoading: false }),
      onFailure: () => {
        this.setState({ activity: undefined, isLoading: false });
        toastShort(Strings('network_error'));
      },
    });
  };

  /** Opens the calendar. */
  private readonly _onEditDateTime = (): void => {
    const mac = this.navigation.getParam('mac');
    this.navigation.navigate('todayTargetSelectDateScreen', {
      mac,
      targetData: this.state.goals,
      dateSelectCallBack: this._selectDateCallback,
    });
  };

  /** Shows a day and its week. */
  private readonly _selectDateCallback = (date: DateInput): void => {
    this.selectDay(date);
    this.requestWeek();
  };

  private requestWeek(): void {
    this.setState({ weekActivities: [] });
    const { date } = this.state;
    const requestActivities = () => {
      const { start: from, end: to } = getWeekOf(date);
      const range = { from, to, type: RequestRangeType.longTime };
      return this.requestActivityWhenReady(range, (data) => getDailyActivities(data) ?? []);
    };
    this.latestWeekRequest.send(requestActivities, {
      onSuccess: (weekActivities) => this.setState({ weekActivities }),
    });
  }

  private async requestActivityWhenReady<Result>(
    range: Parameters<typeof requestActivity<Result>>[1],
    toResult: Parameters<typeof requestActivity<Result>>[2],
  ): Promise<Result> {
    await new Promise<void>((resolve) => this.runAfter(SLIDE_DURATION_MS, resolve));
    await new Promise<void>((resolve) => runWhenParamsReady(this, this.navigation, resolve));
    return requestActivity(this.navigation.getParam('mac'), range, toResult);
  }
}

function formatDateTitle(date: string, languageId: string): string {
  if (usesYearFirst(languageId)) return date;
  return `${getMonthName(toDate(date))} ${formatDate(date, 'D,YYYY')}`;
}
