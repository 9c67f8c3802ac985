import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import {
  type AccountDeviceItem,
  AddDeviceType,
  ConnectDevicePresence,
  isSameWatch,
} from '../../device/ConnectDevicePresence';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/explanations';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { height } from '../../platform/windowSize';

export interface WatchSearchState {
  sheet: 'closed' | 'open' | 'leaving';
  isSearching: boolean;
  /** In the order in which they were found. */
  resultDevices: AccountDeviceItem[];
  /** How far the sheet slides down. */
  changeModelY: number;
}

const CLOSED: WatchSearchState = { sheet: 'closed', isSearching: false, resultDevices: [], changeModelY: 0 };

const SLIDE_MS = 300;
/** Until the sheet has gone and may be opened anew. */
const CLOSING_MS = 400;

interface SearchOwner extends Pick<ScreenModel<object>, 'clock' | 'addCleanup'> {
  readonly navigation: ScreenNavigation;
}

/** Looks for watches near the phone, and lets the user choose the one to add. Lives as long as its tab. */
export class WatchSearch extends ScreenModel<WatchSearchState> {
  private readonly presence = ConnectDevicePresence.getInstance();
  private readonly navigation: ScreenNavigation;
  /** Another one for each search: the end of an older one means nothing. */
  private search = {};
  private cancelStep = () => {};

  constructor(tab: SearchOwner) {
    super(CLOSED, tab.clock);
    this.navigation = tab.navigation;
    tab.addCleanup(() => this.onUnmount());
  }

  /** The sheet opens at once; the search begins when the radio is free for it. */
  readonly show = async (whenFree?: Promise<unknown>): Promise<void> => {
    const isBluetoothOn = await Iot.devicesManager.getBleSwitchStatus().catch(() => false);
    if (this.isUnmounted || !this.navigation.isFocused()) return;
    if (!isBluetoothOn) return toastShort(Strings('turnon_bluetooth'));
    if (this.state.sheet !== 'closed') return;
    const search = {};
    this.search = search;
    this.setState({ sheet: 'open', isSearching: true });
    await whenFree;
    if (this.search === search) this.look();
  };

  readonly look = (): void => {
    const search = {};
    this.search = search;
    this.setState({ isSearching: true, resultDevices: [] });
    this.presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, this.onFound, () => {
      if (this.search === search) this.setState({ isSearching: false });
    });
  };

  private readonly onFound = (found: AccountDeviceItem): void => {
    const { resultDevices } = this.state;
    if (resultDevices.some(({ mac }) => isSameWatch(mac, found.mac))) return;
    this.setState({ resultDevices: [...resultDevices, found] });
  };

  // The ways out

  /** The sheet leaves downwards, as the finger that touched or dragged it. */
  readonly slideAway = (): void => {
    this.setState({ changeModelY: height });
    this.cancelStep = this.runAfter(SLIDE_MS, this.dismiss);
  };

  readonly dismiss = (): void => {
    if (this.state.sheet !== 'open') return;
    this.stop();
    this.setState({ sheet: 'leaving' });
    this.cancelStep = this.runAfter(CLOSING_MS, () => this.setState(CLOSED));
  };

  /** Another page comes: the sheet must not be seen through it. */
  readonly vanish = (): void => {
    this.cancelStep();
    if (this.state.sheet === 'open') this.stop();
    this.setState(CLOSED);
  };

  readonly choose = ({ mac, pid, color }: AccountDeviceItem): void => {
    ConsoleLog._onConsoleLog('WatchSearch', `chosen mac:${mac} pid:${pid}`);
    this.vanish();
    this.presence._onDeviceBounded(mac, pid, color);
  };

  /** Opens the scanner for the code of a watch, once the user knows why the app wants the camera. */
  readonly scanCode = async (): Promise<void> => {
    if (phone.kind === 'android') {
      const reason = StringsWithParams('needs_camera_permission', { s: WatchSettings.app_name });
      const answer = await showModalToConfirmPermission(['camera'], reason).catch(() => 'declined');
      if (answer === 'declined') return;
    }
    if (this.isUnmounted) return;
    this.vanish();
    this.navigation.navigate('Scan', {
      onQrCodeCallback: (text: string) => void this.presence._onQrcodeAddDevice(text),
    });
  };

  private stop(): void {
    this.search = {};
    Iot.devicesManager.cancelScan();
    this.presence._onScanEventEmitterRelease();
    this.presence._onCloseConnectInterval();
  }
}
