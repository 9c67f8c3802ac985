import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { formatDate, toDate } from '../../platform/dates/calendar';
import { ScreenModel } from '../../platform/ScreenModel';
import { type CycleKeeper, cycleKeeper } from './CycleKeeper';
import { type CycleSettings, unsetCycle } from './cycleConfig';
import { dateToDay, dayToDate } from './days';
import { withFirstDay } from './marks';

/** What the prediction rests on. */
interface CycleValues {
  isPredictionOpen: boolean;
  /** Days. */
  period: number;
  cyclePeriod: number;
}

export interface CycleSettingParams {
  mac: string;
  loginInfo: LoginInfo;
  userInfo?: object;
  /** The watch has no cycle settings yet: nothing leaves this page before "Get started". */
  isFirstUse: boolean;
  // What is proposed at the first use.
  /** "YYYY-MM-DD". */
  recentDate?: string;
  period?: number;
  cycle?: number;
  isPredictionSwitchOpen?: boolean;
  /** Called when the watch has got its first settings. */
  onCycleConfigChange?: () => void;
}

declare module '../../app/navigation/types' {
  interface Routes {
    cycleSettingScreen: CycleSettingParams;
  }
}

interface CycleSettingState extends CycleValues {
  /** The first day of the latest period, "YYYY-MM-DD": asked for at the first use only. */
  recentDate: string;
  edited?: 'recentDate' | 'period' | 'cyclePeriod';
  /** The watch is being given its first settings. */
  isStarting: boolean;
}

/** The lengths that the cycle's prediction rests on, and its first settings. */
export class CycleSettingScreen extends ScreenModel<CycleSettingState> {
  private readonly keeper: CycleKeeper;
  private hasChosenDay = false;

  constructor(private readonly navigation: ScreenNavigation<CycleSettingParams>) {
    const { mac, loginInfo, ...proposal } = navigation.params;
    const keeper = cycleKeeper(mac, loginInfo.userVO.userId);
    const values = proposal.isFirstUse ? unsetCycle : keeper.cycle.config;
    super({
      recentDate: proposal.recentDate ?? '',
      isPredictionOpen: proposal.isPredictionSwitchOpen ?? values.isPredictionOpen,
      period: proposal.period ?? values.period,
      cyclePeriod: proposal.cycle ?? values.cyclePeriod,
      isStarting: false,
    });
    this.keeper = keeper;
  }

  override onMount(): void {
    const { isFirstUse } = this.navigation.params;
    if (isFirstUse) this.proposeLatestMark();
    this.addCleanup(
      this.keeper.store.subscribe(({ config: { isPredictionOpen, period, cyclePeriod } }) => {
        if (isFirstUse) this.proposeLatestMark();
        else this.setState({ isPredictionOpen, period, cyclePeriod });
      }),
    );
  }

  /** Another watch is set up for a user who has marked periods before. */
  private proposeLatestMark(): void {
    const latest = this.keeper.cycle.marks.at(-1);
    if (!latest || this.hasChosenDay) return;
    this.setState({ recentDate: formatDate(dayToDate(latest.startDate), 'YYYY-MM-DD') });
  }

  _onCycleItemClick = (edited: CycleSettingState['edited']): void => this.setState({ edited });
  closePicker = (): void => this.setState({ edited: undefined });

  chooseDay = (recentDate: string): void => {
    this.hasChosenDay = true;
    this.setState({ recentDate });
  };

  _onChangeValue = (days: string): void => {
    const { edited } = this.state;
    if (edited === 'period' || edited === 'cyclePeriod') this.change({ [edited]: Number(days) });
  };

  _onSwitchChange = (isPredictionOpen: boolean): void => this.change({ isPredictionOpen });

  private change(change: Partial<CycleValues>): void {
    if (this.navigation.params.isFirstUse) this.setState(change);
    else void this.write(change);
  }

  private write(change: Partial<CycleValues>): Promise<boolean> {
    return this.keeper.change('settings', (cycle) => ({ ...cycle, config: { ...cycle.config, ...change } }));
  }

  _updateAllConfigToWatch = async (): Promise<void> => {
    const { isPredictionOpen, period, cyclePeriod, recentDate, isStarting } = this.state;
    if (isStarting) return;
    this.setState({ isStarting: true });
    const config: CycleSettings = { ...unsetCycle, isPredictionOpen, period, cyclePeriod };
    const startDay = dateToDay(toDate(recentDate));
    const isTaken = await this.keeper.change('settings', ({ marks }) => ({
      config,
      startDay,
      marks: withFirstDay(marks, startDay, period),
    }));
    this.setState({ isStarting: false });
    if (!isTaken) return;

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
