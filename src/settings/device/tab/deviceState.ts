import { type AccountDeviceItem, ConnectState } from '../../../device/ConnectDevicePresence';

/** What stands above the tab: one thing at a time. */
export type DeviceDialog = 'watches' | 'remove' | 'reset' | 'forgetPairing';

/** What the device tab draws. */
export interface DeviceState {
  /** The tab is the screen that the user sees. */
  isFocused: boolean;
  /** The account's watches. */
  listData: readonly AccountDeviceItem[];
  /** The shown watch. Commands go to it, and it need not be the one that the app keeps connected. */
  currentItem: AccountDeviceItem | undefined;
  /** How the link to the shown watch is coming on. Whether it stands is for `currentItem.isConnect` to say. */
  deviceConnectState: ConnectState;
  /** Percent; -1 until the connected watch has told. */
  battery: number;
  isCharging: boolean;
  /** Empty until the shown watch has told. */
  firmwareVersion: string;
  /** The cloud has newer firmware for it. */
  newVersionFlag: boolean;
  loading: boolean;
  /** How often the user has pulled the tab down. */
  refreshCount: number;
  dialog: DeviceDialog | undefined;
  /** The watch that "unbind" and "reset" are about, whichever the tab shows by the time of the answer. */
  dialogWatch: AccountDeviceItem | undefined;
  isRemovingWatch: boolean;
}

export const UNKNOWN_BATTERY = -1;

export const initialDeviceState: DeviceState = {
  isFocused: false,
  listData: [],
  currentItem: undefined,
  deviceConnectState: ConnectState.disConnect,
  battery: UNKNOWN_BATTERY,
  isCharging: false,
  firmwareVersion: '',
  newVersionFlag: false,
  loading: false,
  refreshCount: 0,
  dialog: undefined,
  dialogWatch: undefined,
  isRemovingWatch: false,
};
