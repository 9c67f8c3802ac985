import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import {
  type AccountDeviceItem,
  AddDeviceType,
  ConnectDevicePresence,
  isSameWatch,
} from '../../device/ConnectDevicePresence';
import { WatchSettings } from '../../device/enumerations';
import { showModalToConfirmPermission } from '../../device/permissions/permissionDialogs';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

export interface WatchSearchState {
  sheetStatus: 'closed' | 'open' | 'closing';
  isSearching: boolean;
  /** The found watches, in the order in which they were found. */
  resultDevices: AccountDeviceItem[];
  /** Distance by which the sheet slides down. */
  changeModelY: number;
}

const CLOSED_STATE: WatchSearchState = {
  sheetStatus: 'closed',
  isSearching: false,
  resultDevices: [],
  changeModelY: 0,
};

const SLIDE_DURATION_MS = 300;
/** Time until the sheet is closed and can be opened again. */
const CLOSING_DURATION_MS = 400;

interface SearchTab extends Pick<ScreenModel<object>, 'clock' | 'addCleanup'> {
  readonly navigation: ScreenNavigation;
}

/** Searches for watches nearby and lets the user add one. Exists as long as its tab. */
export class WatchSearch extends ScreenModel<WatchSearchState> {
  private readonly presence = ConnectDevicePresence.getInstance();
  private readonly navigation: ScreenNavigation;
  /**
   * Identifies the current search. Each search has its own object, so that the end of an older search can be ignored.
   */
  private currentSearchToken = {};
  private cancelTimer = () => {};

  constructor(tab: SearchTab) {
    super(CLOSED_STATE, tab.clock);
    this.navigation = tab.navigation;
    tab.addCleanup(() => this.onUnmount());
  }

  /** Opens the sheet at once. The search starts when `bluetoothIdlePromise` resolves. */
  readonly openSheet = async (bluetoothIdlePromise?: Promise<unknown>): Promise<void> => {
    const isBluetoothOn = await Iot.devicesManager.getBleSwitchStatus().catch(() => false);
    if (this.isUnmounted || !this.navigation.isFocused()) return;
    if (!isBluetoothOn) return toastShort(Strings('turnon_bluetooth'));
    if (this.state.sheetStatus !== 'closed') return;
    const searchToken = {};
    this.currentSearchToken = searchToken;
    this.setState({ sheetStatus: 'open', isSearching: true });
    await bluetoothIdlePromise;
    if (this.currentSearchToken === searchToken) this.startSearch();
  };

  readonly startSearch = (): void => {
    const searchToken = {};
    this.currentSearchToken = searchToken;
    this.setState({ isSearching: true, resultDevices: [] });
    this.presence._onStartScanDeviceList(AddDeviceType.scanDeviceList, this.onWatchFound, () => {
      if (this.currentSearchToken === searchToken) this.setState({ isSearching: false });
    });
  };

  private readonly onWatchFound = (foundWatch: AccountDeviceItem): void => {
    const { resultDevices } = this.state;
    if (resultDevices.some(({ mac }) => isSameWatch(mac, foundWatch.mac))) return;
    this.setState({ resultDevices: [...resultDevices, foundWatch] });
  };

  // Closing the sheet

  /** Slides the sheet down, after a tap on it or a drag, and then closes it. */
  readonly slideSheetDown = (): void => {
    this.setState({ changeModelY: WINDOW_HEIGHT });
    this.cancelTimer = this.runAfter(SLIDE_DURATION_MS, this.closeSheet);
  };

  readonly closeSheet = (): void => {
    if (this.state.sheetStatus !== 'open') return;
    this.stopSearch();
    this.setState({ sheetStatus: 'closing' });
    this.cancelTimer = this.runAfter(CLOSING_DURATION_MS, () => this.setState(CLOSED_STATE));
  };

  /** Closes the sheet without an animation. Otherwise it would be visible during the transition to the next screen. */
  readonly closeSheetImmediately = (): void => {
    this.cancelTimer();
    if (this.state.sheetStatus === 'open') this.stopSearch();
    this.setState(CLOSED_STATE);
  };

  readonly addWatch = ({ mac, pid, color }: AccountDeviceItem): void => {
    ConsoleLog._onConsoleLog('WatchSearch', `selected watch ${mac}, pid ${pid}`);
    this.closeSheetImmediately();
    this.presence._onDeviceBounded(mac, pid, color);
  };

  /** Opens the scanner for QR codes. On Android, the app first explains why it needs the camera. */
  readonly openScanner = async (): Promise<void> => {
    if (phone.os === 'android') {
      const explanation = StringsWithParams('needs_camera_permission', { s: WatchSettings.app_name });
      const explanationResult = await showModalToConfirmPermission(['camera'], explanation).catch(
        () => 'declined',
      );
      if (explanationResult === 'declined') return;
    }
    if (this.isUnmounted) return;
    this.closeSheetImmediately();
    this.navigation.navigate('Scan', {
      onQrCodeCallback: (text: string) => void this.presence._onQrcodeAddDevice(text),
    });
  };

  private stopSearch(): void {
    this.currentSearchToken = {};
    Iot.devicesManager.cancelScan();
    this.presence._onScanEventEmitterRelease();
  }
}
