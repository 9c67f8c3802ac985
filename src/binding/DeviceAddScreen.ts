import { AppState } from 'react-native';
import type { ScreenNavigation } from '../app/navigation/types';
import { toastHidden, toastShort } from '../app/widgets/toast';
import type { LoginInfo } from '../cloud/loginInfo';
import { ProductInfoManager } from '../cloud/ProductInfoManager';
import {
  BindFailType,
  ConnectDevicePresence,
  FAILURE_MESSAGE_KEYS,
  isSameWatch,
  PEER_REMOVED,
} from '../device/ConnectDevicePresence';
import { DeviceBindPresence } from '../device/DeviceBindPresence';
import { createBindParams } from '../device/presence/connectParams';
import { RestartableTimer } from '../device/presence/RestartableTimer';
import { Strings } from '../i18n/lookup';
import { ConsoleLog } from '../platform/ConsoleLog';
import type { Clock } from '../platform/clock';
import { appEvents } from '../platform/events';
import { Iot } from '../platform/native/Iot';
import type { NativeFailure } from '../platform/native/nativeResults';
import { ScreenModel } from '../platform/ScreenModel';
import { waitForForeground } from '../platform/waitForForeground';
import { sendCommonSports } from './commonSports';

const PRODUCT_FOUND_PERCENT = 5;
const DONE_PERCENT = 100;

const START_DELAY_MS = 400;
const DONE_DELAY_MS = 600;
const FAILURE_DELAY_MS = 1000;
const NO_PRODUCT_DELAY_MS = 2000;
/**
 * If the phone reports no progress for this time, adding a new watch has failed. The wearer has to confirm on the watch
 * within this time.
 */
const PROGRESS_TIMEOUT_MS = 180_000;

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
  private readonly isSameSession = this.presence.createSessionCheck();
  private readonly timeoutTimer = new RestartableTimer(this.clock, PROGRESS_TIMEOUT_MS);
  private isAdded = false;
  private isClosed = false;

  constructor(
    private readonly navigation: ScreenNavigation,
    private readonly params: DeviceAddParams,
    clock?: Clock,
  ) {
    super({ real_progress: 0, addFlag: false }, clock);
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
    if (!isBound) {
      this.presence.pendingRemovals.add(mac, true);
      this.timeoutTimer.start(() => this.onTimeout());
    }
    try {
      await DeviceBindPresence.getInstance()._startBindDevicePresence(
        mac,
        createBindParams(this.watch, loginInfo, { type: productType, isBound }),
        {
          onProgress: (real_progress) => {
            this.timeoutTimer.restart();
            if (!this.isAdded) this.setState({ real_progress });
          },
          onStep: ({ category }) => {
            log(`${mac}: ${category}`);
            // The connection is complete. So the watch stays, even if the app is closed before the phone responds.
            if (category === 'syncTime' && !this.isClosed) this.presence.pendingRemovals.delete(mac);
          },
        },
      );
      if (this.isClosed) throw new Error('The user has closed the screen.');
      this.onWatchAdded();
    } catch (error) {
      this.timeoutTimer.stop();
      if (this.shouldRetryOnReturn(error as NativeFailure)) {
        await waitForForeground();
        return this.addWatchToAccount(productType);
      }
      this.onFailure(error as NativeFailure);
      if (!isBound && this.isSameSession()) this.presence.watchRemovals.undoBinding(mac);
    }
  }

  /**
   * Closes the screen, because the phone has reported no progress for too long. If the user has closed it before, only
   * removes the watch from the account.
   */
  private onTimeout(): void {
    const { mac } = this.watch;
    log(`${mac} was not added: the phone does not respond`);
    if (!this.isClosed) toastShort(Strings('connect_fail'));
    this._editBack();
    void this.presence.watchRemovals.removeIfPending(mac);
  }

  /**
   * Whether to add the watch again when the user returns. This is for the watch in use after a reset, because the app
   * doesn't connect it before that. If there is a reason for the failure, such as the wearer's refusal, the user sees
   * it.
   */
  private shouldRetryOnReturn({ message }: NativeFailure): boolean {
    const isResetWatch = this.params.isBound && isSameWatch(this.watch.mac, this.presence.currentMac);
    const hasReason = FAILURE_MESSAGE_KEYS.some((key) => key === message);
    return isResetWatch && !hasReason && AppState.currentState === 'background';
  }

  private onWatchAdded(): void {
    const { presence } = this;
    const { mac, pid } = this.watch;
    this.isAdded = true;
    this.timeoutTimer.stop();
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
    // Now the watch can be removed from the account, and the previous one can be connected.
    this.presence.onBindingEnded(false);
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
