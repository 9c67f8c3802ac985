import type { ConnectEvent } from '../../platform/eventPayloads';

export enum ConnectState {
  disConnect = 0,
  connected = 1,
  connecting = 2,
  /** Used only by the device tab, to animate its card while reconnecting. */
  clickAnunated = 3,
}

/** The types of a "ConnectPresenceEvent". */
export enum ConnectListerType {
  boundSuccess = 'boundSuccess',
  boundFail = 'boundFail',
  deviceConnectState = 'deviceConnectState',
  connectAnimated = 'connectAnimated',
  pushAddScreen = 'pushAddScreen',
}

/** The reasons to search for a watch. */
export enum AddDeviceType {
  autoConnect = 0,
  scanDeviceList = 1,
  qrCodeBindDevice = 2,
}

/** Error codes of the native modules after a failed binding or reconnection. */
export enum BindFailType {
  other = 0,
  disconnect = 1,
  connected = 2,
  bluetoothOff = 3,
  bluetoothOn = 4,
  peerRemove = 5,
}

/**
 * The error message if the watch has deleted the pairing but the phone hasn't. The user has to delete it in the phone's
 * settings, too.
 */
export const PEER_REMOVED = 'Peer_removed_pairing_information';

/** Error messages of a failed binding that are translation keys. */
export const FAILURE_MESSAGE_KEYS = [PEER_REMOVED, 'device_bound', 'user_disagreen'] as const;

/** Identifies the watch to connect to. */
export interface WatchIdentity {
  mac: string;
  /** Product ID, as a decimal string. */
  pid: string;
  /** Colour code with two characters. */
  color: string;
}

/** A watch in a list, either of the user's watches or of search results. */
export interface AccountDeviceItem extends WatchIdentity {
  icon: string;
  title: string;
  type: string | number;
  nickName: string;
  isConnect: boolean;
}

export interface ColorImage {
  tag: string;
  img: string;
}

/** Whether the watch is connected. Some phones report "false" as a string. */
export function isConnectedEvent({ connected }: ConnectEvent): boolean {
  return Boolean(connected) && connected !== 'false';
}

/** Compares MAC addresses without regard to upper and lower case. */
export function isSameWatch(firstMac: string, secondMac: string): boolean {
  return firstMac.toLowerCase() === secondMac.toLowerCase();
}
