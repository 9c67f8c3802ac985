import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { WatchSetting } from '../../device/WatchSetting';
import { Strings } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { DeviceBaseEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { PairedState } from '../../platform/native/watchConnection';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTIFICATIONVALUE } from '../../platform/storageKeys';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { encodeSwitchTable, type IosNotifyItem, parseSwitchTable } from './iosNotifyItems';

export interface NotifyMessageParams {
  mac: string;
  pid: string;
  userId: string;
  pairInfo: PairedState;
}

declare module '../../app/navigation/types' {
  interface Routes {
    notifyMessageScreen: NotifyMessageParams;
  }
}

export interface NotifyMessageState {
  /** State of the main switch: whether the watch receives notifications at all. */
  toggle: boolean;
  /** Undefined until the watch has reported its switches. */
  listData?: readonly IosNotifyItem[];
  showTip: boolean;
}

/** The table of switches, as the watch reports it. */
type SwitchTable = Pick<DeviceBaseEvent, 'main' | 'single'>;

const MAIN_SWITCH_OFF = 2;

/** iOS: selects which notifications the watch shows. The iPhone sends all of them to a paired watch. */
export class NotifyMessageScreen extends ScreenModel<NotifyMessageState> {
  private pairInfo: PairedState;
  /** Whether the watch was paired before, or has received the default switches from this screen. */
  private areSwitchesInitialized: boolean;
  private readonly setting: WatchSetting<IosNotifyItem[]>;

  constructor(private readonly navigation: ScreenNavigation<NotifyMessageParams>) {
    const { mac, pairInfo } = navigation.params;
    super({ toggle: hasNotificationAccess(pairInfo), showTip: false });
    this.pairInfo = pairInfo;
    this.areSwitchesInitialized = pairInfo.isPaired;
    this.setting = new WatchSetting({
      mac,
      showValue: (listData) => this.setState({ listData }),
      readValue: async () => this.applySwitchTable(await this.requestSwitchTable()),
      writeValue: (items) => Iot.devicesManager.setMsgSwitch(mac, encodeSwitchTable(items), true),
      writeErrorKey: 'device_gallery_error',
      readErrorKey: 'device_gallery_error',
    });
  }

  override onMount(): void {
    this.listen('DeviceBaseEvent', (event) => {
      if (event.category === 'bleSynchronizeNotify' && event.pairInfo) {
        this.pairInfo = event.pairInfo;
        void this._onCheckIosNotificationState();
      } else if (event.category === 'ConfirmNotifySwitch' && this.pairInfo.ancsState) {
        this.setting.handleChangeOnWatch(this.applySwitchTable(event));
      }
    });
    void this._onCheckIosNotificationState();
  }

  /**
   * Sends the default switches in advance if the watch isn't paired yet, because a closed screen isn't notified of the
   * pairing.
   */
  override onUnmount(): void {
    super.onUnmount();
    void this.sendDefaultSwitches();
  }

  /**
   * Called when the user taps the main switch. It can only be changed in the system settings, so this starts the
   * pairing, reads missing switches again, or shows a tip.
   */
  _onChangeNotificationValue = (value: boolean): void => {
    if (value && !this.pairInfo.isPaired) void this._onShowBtConnectView();
    else if (this.state.toggle && !this.state.listData) void this.setting.read();
    else this.setState({ showTip: true });
  };

  closeTip = (): void => this.setState({ showTip: false });

  /** Switches the notifications of one source on or off. */
  _onChangeNotificationItemValue = async (value: boolean, position: number): Promise<void> => {
    if (!TouchFilter.filter()) {
      toastShort(Strings('click_too_fast'));
      return;
    }
    await this.setting.change((items) =>
      items.map((item, index) => (index === position ? { ...item, switchValue: value } : item)),
    );
    void StorageUtils.getInstance()._sava3(NOTIFICATIONVALUE, this.state.listData, null);
  };

  /** Shows the switches of a watch that has access to notifications. Otherwise, starts the pairing. */
  private async _onCheckIosNotificationState(): Promise<void> {
    await this.sendDefaultSwitches();
    this.setState({ toggle: hasNotificationAccess(this.pairInfo) });
    if (hasNotificationAccess(this.pairInfo)) await this.setting.read();
    else await this._onShowBtConnectView();
  }

  /** Makes iOS ask the user to pair the watch. iOS may report the pairing only later. */
  private async _onShowBtConnectView(): Promise<void> {
    const { mac } = this.navigation.params;
    try {
      await Iot.devicesManager.setMsgSwitch(mac, '', false);
      this.pairInfo = await Iot.devicesManager.getDevicePairedState(mac);
      await this.sendDefaultSwitches();
      this.setting.handleChangeOnWatch(this.applySwitchTable(await this.requestSwitchTable()));
    } catch {
      log('pairing the watch failed');
    }
  }

  /**
   * Sends the default switches to a watch that has just been paired for the first time, unless some are already on. An
   * open screen waits until the watch is paired.
   */
  private async sendDefaultSwitches(): Promise<void> {
    if (this.areSwitchesInitialized || !(this.pairInfo.isPaired || this.isUnmounted)) return;
    this.areSwitchesInitialized = true;
    try {
      const { single } = await withTimeout(DEFAULT_TIMEOUT_MS, this.requestSwitchTable());
      if (single?.some((isOn) => Number(isOn) === 1)) return;
      const sendPromise = Iot.devicesManager.setMsgSwitch(this.navigation.params.mac, '', true);
      await withTimeout(DEFAULT_TIMEOUT_MS, sendPromise);
    } catch {
      log('the default switches could not be sent');
    }
  }

  private async requestSwitchTable(): Promise<SwitchTable> {
    const table = await Iot.devicesManager.isNotificationOpenning(this.navigation.params.mac);
    if (typeof table !== 'object') throw new Error('The watch did not return its switches.');
    return table;
  }

  /** Shows the state of the main switch, and returns the other switches. */
  private applySwitchTable({ main, single = [] }: SwitchTable): IosNotifyItem[] {
    this.setState({ toggle: main !== MAIN_SWITCH_OFF });
    return parseSwitchTable(single);
  }
}

const hasNotificationAccess = ({ ancsState, isPaired }: PairedState) => ancsState && isPaired;

const log = (message: string) => ConsoleLog._onConsoleLog('NotifyMessageScreen', message);
