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
  /** Type of the product. */
  type: string;
  clientId: string;
  placeId: string;
  isBound: boolean;
}

export interface PairedState {
  isPaired: boolean;
  ancsState: boolean;
}

/** Finding watches, adding them to the account, and connecting them. */
export interface WatchConnectionOperations {
  /** Scans for one watch, or for all watches if `mac` is empty. Resolves to the list of results as JSON. */
  scanBLEDevice(mac: string): Promise<string>;
  cancelScan(): void;
  connectBleDevice(mac: string): Promise<unknown>;
  getBleSwitchStatus(): Promise<boolean>;
  isGpsEnabled(): Promise<boolean>;
  isDeviceConnect(mac: string): Promise<boolean>;
  isDeviceConnecting(): Promise<boolean>;
  /** Resolves to a list of MAC addresses as JSON. */
  getAllConnectedDevice(): Promise<string>;
  /**
   * Adds a watch to the account. If this fails, the error's message is "device_bound" if another account has the watch,
   * or "user_disagreen" if the wearer declined on the watch.
   */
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
