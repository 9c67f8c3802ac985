import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import type { LoginInfo } from '../cloud/loginInfo';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { type DateInput, formatDate } from '../platform/dates/calendar';
import { ScreenModel } from '../platform/ScreenModel';
import { getToday } from '../platform/today';
import { type CardParams, runWhenParamsReady } from './cardParams';
import { LatestRequest } from './LatestRequest';
import { DateType } from './period/DateType';
import { findAdjacentPeriodStart, findNextPeriodStart } from './period/periods';

/** One of the four tabs of a statistics screen. */
export interface PeriodTab<Condition extends string = string> {
  titleKey: TranslationKey;
  type: DateType;
  /** The cloud's name for this type of period. */
  condition: Condition;
}

export const dayToYearTabs = [
  { titleKey: 'day', type: DateType.dateType_day, condition: 'days' },
  { titleKey: 'week', type: DateType.dateType_week, condition: 'weeks' },
  { titleKey: 'month_name', type: DateType.dateType_month, condition: 'months' },
  { titleKey: 'year', type: DateType.dateType_year, condition: 'years' },
] as const satisfies readonly PeriodTab[];

export interface StatisticsParams extends CardParams<StatisticsParams> {
  loginInfo?: LoginInfo;
  /** MAC address of the watch whose records are shown. */
  connectedMac: string;
  /** Timestamp in milliseconds of the newest record that the card on the home tab shows. */
  latestDate?: number;
}

/** The period that a request or its result belongs to. */
export interface StatisticsPeriod<Condition extends string = string> {
  type: DateType;
  condition: Condition;
  /** Any day of the period, as YYYY-MM-DD. */
  date: string;
}

export interface StatisticsResult<Summary> {
  period: StatisticsPeriod;
  /** Undefined if the period has no records. */
  summary?: Summary;
}

export interface StatisticsState<Summary> {
  /** Index of the selected tab. */
  dateSelectIndex: number;
  /** Any day of the selected period, as YYYY-MM-DD. So it stays selected if the time zone changes. */
  showDate: string;
  /**
   * The result of the selected period, or of the previous one until the selected period has loaded. Undefined at first
   * and after an error.
   */
  result?: StatisticsResult<Summary>;
  isLoading: boolean;
}

/** Time until the screen's opening animation has ended. */
const SLIDE_IN_DURATION_MS = 500;

/**
 * Base class of the screens that show statistics of a day, week, month or year. Each screen defines its own request in
 * `requestSummary`.
 */
export abstract class StatisticsModel<
  Summary,
  Condition extends string = string,
  State extends StatisticsState<Summary> = StatisticsState<Summary>,
> extends ScreenModel<State> {
  protected readonly noDataKey: TranslationKey = 'date_no_data';
  private readonly latestRequest = new LatestRequest(this);

  constructor(
    protected readonly navigation: ScreenNavigation<StatisticsParams>,
    readonly tabs: readonly PeriodTab<Condition>[],
    extraState: Omit<State, keyof StatisticsState<Summary>>,
  ) {
    const initialCommonState: StatisticsState<Summary> = {
      dateSelectIndex: 0,
      showDate: getInitialDate(navigation),
      isLoading: true,
    };
    super({ ...initialCommonState, ...extraState } as State);
    // After a flight to the west, the shown day may be tomorrow.
    this.listen('TimeZoneUploaded', () => {
      if (this.state.showDate > getToday()) this.showPeriod(getToday());
    });
  }

  /** Requests the statistics of a period. Resolves to undefined if the period has no records. */
  protected abstract requestSummary(period: StatisticsPeriod<Condition>): Promise<Summary | undefined>;

  override onMount(): void {
    const { connectedMac, paramsPromise } = this.navigation.params;
    const initialDate = this.state.showDate;
    this.runAfter(SLIDE_IN_DURATION_MS, () => this.loadPeriod());
    if (paramsPromise) {
      runWhenParamsReady(this, this.navigation, () => this.applyCardParams(connectedMac, initialDate));
    }
  }

  /**
   * Loads the period again if its card on the home tab has passed another watch or another date, or may have found the
   * first records. A date that the user has selected meanwhile stays selected.
   */
  private applyCardParams(previousMac: string, initialDate: string): void {
    const { showDate, result } = this.state;
    const { connectedMac } = this.navigation.params;
    const date = showDate === initialDate ? getInitialDate(this.navigation) : showDate;
    const isSameWatch = previousMac !== '' && previousMac === connectedMac;
    const isEmpty = result && !result.summary;
    if (!isSameWatch || date !== showDate || isEmpty) this.showPeriod(date);
  }

  get dateType(): DateType {
    return this.tabs[this.state.dateSelectIndex]?.type ?? DateType.dateType_all;
  }

  /** Closes the screen. */
  _backTo = (): void => this.navigation.pop();

  /**
   * Selects the tab with this index, and shows its period with the newest record. If the tab is selected already, only
   * repeats a failed request.
   */
  _dateChangeSelect = (dateSelectIndex: number): void => {
    if (dateSelectIndex === this.state.dateSelectIndex) {
      const hasFailed = !this.state.isLoading && !this.state.result;
      if (hasFailed) this.loadPeriod();
      return;
    }
    this.setCommonState({ dateSelectIndex });
    this.showPeriod(getInitialDate(this.navigation));
  };

  showPrevious = (): void => {
    const previousStart = findAdjacentPeriodStart(this.dateType, this.state.showDate, 'previous');
    if (previousStart) this.showPeriod(previousStart);
  };

  showNext = (): void => {
    const nextStart = findNextPeriodStart(this.dateType, this.state.showDate);
    if (nextStart) this.showPeriod(nextStart);
    else toastShort(Strings('no_more_data'));
  };

  openCalendar = (): void =>
    this.navigation.navigate('dateSelect', { type: this.dateType, dateSelectCallBack: this.showPeriod });

  private readonly showPeriod = (date: DateInput): void => {
    this.setCommonState({ showDate: formatDate(date, 'YYYY-MM-DD') });
    this.loadPeriod();
  };

  protected loadPeriod(): void {
    const tab = this.tabs[this.state.dateSelectIndex];
    if (!tab) return;
    this.setCommonState({ isLoading: true });
    const { connectedMac, paramsPromise } = this.navigation.params;
    // Without a MAC address, the cloud would return the records of all watches.
    if (paramsPromise && !connectedMac) return;
    const { type, condition } = tab;
    this.requestPeriod({ type, condition, date: this.state.showDate });
  }

  /** Requests the period that the user has just selected. */
  protected requestPeriod(period: StatisticsPeriod<Condition>): void {
    this.latestRequest.send(() => this.requestSummary(period), {
      onSuccess: (summary) => {
        this.setCommonState({ isLoading: false, result: { period, summary } });
        if (!summary && !this.navigation.params.paramsPromise) toastShort(Strings(this.noDataKey));
      },
      onFailure: () => {
        // Remove the previous period's result.
        this.setCommonState({ isLoading: false, result: undefined });
        toastShort(Strings('network_error'));
      },
    });
  }

  private setCommonState(changes: Partial<StatisticsState<Summary>>): void {
    this.setState(changes as Partial<State>);
  }
}

/** Returns the day of the newest record that the user has seen, or today. Each tab opens with the period around it. */
const getInitialDate = ({ params }: ScreenNavigation<StatisticsParams>) =>
  formatDate(DateTimeChangeTool._onFormatTimeStampWithValue(String(params.latestDate)), 'YYYY-MM-DD');
