import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { Strings } from '../../i18n/lookup';
import { type DateInput, formatDate } from '../../platform/dates/calendar';
import { getLastSevenDays } from '../../platform/dates/periods';
import { ScreenModel } from '../../platform/ScreenModel';
import { getToday } from '../../platform/today';
import type { CalendarParams } from '../calendar/CalendarButton';
import { type CardParams, runWhenParamsReady } from '../cardParams';
import { LatestRequest } from '../LatestRequest';
import { DateType } from '../period/DateType';
import { showNewDayAtMidnight } from '../showNewDayAtMidnight';

export interface SevenDayParams extends CalendarParams, CardParams<SevenDayParams> {
  /** The watch whose records are shown, and its model. */
  connectedMac: string;
  pid: string;
}

export interface SevenDayState<Summary> {
  /** The last of the seven days, as YYYY-MM-DD. */
  lastDay: string;
  /** The data of the selected days, or of the previous ones until these have loaded. */
  summary?: Summary;
  isLoading: boolean;
}

/** Time until the screen's opening animation has ended. */
const SLIDE_IN_DURATION_MS = 600;

/** Base class of the screens that show seven days. The last one is today, or a day that the user selects. */
export abstract class SevenDayModel<
  Summary,
  State extends SevenDayState<Summary> = SevenDayState<Summary>,
> extends ScreenModel<State> {
  protected readonly latestRequest = new LatestRequest(this);

  constructor(
    protected readonly navigation: ScreenNavigation<SevenDayParams>,
    extraState: Omit<State, keyof SevenDayState<Summary>>,
  ) {
    const initialCommonState: SevenDayState<Summary> = {
      lastDay: getToday(),
      isLoading: true,
    };
    super({ ...initialCommonState, ...extraState } as State);
  }

  protected abstract requestSummary(query: DayQuery, lastDay: string): Promise<Summary>;

  override onMount(): void {
    this.navigation.setParams({ editDateTime: this._onEditDateTime });
    this.runAfter(SLIDE_IN_DURATION_MS, () => this._selectDateCallback(this.state.lastDay));
    showNewDayAtMidnight(this, () => this.state.lastDay, this._selectDateCallback);
  }

  /** Opens the calendar. */
  private readonly _onEditDateTime = (): void =>
    this.navigation.navigate('dateSelect', {
      type: DateType.dateType_day,
      dateSelectCallBack: this._selectDateCallback,
    });

  /** Shows the seven days that end with this day. */
  private readonly _selectDateCallback = (lastDay: DateInput): void => {
    this.setCommonState({ lastDay: formatDate(lastDay, 'YYYY-MM-DD'), isLoading: true });
    runWhenParamsReady(this, this.navigation, () => this.loadSevenDays());
  };

  private loadSevenDays(): void {
    const { lastDay } = this.state;
    const deviceId = this.navigation.getParam('connectedMac');
    const requestDays = () => {
      const { start, end } = getLastSevenDays(lastDay);
      return this.requestSummary({ deviceId, startTime: start.getTime(), endTime: end.getTime() }, lastDay);
    };
    this.latestRequest.send(requestDays, {
      onSuccess: (summary) => this.setCommonState({ summary, isLoading: false }),
      onFailure: () => {
        this.setCommonState({ summary: undefined, isLoading: false });
        toastShort(Strings('network_error'));
      },
    });
  }

  private setCommonState(changes: Partial<SevenDayState<Summary>>): void {
    this.setState(changes as Partial<State>);
  }
}
