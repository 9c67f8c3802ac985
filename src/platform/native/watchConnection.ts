export interface ReconnectParams {
  jwtToken: string;
  vmtoken: string;
  vmKeyId: string;
  pid: string;
  userId: string;
  color: string;
  baseUrl: string;
}

export interface DeviceBindParams extends ReconnectParams {
  /** The product type. */
  type: string;
  clientId: string;
  placeId: string;
  isBound: boolean;
}

export interface PairedState {
  isPaired: boolean;
  ancsState: boolean;
}

/** Scanning, binding and the link itself. */
export interface WatchConnectionOperations {
  /** Finds one watch, or any with the empty text. Resolves JSON text of the found list. */
  scanBLEDevice(mac: string): Promise<string>;
  cancelScan(): void;
  connectBleDevice(mac: string): Promise<unknown>;
  getBleSwitchStatus(): Promise<boolean>;
  isGpsEnabled(): Promise<boolean>;
  isDeviceConnect(mac: string): Promise<boolean>;
  isDeviceConnecting(): Promise<boolean>;
  /** Resolves JSON text of a list of MAC addresses, on both systems. */
  getAllConnectedDevice(): Promise<string>;
  /** The message of a failure is "device_bound" when another account has the watch, "user_disagreen" after a no on it. */
  bindDevicePresence(mac: string, params: DeviceBindParams): Promise<unknown>;
  reConnectDevicePresence(mac: string, params: ReconnectParams): Promise<unknown>;
  cancelAddTask(mac: string): Promise<unknown>;
  cancelConnectProgress(mac: string): Promise<unknown>;
  disConnectDevice(mac: string): Promise<unknown>;
  disConnectAllDevice(): Promise<unknown>;
  onDestory(): Promise<unknown>;
  unBindDevice(mac: string): Promise<unknown>;
  getDevicePairedState(mac: string): Promise<PairedState>;
  resetDevice(mac: string): Promise<unknown>;
}
