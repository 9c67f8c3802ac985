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
import { type FromCard, onceKnown } from './fromCard';
import { NewestAnswer } from './NewestAnswer';
import { DateType } from './period/DateType';
import { neighbour, nextBegun } from './period/periods';

/** One of the four tabs of a statistics page. */
export interface PeriodTab<Condition extends string = string> {
  title: TranslationKey;
  type: DateType;
  /** What the cloud calls such a period. */
  condition: Condition;
}

export const dayToYear = [
  { title: 'day', type: DateType.dateType_day, condition: 'days' },
  { title: 'week', type: DateType.dateType_week, condition: 'weeks' },
  { title: 'month_name', type: DateType.dateType_month, condition: 'months' },
  { title: 'year', type: DateType.dateType_year, condition: 'years' },
] as const satisfies readonly PeriodTab[];

export interface StatisticsParams extends FromCard<StatisticsParams> {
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

export interface StatisticsAnswer<Figures> {
  period: StatisticsPeriod;
  /** Missing for a period without records. */
  figures?: Figures;
}

export interface StatisticsState<Figures> {
  dateSelectIndex: number;
  /** A moment of the chosen period, in milliseconds. */
  showDate: number;
  /** Until the chosen period is answered, what was on show before; nothing at first and after a failure. */
  answer?: StatisticsAnswer<Figures>;
  isWaiting: boolean;
}

/** Until the page has slid in. */
const OPENING_DELAY = 500;

/** A page that shows the figures of one period after the other. What it asks for, each page says itself. */
export abstract class StatisticsModel<
  Figures,
  Condition extends string = string,
  State extends StatisticsState<Figures> = StatisticsState<Figures>,
> extends ScreenModel<State> {
  protected readonly noDataText: TranslationKey = 'date_no_data';
  private readonly newest = new NewestAnswer(this);
  /** The answer on its way may not know what the cloud has got since. */
  private isOutdated = false;

  constructor(
    protected readonly navigation: ScreenNavigation<StatisticsParams>,
    readonly tabs: readonly PeriodTab<Condition>[],
    ownState: Omit<State, keyof StatisticsState<Figures>>,
    clock?: Clock,
  ) {
    const common: StatisticsState<Figures> = {
      dateSelectIndex: 0,
      showDate: latestDate(navigation),
      isWaiting: true,
    };
    super({ ...common, ...ownState } as State, clock);
  }

  /** The figures of a period, or nothing when it has no records. */
  protected abstract query(
    period: StatisticsPeriod<Condition>,
    tellsFailure: boolean,
  ): Promise<Figures | undefined>;

  override onMount(): void {
    const { params } = this.navigation;
    const openedOn = this.state.showDate;
    this.runAfter(OPENING_DELAY, () => this.load());
    this.listen('RecordsUploaded', () => this.lookAgain());
    this.reloadOnNetworkReturn();
    if (params.paramsPromise) {
      onceKnown(this, this.navigation, () => this.followCard(params.connectedMac, openedOn));
    }
  }

  /** Requests the data again when the network returns, if there is none yet and no request is running. */
  protected reloadOnNetworkReturn(): void {
    const subscription = systemServices.onBackOnline(() => {
      const { answer, isWaiting } = this.state;
      // Show no message if the period was empty before: the user knows that already.
      const showsMessages = !answer;
      if (!isWaiting && !answer?.figures) this.load(showsMessages, showsMessages);
    });
    this.addCleanup(() => subscription.remove());
  }

  /** The card has told of a newer record meanwhile, or of the watch. Whoever has moved on stays where he is. */
  private followCard(formerMac: string, openedOn: number): void {
    const { showDate, answer } = this.state;
    const { connectedMac, latestDate: recordedOn } = this.navigation.params;
    const date = isSameDay(showDate, openedOn) ? latestDate(this.navigation) : showDate;
    const isSameWatch = formerMac !== '' && formerMac === connectedMac;
    if (!isSameWatch || !isSameDay(date, showDate)) this.show(date);
    else if (isSameDay(showDate, recordedOn)) this.lookAgain(true);
    else if (answer && !answer.figures) toastShort(Strings(this.noDataText));
  }

  /** The cloud has got something new: what the page lacks may be among it. */
  private lookAgain(tellsFailure = false): void {
    const { answer, isWaiting } = this.state;
    this.isOutdated = isWaiting;
    if (!isWaiting && answer && !answer.figures) this.load(false, tellsFailure);
  }

  get dateType(): DateType {
    return this.tabs[this.state.dateSelectIndex]?.type ?? DateType.dateType_all;
  }

  _backTo = (): void => this.navigation.pop();

  _dateChangeSelect = (dateSelectIndex: number): void => {
    if (dateSelectIndex === this.state.dateSelectIndex) return;
    this.change({ dateSelectIndex });
    this.show(latestDate(this.navigation));
  };

  showPrevious = (): void => {
    const previous = neighbour(this.dateType, this.state.showDate, 'previous');
    if (previous) this.show(previous.getTime());
  };

  showNext = (): void => {
    const next = nextBegun(this.dateType, this.state.showDate);
    if (next) this.show(next.getTime());
    else toastShort(Strings('no_more_data'));
  };

  pickDate = (): void => {
    const dateSelectCallBack = (date: Date) => this.show(date.getTime());
    this.navigation.navigate('dateSelect', { type: this.dateType, dateSelectCallBack });
  };

  private show(showDate: number): void {
    this.change({ showDate });
    this.load();
  }

  /**
   * Asks for the chosen period, again if need be. Whoever knows already that it is empty isn't told once more, nor that
   * a question has failed which only the page has asked.
   */
  protected load(tellsEmpty = true, tellsFailure = true): void {
    const tab = this.tabs[this.state.dateSelectIndex];
    if (!tab) return;
    this.change({ isWaiting: true });
    const { connectedMac, paramsPromise } = this.navigation.params;
    // Without an address, the cloud would tell of all watches.
    if (paramsPromise && !connectedMac) return;
    const { type, condition } = tab;
    const period = { type, condition, date: formatDate(this.state.showDate, 'YYYY-MM-DD') };
    this.isOutdated = false;
    this.newest.ask(this.query(period, tellsFailure), {
      onAnswer: (figures) => {
        if (!figures && this.isOutdated) return this.load(tellsEmpty, tellsFailure);
        this.change({ isWaiting: false, answer: { period, figures } });
        if (!figures && tellsEmpty && !this.navigation.params.paramsPromise)
          toastShort(Strings(this.noDataText));
      },
      onFailure: () => {
        // What was on show is of another period, unless the page has looked again by itself.
        this.change({ isWaiting: false, answer: tellsFailure ? undefined : { period } });
        if (tellsFailure) toastShort(Strings('network_error'));
      },
    });
  }

  private change(state: Partial<StatisticsState<Figures>>): void {
    this.setState(state as Partial<State>);
  }
}

/** The newest record that the user has seen: every tab opens on the period that holds it. */
const latestDate = ({ params }: ScreenNavigation<StatisticsParams>) =>
  DateTimeChangeTool._onFormatTimeStampWithValue(String(params.latestDate));
