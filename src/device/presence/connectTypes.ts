import type { ConnectEvent } from '../../platform/eventPayloads';

export enum ConnectState {
  disConnect = 0,
  connected = 1,
  connecting = 2,
  /** Only the device tab's own: its card moves while it reconnects. */
  clickAnunated = 3,
}

/** What a "ConnectPresenceEvent" tells. */
export enum ConnectListerType {
  boundSuccess = 'boundSuccess',
  boundFail = 'boundFail',
  deviceConnectState = 'deviceConnectState',
  connectAnimated = 'connectAnimated',
  pushAddScreen = 'pushAddScreen',
}

/** Why a watch is looked for. */
export enum AddDeviceType {
  autoConnect = 0,
  scanDeviceList = 1,
  qrCodeBindDevice = 2,
}

/** The native layer's code of a failed bind or reconnect. */
export enum BindFailType {
  other = 0,
  disconnect = 1,
  connected = 2,
  bluetoothOff = 3,
  bluetoothOn = 4,
  peerRemove = 5,
}

/** The phone still has a pairing that the watch has removed: the user must make the phone forget it, too. */
export const PEER_REMOVED = 'Peer_removed_pairing_information';

/** Messages of a failed binding that are the keys of texts for the user. */
export const FAILURE_MESSAGE_KEYS = [PEER_REMOVED, 'device_bound', 'user_disagreen'] as const;

/** What it takes to connect a watch. */
export interface WatchIdentity {
  mac: string;
  /** Decimal text. */
  pid: string;
  /** Two characters. */
  color: string;
}

/** A watch of the account, or one found by a scan, as lists show it. */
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

/** Some phones tell the end of a link by a text. */
export function isConnectedEvent({ connected }: ConnectEvent): boolean {
  return Boolean(connected) && connected !== 'false';
}

/** MAC addresses come in both letter cases. */
export function isSameWatch(firstMac: string, secondMac: string): boolean {
  return firstMac.toLowerCase() === secondMac.toLowerCase();
}
