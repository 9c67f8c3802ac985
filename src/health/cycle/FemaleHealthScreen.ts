import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { ScreenModel } from '../../platform/ScreenModel';
import type { CalendarParams } from '../../stats/calendar/CalendarButton';
import { currentMonth, type Month } from '../../stats/calendar/monthGrid';
import { type CycleKeeper, cycleKeeper } from './CycleKeeper';
import type { Cycle } from './cycleConfig';
import { sameDayIn } from './dayItems';
import { type Day, dayOf, today } from './days';
import { tapOn } from './marks';

export interface FemaleHealthParams extends CalendarParams {
  loginInfo: LoginInfo;
  userInfo?: object;
  connectedMac: string;
  /** Called when the page is left. */
  cycleCallback?: () => void;
  isFirstUse?: boolean;
  /** The first settings have just been made: back leads past them. */
  isCycleSettingPush?: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    femaleHealthScreen: FemaleHealthParams;
  }
}

export interface FemaleHealthState extends Month {
  cycle: Cycle;
  selectedDay: Day;
}

/** The calendar of the cycle, where periods are marked, and the ways to its settings. */
export class FemaleHealthScreen extends ScreenModel<FemaleHealthState> {
  private readonly keeper: CycleKeeper;

  constructor(private readonly navigation: ScreenNavigation<FemaleHealthParams>) {
    const { connectedMac, loginInfo } = navigation.params;
    const keeper = cycleKeeper(connectedMac, loginInfo.userVO.userId);
    super({ ...currentMonth(), selectedDay: today(), cycle: keeper.cycle });
    this.keeper = keeper;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack, editDateTime: this._onEditDateTime });
    this.addCleanup(this.keeper.store.subscribe((cycle) => this.setState({ cycle })));
    this.listen('FemaleConfigEvent', (config) => void this.keeper.hear(config));
    this.listen('NewDay', ({ before }) => {
      if (this.state.selectedDay === dayOf(before))
        this.setState({ ...currentMonth(), selectedDay: today() });
    });
    void this.keeper.refresh();
  }

  selectDay = (selectedDay: Day): void => this.setState({ selectedDay });

  _MonthChangeSelect = (year: number, month: number): void =>
    this.setState({ year, month, selectedDay: sameDayIn({ year, month }, this.state.selectedDay) });

  _onRecordButtonClick = (): void => {
    const { cycle, selectedDay } = this.state;
    const tap = tapOn(selectedDay, cycle.marks, cycle.config.period);
    void this.keeper.change('marks', (current) => ({ ...current, marks: tap(current.marks) }));
  };

  _onEditDateTime = (): void =>
    this.navigation.navigate('monthSelectScreen', {
      mac: this.keeper.mac,
      monthSelectCallBack: this._MonthChangeSelect,
    });

  openReminders = (): void =>
    this.navigation.navigate('femaleHealthNotifyScreen', {
      mac: this.keeper.mac,
      userId: this.keeper.userId,
    });

  openSettings = (): void => {
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('cycleSettingScreen', { mac: this.keeper.mac, loginInfo, isFirstUse: false });
  };

  private readonly _editBack = (): void => {
    const { cycleCallback, isCycleSettingPush } = this.navigation.params;
    cycleCallback?.();
    if (isCycleSettingPush) this.navigation.popToTop();
    else this.navigation.pop();
  };
}
