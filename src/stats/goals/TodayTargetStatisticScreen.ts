import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { addDays, formatDate, startOfDay } from '../../platform/dates/calendar';
import { weekOf } from '../../platform/dates/periods';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { startOfToday } from '../../platform/today';
import type { CalendarParams } from '../calendar/CalendarButton';
import { followToday } from '../followToday';
import { type FromCard, onceKnown } from '../fromCard';
import { NewestAnswer } from '../NewestAnswer';
import { isChinese, monthName } from '../period/periods';
import {
  type Activity,
  activityByDay,
  activityStatistics,
  type DayActivity,
  dayActivity,
  RequestRangeType,
} from './activity';
import type { TodayTargetData } from './goals';

export interface TodayTargetParams extends CalendarParams, FromCard<TodayTargetParams> {
  /** The watch whose records are shown. */
  mac: string;
  targetData: TodayTargetData;
  /** Set while the user's goals are not known yet: `targetData` has the usual ones then. */
  whenGoalsKnown?: Promise<TodayTargetData>;
  /** The day on show, set by the screen. */
  title?: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    todayTargetStatisticScreen: TodayTargetParams;
  }
}

interface TodayTargetState {
  goals: TodayTargetData;
  date: Date;
  /** From Monday to Sunday. */
  week: readonly Date[];
  /** What each day of the week came to, as soon as it is known. */
  weekActivity: readonly Activity[];
  /** Of the chosen day, or, until the cloud has answered, of the one before. */
  activity?: DayActivity;
  isWaiting: boolean;
}

/** Who taps through the week need not wait for each day. */
const QUESTION_DELAY = 600;

/** How far a day came towards its goals, and the week around it. */
export class TodayTargetStatisticScreen extends ScreenModel<TodayTargetState> {
  private readonly newestDay = new NewestAnswer(this);
  private readonly newestWeek = new NewestAnswer(this);
  private hasWeekFailed = false;

  constructor(
    private readonly navigation: ScreenNavigation<TodayTargetParams>,
    private readonly languageId: string,
  ) {
    const today = new Date(startOfToday());
    const goals = navigation.getParam('targetData');
    super({ goals, date: today, week: weekAround(today), weekActivity: [], isWaiting: true });
  }

  override onMount(): void {
    this.navigation.setParams({ editDateTime: this._onEditDateTime });
    this._selectDateCallback(this.state.date);
    followToday(this, () => this.state.date, this._selectDateCallback);
    void this.navigation.getParam('whenGoalsKnown')?.then((goals) => this.setState({ goals }));
    const subscription = systemServices.onBackOnline(() => this.requestMissingData());
    this.addCleanup(() => subscription.remove());
  }

  /** Requests the day and the week again if their last request has failed. */
  private requestMissingData(): void {
    const { date, activity, isWaiting } = this.state;
    if (!activity && !isWaiting) this.select(date);
    if (this.hasWeekFailed) this.requestWeek(date);
  }

  /** Shows a day of the week on show. */
  select = (date: Date): void => {
    this.setState({ date, isWaiting: true });
    this.navigation.setParams({ title: dateTitle(date, this.languageId) });
    const range = { from: date, to: date, type: RequestRangeType.singleDay };
    this.newestDay.ask(this.query(range, dayActivity), {
      onAnswer: (activity) => this.setState({ activity, isWaiting: false }),
      onFailure: () => {
        this.setState({ activity: undefined, isWaiting: false });
        toastShort(Strings('network_error'));
      },
    });
  };

  private readonly _onEditDateTime = (): void => {
    const mac = this.navigation.getParam('mac');
    this.navigation.navigate('todayTargetSelectDateScreen', {
      mac,
      targetData: this.state.goals,
      dateSelectCallBack: this._selectDateCallback,
    });
  };

  private readonly _selectDateCallback = (date: Date): void => {
    this.select(date);
    this.requestWeek(date);
  };

  private requestWeek(date: Date): void {
    this.hasWeekFailed = false;
    const week = weekAround(date);
    this.setState({ week, weekActivity: [] });
    const [from = date, to = date] = [week[0], week[6]];
    const range = { from, to, type: RequestRangeType.longTime };
    this.newestWeek.ask(
      this.query(range, (data) => activityByDay(data) ?? []),
      {
        onAnswer: (weekActivity) => this.setState({ weekActivity }),
        onFailure: () => {
          this.hasWeekFailed = true;
        },
      },
    );
  }

  private async query<Figures>(
    range: Parameters<typeof activityStatistics<Figures>>[1],
    take: Parameters<typeof activityStatistics<Figures>>[2],
  ): Promise<Figures> {
    await new Promise<void>((resolve) => this.runAfter(QUESTION_DELAY, resolve));
    await new Promise<void>((resolve) => onceKnown(this, this.navigation, resolve));
    return activityStatistics(this.navigation.getParam('mac'), range, take);
  }
}

function weekAround(date: Date): Date[] {
  const { start } = weekOf(startOfDay(date));
  return Array.from({ length: 7 }, (_, day) => addDays(start, day));
}

function dateTitle(date: Date, languageId: string): string {
  if (isChinese({ languageId })) return formatDate(date, 'YYYY-MM-DD');
  return `${monthName(date)} ${formatDate(date, 'D,YYYY')}`;
}
