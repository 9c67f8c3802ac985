import type { ScreenNavigation } from '../app/navigation/types';
import { toastHidden, toastShort } from '../app/widgets/toast';
import type { LoginInfo } from '../cloud/loginInfo';
import { ProductInfoManager } from '../cloud/ProductInfoManager';
import {
  BindFailType,
  ConnectDevicePresence,
  FAILURE_MESSAGE_KEYS,
  PEER_REMOVED,
} from '../device/ConnectDevicePresence';
import { DeviceBindPresence } from '../device/DeviceBindPresence';
import { createBindParams } from '../device/presence/connectParams';
import { Strings } from '../i18n/lookup';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { NativeFailure } from '../platform/native/nativeResults';
import { ScreenModel } from '../platform/ScreenModel';
import { sendCommonSports } from './commonSports';

const PRODUCT_FOUND_PERCENT = 5;
const DONE_PERCENT = 100;

const START_DELAY_MS = 400;
const DONE_DELAY_MS = 600;
const FAILURE_DELAY_MS = 1000;
const NO_PRODUCT_DELAY_MS = 2000;

export interface DeviceAddParams {
  mac: string;
  pid: string | number;
  color: string;
  loginInfo: LoginInfo;
  /** Whether the watch is already in the account. */
  isBound: boolean;
  /** Called once when the screen closes. `message` is set if the user has to remove the old pairing from the phone. */
  connectCallback(mac: string, isBound: boolean, pid: string, isAdded: boolean, message?: string): void;
}

declare module '../app/navigation/types' {
  interface Routes {
    deviceAddScreen: DeviceAddParams;
  }
}

interface DeviceAddState {
  /** Progress in percent. */
  real_progress: number;
  /** Whether the watch has been added. The screen then shows a button to finish. */
  addFlag: boolean;
}

/** Connects a watch and adds it to the user's account. */
export class DeviceAddScreen extends ScreenModel<DeviceAddState> {
  private readonly watch: { mac: string; pid: string; color: string };
  private readonly presence = ConnectDevicePresence.getInstance();
  private isAdded = false;
  private isClosed = false;

  constructor(
    private readonly navigation: ScreenNavigation,
    private readonly params: DeviceAddParams,
  ) {
    super({ real_progress: 0, addFlag: false });
    const { mac, pid, color } = params;
    this.watch = { mac, pid: String(pid), color };
  }

  override onMount(): void {
    // The message that the watch is being reset no longer applies.
    toastHidden();
    this.presence.onBindingStarted(this.watch.mac);
    this.navigation.setParams({ back: this._editBack });
    void this.findProductAndAddWatch();
  }

  /** Cancels adding the watch, e.g. if the session ends and the screen is closed. */
  override onUnmount(): void {
    this._editBack();
    super.onUnmount();
  }

  /**
   * Closes the screen. If the watch hasn't been added yet, the phone stops adding it. Called by the header, the back
   * key and the button at the end.
   */
  _editBack = (): void => {
    if (this.isClosed) return;
    if (!this.isAdded) Iot.devicesManager.cancelAddTask(this.watch.mac).catch(() => {});
    this.closeScreen();
  };

  private async findProductAndAddWatch(): Promise<void> {
    const product = await ProductInfoManager._findProduct(this.watch.pid);
    if (this.isClosed) return;
    if (!product) {
      toastShort(Strings('not_find_pid'));
      this.runAfter(NO_PRODUCT_DELAY_MS, () => this.closeScreen());
      return;
    }
    this.setState({ real_progress: PRODUCT_FOUND_PERCENT });
    Iot.devicesManager.disConnectAllDevice().catch(() => {});
    this.runAfter(START_DELAY_MS, () => this.addWatchToAccount(String(product.type)));
  }

  private async addWatchToAccount(productType: string): Promise<void> {
    if (this.isClosed) return;
    const { loginInfo, isBound } = this.params;
    const { mac } = this.watch;
    try {
      await DeviceBindPresence.getInstance()._startBindDevicePresence(
        mac,
        createBindParams(this.watch, loginInfo, { type: productType, isBound }),
        {
          onProgress: (real_progress) => !this.isAdded && this.setState({ real_progress }),
          onStep: ({ category }) => log(`${mac}: ${category}`),
        },
      );
    } catch (error) {
      this.onFailure(error as NativeFailure);
      return;
    }
    if (!this.isClosed) this.onWatchAdded();
  }

  private onWatchAdded(): void {
    const { presence } = this;
    const { mac, pid } = this.watch;
    this.isAdded = true;
    presence.addAccountWatch(this.watch);
    presence.onBindingEnded(true);
    presence._onDeviceConnected(mac, pid);
    presence._getSortDeviceList(0, () => {});
    appEvents.emit('ConnectEvent', { mac, connected: true, pid });
    void sendCommonSports(this.watch);
    this.runAfter(DONE_DELAY_MS, () => this.setState({ addFlag: true, real_progress: DONE_PERCENT }));
  }

  private onFailure({ code, message }: NativeFailure): void {
    log(`${this.watch.mac} was not added: ${code} ${message}`);
    if (this.isClosed) return;
    const isPairingRemoved =
      Number.parseInt(code, 10) === BindFailType.peerRemove && message === PEER_REMOVED;
    // The device tab also shows this error, but only if it has been opened before.
    toastShort(Strings(FAILURE_MESSAGE_KEYS.find((key) => key === message) ?? 'connect_fail'));
    this.runAfter(FAILURE_DELAY_MS, () => this.closeScreen(isPairingRemoved ? PEER_REMOVED : undefined));
  }

  private closeScreen(message?: string): void {
    if (this.isClosed) return;
    this.isClosed = true;
    const { mac, pid } = this.watch;
    this.presence.onBindingEnded(this.isAdded);
    this.params.connectCallback(mac, this.params.isBound, pid, this.isAdded, message);
    this.navigation.pop();
  }
}

function log(message: string): void {
  ConsoleLog._onConsoleLog('DeviceAddScreen', message);
}
