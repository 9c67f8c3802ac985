import type { ScreenNavigation } from '../../app/navigation/types';
import type { LoginInfo } from '../../cloud/loginInfo';
import { startOfDay } from '../../platform/dates/calendar';
import { ScreenModel } from '../../platform/ScreenModel';
import { type CycleKeeper, cycleKeeper } from './CycleKeeper';
import { unsetCycle, watchDate } from './cycleConfig';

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
}

/** The lengths that the cycle's prediction rests on, and its first settings. */
export class CycleSettingScreen extends ScreenModel<CycleSettingState> {
  private readonly keeper: CycleKeeper;
  private isStarting = false;

  constructor(private readonly navigation: ScreenNavigation<CycleSettingParams>) {
    const { mac, loginInfo, ...proposal } = navigation.params;
    const keeper = cycleKeeper(mac, loginInfo.userVO.userId);
    const values = proposal.isFirstUse ? unsetCycle : keeper.cycle.config;
    super({
      recentDate: proposal.recentDate ?? '',
      isPredictionOpen: proposal.isPredictionSwitchOpen ?? values.isPredictionOpen,
      period: proposal.period ?? values.period,
      cyclePeriod: proposal.cycle ?? values.cyclePeriod,
    });
    this.keeper = keeper;
  }

  override open(): void {
    if (this.navigation.params.isFirstUse) return;
    this.untilClosed(
      this.keeper.store.subscribe(({ config: { isPredictionOpen, period, cyclePeriod } }) =>
        this.setState({ isPredictionOpen, period, cyclePeriod }),
      ),
    );
  }

  _onCycleItemClick = (edited: CycleSettingState['edited']): void => this.setState({ edited });
  closePicker = (): void => this.setState({ edited: undefined });

  chooseDay = (recentDate: string): void => this.setState({ recentDate });

  _onChangeValue = (days: string): void => {
    const { edited } = this.state;
    if (edited === 'period' || edited === 'cyclePeriod') this.change({ [edited]: Number(days) });
  };

  _onSwitchChange = (isPredictionOpen: boolean): void => this.change({ isPredictionOpen });

  private change(change: Partial<CycleValues>): void {
    if (this.navigation.params.isFirstUse) this.setState(change);
    else void this.write(change);
  }

  private write(change: Partial<CycleValues & { cycleStartDate: string }>): Promise<boolean> {
    return this.keeper.change('settings', ({ config, marks }) => ({
      config: { ...config, ...change },
      marks,
    }));
  }

  _updateAllConfigToWatch = async (): Promise<void> => {
    if (this.isStarting) return;
    this.isStarting = true;
    const { isPredictionOpen, period, cyclePeriod, recentDate } = this.state;
    const cycleStartDate = watchDate(startOfDay(recentDate));
    const isTaken = await this.write({
      ...unsetCycle,
      isPredictionOpen,
      period,
      cyclePeriod,
      cycleStartDate,
    });
    this.isStarting = false;
    if (!isTaken || this.isClosed) return;

    const { mac: connectedMac, loginInfo, userInfo, onCycleConfigChange } = this.navigation.params;
    this.navigation.replace('femaleHealthScreen', {
      loginInfo,
      userInfo,
      connectedMac,
      isCycleSettingPush: true,
    });
    onCycleConfigChange?.();
  };
}
