import type { MaybeJson } from './nativeResults';
import type { StoredWatchRecord } from './phoneServices';
import type { PhonePermission } from './SystemServices';
import type { WatchUserConfig } from './watchSettings';

/** Single steps of adding a watch to the account. `bindDevicePresence` performs all of them. */
type BindingStep =
  | 'setR1AndR1Sign'
  | 'sendR1AndSign'
  | 'setKeyAndSessionKey'
  | 'sendR2CheckResult'
  | 'sendAuthRequest'
  | 'sendAuthResult'
  | 'bindDevice';

/** Further operations on the watch that no screen uses. */
export interface UnusedWatchOperations extends Record<BindingStep, (mac: string) => Promise<unknown>> {
  pairingDevice(mac: string): Promise<unknown>;
  removePairingDevice(mac: string): Promise<unknown>;
  /** Whether the phone has the key of a watch that was added to the account. */
  checkDbStoreK1(mac: string): Promise<boolean>;
  /** Returns the text of the QR code with which the watch can be added. */
  getQrcodeInfo(mac: string): Promise<string>;
  getColors(mac: string): Promise<MaybeJson<string[]>>;
  unRegisterReceiver(): Promise<unknown>;

  saveUserConfig(config: WatchUserConfig, userId: string): Promise<unknown>;
  /** Returns all switches of the watch, by their keys. */
  getDeviceConfig(mac: string): Promise<MaybeJson<WatchUserConfig>>;
  /** Turns the watch's remote control for the phone's camera on or off. */
  openOrCloseCamera(mac: string, on: boolean): Promise<unknown>;
  switchOpenCamera(mac: string, on: boolean): Promise<unknown>;
  setVitalityScoreMonitor(mac: string, on: boolean): Promise<unknown>;
  getVitalityScoreMonitor(mac: string): Promise<MaybeJson<string[]>>;

  setPhoneSportData(...values: string[]): Promise<unknown>;
  /** Resolves to the location as JSON, or to null if there is no GPS fix. */
  getCurrentLocation(): Promise<string | null>;
  startUpdateHeading(): Promise<unknown>;
  stopUpdateHeading(): Promise<unknown>;
}

/** Further operations on the phone that no screen uses. */
export interface UnusedPhoneOperations {
  updateExeciseDatas(records: StoredWatchRecord[]): Promise<unknown>;
  initGoogleFit(): Promise<unknown>;
  saveStravaCode(code: string): Promise<unknown>;
  getPhoneIs12Hour(): Promise<boolean>;
  setBar(isLight: boolean): Promise<unknown>;
  stopGetMusic(): Promise<unknown>;
  /** Both return whether the push connection is open. */
  openMqttRequest(): Promise<boolean>;
  isMqttRequest(): Promise<boolean>;
  hasPermission(name: PhonePermission): Promise<boolean>;
  requestPermission(name: PhonePermission): Promise<boolean>;
}
