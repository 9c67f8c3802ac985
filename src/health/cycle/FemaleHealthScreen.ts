import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { LoginInfo } from '../../cloud/loginInfo';
import { toDate } from '../../platform/dates/calendar';
import { ScreenModel } from '../../platform/ScreenModel';
import type { CalendarParams } from '../../stats/calendar/CalendarButton';
import { getCurrentMonth, type Month } from '../../stats/calendar/monthGrid';
import { type CycleSync, getCycleSync } from './CycleSync';
import type { Cycle } from './cycleConfig';
import { createMarkToggle } from './cycleMarks';
import { getSameDayInMonth } from './dayItems';
import { dateToEpochDay, type EpochDay, getCurrentEpochDay } from './epochDays';

export interface FemaleHealthParams extends CalendarParams {
  loginInfo: LoginInfo;
  userInfo?: object;
  connectedMac: string;
  /** Called when the screen is closed. */
  cycleCallback?: () => void;
  isFirstUse?: boolean;
  /** Whether the first setup has opened this screen. The back button then skips the setup. */
  isCycleSettingPush?: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    femaleHealthScreen: FemaleHealthParams;
  }
}

export interface FemaleHealthState extends Month {
  cycle: Cycle;
  selectedDay: EpochDay;
}

/** Shows the cycle calendar, in which the user marks periods, and opens its settings. */
export class FemaleHealthScreen extends ScreenModel<FemaleHealthState> {
  private readonly cycleSync: CycleSync;

  constructor(private readonly navigation: ScreenNavigation<FemaleHealthParams>) {
    const { connectedMac, loginInfo } = navigation.params;
    const cycleSync = getCycleSync(connectedMac, loginInfo.userVO.userId);
    super({ ...getCurrentMonth(), selectedDay: getCurrentEpochDay(), cycle: cycleSync.cycle });
    this.cycleSync = cycleSync;
  }

  override onMount(): void {
    this.navigation.setParams({ back: this._editBack, editDateTime: this._onEditDateTime });
    this.addCleanup(this.cycleSync.store.subscribe((cycle) => this.setState({ cycle })));
    this.listen('FemaleConfigEvent', () => void this.cycleSync.refresh('sync_alarm_fail'));
    this.listen('NewDay', ({ previousDay }) => {
      if (this.state.selectedDay === dateToEpochDay(toDate(previousDay)))
        this.setState({ ...getCurrentMonth(), selectedDay: getCurrentEpochDay() });
    });
    void this.cycleSync.refresh('sync_alarm_fail');
  }

  selectDay = (selectedDay: EpochDay): void => this.setState({ selectedDay });

  /** Shows another month, and selects the same day in it. */
  _MonthChangeSelect = (year: number, month: number): void =>
    this.setState({ year, month, selectedDay: getSameDayInMonth({ year, month }, this.state.selectedDay) });

  /** Starts, ends or cancels a period on the selected day, depending on the text of the button. */
  _onRecordButtonClick = (): void => {
    // After the first tap, the button has another text, so a double tap would undo the change.
    if (!TouchFilter.filter(400, 'cycle mark')) return;
    const { cycle, selectedDay } = this.state;
    const toggleMark = createMarkToggle(selectedDay, cycle.marks, cycle.config.period);
    void this.cycleSync.updateCycle((current) => ({ ...current, marks: toggleMark(current.marks) }));
  };

  /** Opens the month picker. */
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

  /** Closes the screen. */
  private readonly _editBack = (): void => {
    const { cycleCallback, isCycleSettingPush } = this.navigation.params;
    cycleCallback?.();
    if (isCycleSettingPush) this.navigation.popToTop();
    else this.navigation.pop();
  };
}
