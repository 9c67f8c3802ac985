import { type AccountDeviceItem, ConnectState } from '../../../device/ConnectDevicePresence';

/** The sheet or dialog above the tab. Only one can be open at a time. */
export type DeviceDialog = 'watches' | 'remove' | 'reset' | 'forgetPairing';

export interface DeviceScreenState {
  /** Whether the tab is the screen that the user sees. */
  isFocused: boolean;
  /** The account's watches. */
  listData: readonly AccountDeviceItem[];
  /** The shown watch. Commands are sent to it, even if the app keeps another watch connected. */
  currentItem: AccountDeviceItem | undefined;
  /** Progress of connecting the shown watch. Only `currentItem.isConnect` says whether it's connected. */
  deviceConnectState: ConnectState;
  /** Battery level in percent, or -1 until the connected watch has sent it. */
  battery: number;
  isCharging: boolean;
  /** Empty until the shown watch has responded. */
  firmwareVersion: string;
  /** Whether the cloud has newer firmware for the shown watch. */
  newVersionFlag: boolean;
  /** Whether the list of watches is loading. */
  loading: boolean;
  /**
   * Whether a list has been loaded since the tab was opened and since a watch was added. Before that, an empty list
   * doesn't mean "no watches".
   */
  isListLoaded: boolean;
  /** How often the user has refreshed the tab. */
  refreshCount: number;
  dialog: DeviceDialog | undefined;
  /**
   * The watch that the open "remove" or "reset" dialog refers to, even if the tab has switched to another watch since.
   */
  dialogWatch: AccountDeviceItem | undefined;
  isRemovingWatch: boolean;
}

export const UNKNOWN_BATTERY = -1;

export const initialDeviceScreenState: DeviceScreenState = {
  isFocused: false,
  listData: [],
  currentItem: undefined,
  deviceConnectState: ConnectState.disConnect,
  battery: UNKNOWN_BATTERY,
  isCharging: false,
  firmwareVersion: '',
  newVersionFlag: false,
  loading: false,
  isListLoaded: false,
  refreshCount: 0,
  dialog: undefined,
  dialogWatch: undefined,
  isRemovingWatch: false,
};
