import type { ScreenNavigation } from '../../app/navigation/types';
import type { FemalePhoneNotifyConfig } from '../../platform/cache/recordTypes';
import { DataCache } from '../../platform/DataCache';
import { ScreenModel } from '../../platform/ScreenModel';
import { type CycleKeeper, cycleKeeper } from './CycleKeeper';
import type { CycleSettings } from './cycleConfig';

export interface FemaleHealthNotifyParams {
  mac: string;
  userId: number;
}

declare module '../../app/navigation/types' {
  interface Routes {
    femaleHealthNotifyScreen: FemaleHealthNotifyParams;
  }
}

export type ReminderSide = 'phone' | 'watch';

/** What the reminders come ahead of, in the order of their rows. */
export const events = [
  { title: 'period_notification', phone: 'daysBeforeCycle', watch: 'cycleStartNotifyBefore' },
  { title: 'ovulation_notification', phone: 'daysBeforeOvulation', watch: 'ovulationStartNotifyBefore' },
  { title: 'fertile_period_notification', phone: 'daysBeforeFertile', watch: 'fertileStartNotifyBefore' },
] as const;

export type ReminderEvent = (typeof events)[number];

interface FemaleHealthNotifyState {
  phone: FemalePhoneNotifyConfig;
  watch: CycleSettings;
  /** The row whose days are being chosen. */
  edited?: { side: ReminderSide; event: ReminderEvent };
}

/** How long ahead the phone and the watch remind of what is predicted. */
export class FemaleHealthNotifyScreen extends ScreenModel<FemaleHealthNotifyState> {
  private readonly keeper: CycleKeeper;

  constructor({ params: { mac, userId } }: ScreenNavigation<FemaleHealthNotifyParams>) {
    const keeper = cycleKeeper(mac, userId);
    super({ phone: DataCache.getInstance().femaleHealthPhoneNotifyConfig, watch: keeper.cycle.config });
    this.keeper = keeper;
  }

  override onMount(): void {
    this.addCleanup(this.keeper.store.subscribe(({ config }) => this.setState({ watch: config })));
  }

  _onPhoneSwitchChange = (isPhoneNotifyOpen: boolean): void => this.changePhone({ isPhoneNotifyOpen });

  _onWatchSwitchChange = (notifySwitch: boolean): void => this.changeWatch({ notifySwitch });

  _onSettingItemClick = (side: ReminderSide, event: ReminderEvent): void =>
    this.setState({ edited: { side, event } });

  closePicker = (): void => this.setState({ edited: undefined });

  _onChangeValue = (days: string): void => {
    const { edited } = this.state;
    if (edited?.side === 'phone') this.changePhone({ [edited.event.phone]: Number(days) });
    if (edited?.side === 'watch') this.changeWatch({ [edited.event.watch]: Number(days) });
  };

  private changePhone(change: Partial<FemalePhoneNotifyConfig>): void {
    const phone = { ...this.state.phone, ...change };
    const cache = DataCache.getInstance();
    cache.femaleHealthPhoneNotifyConfig = phone;
    cache.saveFemaleNotifyConfig(phone);
    this.setState({ phone });
    this.keeper.remind();
  }

  private changeWatch(change: Partial<CycleSettings>): void {
    void this.keeper.change('watchReminders', (cycle) => ({
      ...cycle,
      config: { ...cycle.config, ...change },
    }));
  }
}
