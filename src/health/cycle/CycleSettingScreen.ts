import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { ScreenModel } from '../../platform/ScreenModel';
import { type CycleSync, getCycleSync } from './CycleSync';
import { type CycleSettings, defaultCycleConfig } from './cycleConfig';
import { addLatestPeriod } from './cycleMarks';
import { dateToEpochDay, epochDayToDate } from './epochDays';

/** The settings on which the prediction is based. */
interface PredictionSettings {
  isPredictionOpen: boolean;
  /** Lengths of the period and of the whole cycle in days. */
  period: number;
  cyclePeriod: number;
}

export interface CycleSettingParams {
  mac: string;
  loginInfo: LoginInfo;
  userInfo?: object;
  /** Whether the watch has no cycle settings yet. Nothing is sent until the user taps "Get started". */
  isFirstUse: boolean;
  // Suggested values for the first setup:
  /** First day of the latest period, "YYYY-MM-DD". */
  recentDate?: string;
  period?: number;
  cycle?: number;
  isPredictionSwitchOpen?: boolean;
  /** Called when the watch has stored its first settings. */
  onCycleConfigChange?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    cycleSettingScreen: CycleSettingParams;
  }
}

interface CycleSettingState extends PredictionSettings {
  /** First day of the latest period, "YYYY-MM-DD". Only used for the first setup. */
  recentDate: string;
  editedField?: 'recentDate' | 'period' | 'cyclePeriod';
  /** Whether the first settings are being sent to the watch. */
  isSavingSetup: boolean;
}

/** Edits the lengths on which the prediction is based. Before the first use, it also sets up the cycle. */
export class CycleSettingScreen extends ScreenModel<CycleSettingState> {
  private readonly cycleSync: CycleSync;
  private hasSelectedDay = false;

  constructor(private readonly navigation: ScreenNavigation<CycleSettingParams>) {
    const { mac, loginInfo, ...setupParams } = navigation.params;
    const cycleSync = getCycleSync(mac, loginInfo.userVO.userId);
    const initialValues = setupParams.isFirstUse ? defaultCycleConfig : cycleSync.cycle.config;
    super({
      recentDate: setupParams.recentDate ?? '',
      isPredictionOpen: setupParams.isPredictionSwitchOpen ?? initialValues.isPredictionOpen,
      period: setupParams.period ?? initialValues.period,
      cyclePeriod: setupParams.cycle ?? initialValues.cyclePeriod,
      isSavingSetup: false,
    });
    this.cycleSync = cycleSync;
  }

  override onMount(): void {
    const { isFirstUse } = this.navigation.params;
    if (isFirstUse) this.suggestLatestPeriod();
    this.addCleanup(
      this.cycleSync.store.subscribe(({ config: { isPredictionOpen, period, cyclePeriod } }) => {
        if (isFirstUse) this.suggestLatestPeriod();
        else this.setState({ isPredictionOpen, period, cyclePeriod });
      }),
    );
  }

  /** Suggests the latest marked period when another watch is set up for the same user. */
  private suggestLatestPeriod(): void {
    const latestMark = this.cycleSync.cycle.marks.at(-1);
    if (!latestMark || this.hasSelectedDay) return;
    this.setState({ recentDate: formatDate(epochDayToDate(latestMark.startDate), 'YYYY-MM-DD') });
  }

  /** Opens the picker of a row. */
  _onCycleItemClick = (editedField: CycleSettingState['editedField']): void => this.setState({ editedField });
  closePicker = (): void => this.setState({ editedField: undefined });

  selectDay = (recentDate: string): void => {
    this.hasSelectedDay = true;
    this.setState({ recentDate });
  };

  /** Applies the number of days that was selected in the picker. */
  _onChangeValue = (days: string): void => {
    const { editedField } = this.state;
    if (editedField === 'period' || editedField === 'cyclePeriod')
      this.updateSettings({ [editedField]: Number(days) });
  };

  /** Turns the prediction on or off. */
  _onSwitchChange = (isPredictionOpen: boolean): void => this.updateSettings({ isPredictionOpen });

  private updateSettings(changedSettings: Partial<PredictionSettings>): void {
    if (this.navigation.params.isFirstUse) this.setState(changedSettings);
    else void this.saveSettings(changedSettings);
  }

  private saveSettings(changedSettings: Partial<PredictionSettings>): Promise<boolean> {
    return this.cycleSync.updateCycle((cycle) => ({
      ...cycle,
      config: { ...cycle.config, ...changedSettings },
    }));
  }

  /** Sends the first settings to the watch, then opens the calendar. */
  _updateAllConfigToWatch = async (): Promise<void> => {
    const { isPredictionOpen, period, cyclePeriod, recentDate, isSavingSetup } = this.state;
    if (isSavingSetup) return;
    this.setState({ isSavingSetup: true });
    const config: CycleSettings = { ...defaultCycleConfig, isPredictionOpen, period, cyclePeriod };
    const startDay = dateToEpochDay(toDate(recentDate));
    const isSaved = await this.cycleSync.updateCycle(({ marks }) => ({
      config,
      startDay,
      marks: addLatestPeriod(marks, startDay, period),
    }));
    this.setState({ isSavingSetup: false });
    if (!isSaved) return;

    const { mac: connectedMac, loginInfo, userInfo, onCycleConfigChange } = this.navigation.params;
    if (!this.isUnmounted) {
      this.navigation.replace('femaleHealthScreen', {
        loginInfo,
        userInfo,
        connectedMac,
        isCycleSettingPush: true,
      });
    }
    onCycleConfigChange?.();
  };
}
