import type { ScreenNavigation } from '../app/navigation/types';
import { toastShort } from '../app/widgets/toast';
import type { LoginInfo } from '../cloud/loginInfo';
import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import type { Clock } from '../platform/clock';
import { DateTimeChangeTool } from '../platform/DateTimeChangeTool';
import { formatDate, isSameDay } from '../platform/dates/calendar';
import { ScreenModel } from '../platform/ScreenModel';
import { systemServices } from '../platform/systemServices';
import { type CardParams, runWhenParamsReady } from './cardParams';
import { LatestRequest } from './LatestRequest';
import { DateType } from './period/DateType';
import { findAdjacentPeriodStart, findNextPeriodStart } from './period/periods';

/** One of the four tabs of a statistics page. */
export interface PeriodTab<Condition extends string = string> {
  title: TranslationKey;
  type: DateType;
  /** What the cloud calls such a period. */
  condition: Condition;
}

export const dayToYearTabs = [
  { title: 'day', type: DateType.dateType_day, condition: 'days' },
  { title: 'week', type: DateType.dateType_week, condition: 'weeks' },
  { title: 'month_name', type: DateType.dateType_month, condition: 'months' },
  { title: 'year', type: DateType.dateType_year, condition: 'years' },
] as const satisfies readonly PeriodTab[];

export interface StatisticsParams extends CardParams<StatisticsParams> {
  loginInfo?: LoginInfo;
  /** The watch whose records are shown. */
  connectedMac: string;
  /** The newest record on the card, in milliseconds. */
  latestDate?: number;
}

/** What the figures on show are of. */
export interface StatisticsPeriod<Condition extends string = string> {
  type: DateType;
  condition: Condition;
  /** A day of the period, YYYY-MM-DD. */
  date: string;
}

export interface StatisticsResult<Summary> {
  period: StatisticsPeriod;
  /** Missing for a period without records. */
  summary?: Summary;
}

export interface StatisticsState<Summary> {
  dateSelectIndex: number;
  /** A moment of the chosen period, in milliseconds. */
  showDate: number;
  /** Until the chosen period is answered, what was on show before; nothing at first and after a failure. */
  result?: StatisticsResult<Summary>;
  isLoading: boolean;
}

/** Until the page has slid in. */
const SLIDE_IN_DELAY_MS = 500;

/** A page that shows the figures of one period after the other. What it asks for, each page says itself. */
export abstract class StatisticsModel<
  Summary,
  Condition extends string = string,
  State extends StatisticsState<Summary> = StatisticsState<Summary>,
