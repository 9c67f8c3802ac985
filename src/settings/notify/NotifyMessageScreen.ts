import type { ScreenNavigation } from '../../app/navigation/types';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { Strings } from '../../i18n/lookup';
import { announce } from '../../platform/announce';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { DeviceBaseEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { PairedState } from '../../platform/native/watchConnection';
import { ScreenModel } from '../../platform/ScreenModel';
import { StorageUtils } from '../../platform/StorageUtils';
import { NOTIFICATIONVALUE } from '../../platform/storageKeys';
import { _onGetDefaultDataList, type IosNotifyItem, switchText } from './iosNotifyItems';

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
  toggle: boolean;
  listData: readonly IosNotifyItem[];
  showTip: boolean;
}

/** How the watch reports its table. */
type SwitchTable = Pick<DeviceBaseEvent, 'main' | 'single'>;

const OFF = 2;

/** iOS: the phone hands its notices to a paired watch by itself, and the watch shows those that are chosen here. */
export class NotifyMessageScreen extends ScreenModel<NotifyMessageState> {
  private pairInfo: PairedState;

  constructor(private readonly navigation: ScreenNavigation<NotifyMessageParams>) {
    super({ toggle: true, listData: _onGetDefaultDataList(), showTip: false });
    this.pairInfo = navigation.params.pairInfo;
  }

  override open(): void {
    this.listen('DeviceBaseEvent', (event) => {
      if (event.category === 'bleSynchronizeNotify' && event.pairInfo) {
        this.pairInfo = event.pairInfo;
        void this._onCheckIosNotificationState();
      } else if (event.category === 'ConfirmNotifySwitch' && this.pairInfo.ancsState) {
        this._onGetIosSingleNotification(event);
      }
    });
    void this._onCheckIosNotificationState();
  }

  /** Only the system's own settings can turn it: the switch follows them. */
  _onChangeNotificationValue = (value: boolean): void => {
    if (value && !this.pairInfo.isPaired) void this._onShowBtConnectView();
    else this.setState({ showTip: true });
  };

  closeTip = (): void => this.setState({ showTip: false });

  _onChangeNotificationItemValue = (value: boolean, position: number): void => {
    if (!TouchFilter.filter()) {
      announce(Strings('click_too_fast'));
      return;
    }
    this.turn(position, value);
    Iot.devicesManager.setMsgSwitch(this.mac, switchText(this.state.listData), true).catch(() => {
      this.turn(position, !value);
      announce(Strings('device_gallery_error'));
    });
  };

  private turn(position: number, switchValue: boolean): void {
    const listData = this.state.listData.map((item, index) =>
      index === position ? { ...item, switchValue } : item,
    );
    this.setState({ listData });
    void StorageUtils.getInstance()._sava3(NOTIFICATIONVALUE, listData, null);
  }

  private get mac(): string {
    return this.navigation.params.mac;
  }

  private async _onCheckIosNotificationState(): Promise<void> {
    const { ancsState, isPaired } = this.pairInfo;
    this.setState({ toggle: ancsState && isPaired });
    if (!ancsState || !isPaired) return this._onShowBtConnectView();
    try {
      const table = await Iot.devicesManager.isNotificationOpenning(this.mac);
      if (typeof table === 'object') this._onGetIosSingleNotification(table);
    } catch {
      log('the watch did not tell its switches');
    }
  }

  /** The system asks the user to pair; then the watch starts with what is usual. */
  private async _onShowBtConnectView(): Promise<void> {
    try {
      await Iot.devicesManager.setMsgSwitch(this.mac, '', false);
      const table = await Iot.devicesManager.setMsgSwitch(this.mac, '', true);
      if (table) this._onGetIosSingleNotification(table);
    } catch {
      log('the watch was not paired');
    }
  }

  private _onGetIosSingleNotification({ main, single = [] }: SwitchTable): void {
    this.setState({
      toggle: main !== OFF,
      listData: this.state.listData.map((item) => ({
        ...item,
        switchValue: Number(single[item.index]) === 1,
      })),
    });
  }
}

const log = (message: string) => ConsoleLog._onConsoleLog('NotifyMessageScreen', message);
