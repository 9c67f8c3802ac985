import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { ScreenModel } from '../../platform/ScreenModel';
import type { CalendarParams } from '../../stats/calendar/CalendarButton';
import { getCurrentMonth, type Month } from '../../stats/calendar/monthGrid';
import { type CycleSync, getCycleSync } from './CycleSync';
import type { Cycle } from './cycleConfig';
import { getSameDayInMonth } from './dayItems';
import { type DayNumber, getToday, timestampToDay } from './days';
import { createMarkToggle } from './marks';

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
  selectedDay: DayNumber;
}

/** The calendar of the cycle, where periods are marked, and the ways to its settings. */
export class FemaleHealthScreen extends ScreenModel<FemaleHealthState> {
  private readonly cycleSync: CycleSync;

  constructor(private readonly navigation: ScreenNavigation<FemaleHealthParams>) {
    const { connectedMac, loginInfo } = navigation.params;
    const cycleSync = getCycleSync(connectedMac, loginInfo.userVO.userId);
    super({ ...getCurrentMonth(), selectedDay: getToday(), cycle: cycleSync.cycle });
    this.cycleSync = cycleSync;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack, editDateTime: this._onEditDateTime });
    this.addCleanup(this.cycleSync.store.subscribe((cycle) => this.setState({ cycle })));
    this.listen('FemaleConfigEvent', (config) => void this.cycleSync.onWatchReport(config));
    this.listen('NewDay', ({ previousDayStart }) => {
      if (this.state.selectedDay === timestampToDay(previousDayStart))
        this.setState({ ...getCurrentMonth(), selectedDay: getToday() });
    });
    void this.cycleSync.refresh();
  }

  selectDay = (selectedDay: DayNumber): void => this.setState({ selectedDay });

  _MonthChangeSelect = (year: number, month: number): void =>
    this.setState({ year, month, selectedDay: getSameDayInMonth({ year, month }, this.state.selectedDay) });

  _onRecordButtonClick = (): void => {
    const { cycle, selectedDay } = this.state;
    const toggleMark = createMarkToggle(selectedDay, cycle.marks, cycle.config.period);
    void this.cycleSync.updateCycle('marks', (current) => ({ ...current, marks: toggleMark(current.marks) }));
  };

  _onEditDateTime = (): void =>
    this.navigation.navigate('monthSelectScreen', {
      mac: this.cycleSync.mac,
      monthSelectCallBack: this._MonthChangeSelect,
    });

  openReminders = (): void =>
    this.navigation.navigate('femaleHealthNotifyScreen', {
      mac: this.cycleSync.mac,
      userId: this.cycleSync.userId,
    });

  openSettings = (): void => {
    const { loginInfo } = this.navigation.params;
    this.navigation.navigate('cycleSettingScreen', { mac: this.cycleSync.mac, loginInfo, isFirstUse: false });
  };

  private readonly _editBack = (): void => {
    const { cycleCallback, isCycleSettingPush } = this.navigation.params;
    cycleCallback?.();
    if (isCycleSettingPush) this.navigation.popToTop();
    else this.navigation.pop();
  };
}