> extends ScreenModel<State> {
  protected readonly noDataKey: TranslationKey = 'date_no_data';
  private readonly latestRequest = new LatestRequest(this);
  /** The answer on its way may not know what the cloud has got since. */
  private hasNewRecords = false;

  constructor(
    protected readonly navigation: ScreenNavigation<StatisticsParams>,
    readonly tabs: readonly PeriodTab<Condition>[],
    extraState: Omit<State, keyof StatisticsState<Summary>>,
    clock?: Clock,
  ) {
    const baseState: StatisticsState<Summary> = {
      dateSelectIndex: 0,
      showDate: getInitialDate(navigation),
      isLoading: true,
    };
    super({ ...baseState, ...extraState } as State, clock);
  }

  /** The figures of a period, or nothing when it has no records. */
  protected abstract requestSummary(
    period: StatisticsPeriod<Condition>,
    showsError: boolean,
  ): Promise<Summary | undefined>;

  override onMount(): void {
    const { params } = this.navigation;
    const initialDate = this.state.showDate;
    this.runAfter(SLIDE_IN_DELAY_MS, () => this.load());
    this.listen('RecordsUploaded', () => this.reloadIfEmpty());
    this.reloadWhenBackOnline();
    if (params.paramsPromise) {
      runWhenParamsReady(this, this.navigation, () => this.applyCardParams(params.connectedMac, initialDate));
    }
  }

  /** Requests the data again when the network returns, if there is none yet and no request is running. */
  protected reloadWhenBackOnline(): void {
    const subscription = systemServices.onBackOnline(() => {
      const { result, isLoading } = this.state;
      // Show no message if the period was empty before: the user knows that already.
      const showsMessages = !result;
      if (!isLoading && !result?.summary) this.load(showsMessages, showsMessages);
    });
    this.addCleanup(() => subscription.remove());
  }

  /** The card has told of a newer record meanwhile, or of the watch. Whoever has moved on stays where he is. */
  private applyCardParams(previousMac: string, initialDate: number): void {
    const { showDate, result } = this.state;
    const { connectedMac, latestDate: latestRecordDate } = this.navigation.params;
    const date = isSameDay(showDate, initialDate) ? getInitialDate(this.navigation) : showDate;
    const isSameWatch = previousMac !== '' && previousMac === connectedMac;
    if (!isSameWatch || !isSameDay(date, showDate)) this.showPeriod(date);
    else if (isSameDay(showDate, latestRecordDate)) this.reloadIfEmpty(true);
    else if (result && !result.summary) toastShort(Strings(this.noDataKey));
  }

  /** The cloud has got something new: what the page lacks may be among it. */
  private reloadIfEmpty(showsError = false): void {
    const { result, isLoading } = this.state;
    this.hasNewRecords = isLoading;
    if (!isLoading && result && !result.summary) this.load(false, showsError);
  }

  get dateType(): DateType {
    return this.tabs[this.state.dateSelectIndex]?.type ?? DateType.dateType_all;
  }

  _backTo = (): void => this.navigation.pop();

  _dateChangeSelect = (dateSelectIndex: number): void => {
    if (dateSelectIndex === this.state.dateSelectIndex) return;
    this.updateState({ dateSelectIndex });
    this.showPeriod(getInitialDate(this.navigation));
  };

  showPrevious = (): void => {
    const previous = findAdjacentPeriodStart(this.dateType, this.state.showDate, 'previous');
    if (previous) this.showPeriod(previous.getTime());
  };

  showNext = (): void => {
    const next = findNextPeriodStart(this.dateType, this.state.showDate);
    if (next) this.showPeriod(next.getTime());
    else toastShort(Strings('no_more_data'));
  };

  openCalendar = (): void => {
    const dateSelectCallBack = (date: Date) => this.showPeriod(date.getTime());
    this.navigation.navigate('dateSelect', { type: this.dateType, dateSelectCallBack });
  };

  private showPeriod(showDate: number): void {
    this.updateState({ showDate });
    this.load();
  }

  /**
   * Asks for the chosen period, again if need be. Whoever knows already that it is empty isn't told once more, nor that
   * a question has failed which only the page has asked.
   */
  protected load(showsEmptyMessage = true, showsError = true): void {
    const tab = this.tabs[this.state.dateSelectIndex];
    if (!tab) return;
    this.updateState({ isLoading: true });
    const { connectedMac, paramsPromise } = this.navigation.params;
    // Without an address, the cloud would tell of all watches.
    if (paramsPromise && !connectedMac) return;
    const { type, condition } = tab;
    const period = { type, condition, date: formatDate(this.state.showDate, 'YYYY-MM-DD') };
    this.hasNewRecords = false;
    this.latestRequest.handle(this.requestSummary(period, showsError), {
      onSuccess: (summary) => {
        if (!summary && this.hasNewRecords) return this.load(showsEmptyMessage, showsError);
        this.updateState({ isLoading: false, result: { period, summary } });
        if (!summary && showsEmptyMessage && !this.navigation.params.paramsPromise)
          toastShort(Strings(this.noDataKey));
      },
      onFailure: () => {
        // What was on show is of another period, unless the page has looked again by itself.
        this.updateState({ isLoading: false, result: showsError ? undefined : { period } });
        if (showsError) toastShort(Strings('network_error'));
      },
    });
  }

  private updateState(state: Partial<StatisticsState<Summary>>): void {
    this.setState(state as Partial<State>);
  }
}

/** The newest record that the user has seen: every tab opens on the period that holds it. */
const getInitialDate = ({ params }: ScreenNavigation<StatisticsParams>) =>
  DateTimeChangeTool._onFormatTimeStampWithValue(String(params.latestDate));
