import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import type { DayQuery } from '../../cloud/access/VmMotionMonitoringAccess';
import { Strings } from '../../i18n/lookup';
import { sevenDaysUpTo } from '../../platform/dates/periods';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';
import { startOfToday } from '../../platform/today';
import type { CalendarParams } from '../calendar/CalendarButton';
import { followToday } from '../followToday';
import { type FromCard, onceKnown } from '../fromCard';
import { NewestAnswer } from '../NewestAnswer';
import { DateType } from '../period/DateType';

export interface SevenDayParams extends CalendarParams, FromCard<SevenDayParams> {
  /** The watch whose records are shown, and its model. */
  connectedMac: string;
  pid: string;
}

export interface SevenDayState<Figures> {
  /** The seventh day, at midnight. */
  lastDay: Date;
  /** Until the cloud has answered, those of the days before. */
  figures?: Figures;
  isWaiting: boolean;
}

/** Until the page has slid in. */
const OPENING_DELAY = 600;

/** Figures of seven days, which end today or on a day that the user picks. */
export abstract class SevenDayModel<
  Figures,
  State extends SevenDayState<Figures> = SevenDayState<Figures>,
> extends ScreenModel<State> {
  private readonly newest = new NewestAnswer(this);

  constructor(
    protected readonly navigation: ScreenNavigation<SevenDayParams>,
    ownState: Omit<State, keyof SevenDayState<Figures>>,
  ) {
    const common: SevenDayState<Figures> = { lastDay: new Date(startOfToday()), isWaiting: true };
    super({ ...common, ...ownState } as State);
  }

  protected abstract query(range: DayQuery, lastDay: Date): Promise<Figures>;

  override onMount(): void {
    this.navigation.setParams({ editDateTime: this._onEditDateTime });
    this.runAfter(OPENING_DELAY, () => this._selectDateCallback(this.state.lastDay));
    followToday(this, () => this.state.lastDay, this._selectDateCallback);
    // Request the figures again when the network returns, if there are none yet and no request is running.
    const subscription = systemServices.onBackOnline(() => {
      const { figures, isWaiting, lastDay } = this.state;
      if (!figures && !isWaiting) this._selectDateCallback(lastDay);
    });
    this.addCleanup(() => subscription.remove());
  }

  private readonly _onEditDateTime = (): void =>
    this.navigation.navigate('dateSelect', {
      type: DateType.dateType_day,
      dateSelectCallBack: this._selectDateCallback,
    });

  private readonly _selectDateCallback = (lastDay: Date): void => {
    this.change({ lastDay, isWaiting: true });
    onceKnown(this, this.navigation, () => this.ask());
  };

  private ask(): void {
    const { lastDay } = this.state;
    const { start, end } = sevenDaysUpTo(lastDay);
    const deviceId = this.navigation.getParam('connectedMac');
    const range = { deviceId, startTime: start.getTime(), endTime: end.getTime() };
    this.newest.ask(this.query(range, lastDay), {
      onAnswer: (figures) => this.change({ figures, isWaiting: false }),
      onFailure: () => {
        this.change({ figures: undefined, isWaiting: false });
        toastShort(Strings('network_error'));
      },
    });
  }

  private change(state: Partial<SevenDayState<Figures>>): void {
    this.setState(state as Partial<State>);
  }
}
