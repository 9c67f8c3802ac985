import type { MaybeJson } from './nativeResults';
import type { StoredWatchRecord } from './phoneServices';
import type { PhonePermission } from './SystemServices';
import type { WatchUserConfig } from './watchSettings';

/** The single steps of a binding: `bindDevicePresence` takes them by itself. */
type BindingStep =
  | 'setR1AndR1Sign'
  | 'sendR1AndSign'
  | 'setKeyAndSessionKey'
  | 'sendR2CheckResult'
  | 'sendAuthRequest'
  | 'sendAuthResult'
  | 'bindDevice';

/** What the native layer also offers for the watch. No screen calls these. */
export interface SpareWatchOperations extends Record<BindingStep, (mac: string) => Promise<unknown>> {
  pairingDevice(mac: string): Promise<unknown>;
  removePairingDevice(mac: string): Promise<unknown>;
  /** Whether the phone holds the key of a watch that it has bound. */
  checkDbStoreK1(mac: string): Promise<boolean>;
  /** The text of the code by which the watch is added. */
  getQrcodeInfo(mac: string): Promise<string>;
  getColors(mac: string): Promise<MaybeJson<string[]>>;
  unRegisterReceiver(): Promise<unknown>;

  saveUserConfig(config: WatchUserConfig, userId: string): Promise<unknown>;
  /** Every switch of the watch, by its key. */
  getDeviceConfig(mac: string): Promise<MaybeJson<WatchUserConfig>>;
  /** The watch as the remote control of the phone's camera. */
  openOrCloseCamera(mac: string, on: boolean): Promise<unknown>;
  switchOpenCamera(mac: string, on: boolean): Promise<unknown>;
  setVitalityScoreMonitor(mac: string, on: boolean): Promise<unknown>;
  getVitalityScoreMonitor(mac: string): Promise<MaybeJson<string[]>>;

  setPhoneSportData(...values: string[]): Promise<unknown>;
  /** JSON text, null without a fix. */
  getCurrentLocation(): Promise<string | null>;
  startUpdateHeading(): Promise<unknown>;
  stopUpdateHeading(): Promise<unknown>;
}

/** What the native layer also offers for the phone. No screen calls these. */
export interface SparePhoneOperations {
  updateExeciseDatas(records: StoredWatchRecord[]): Promise<unknown>;
  initGoogleFit(): Promise<unknown>;
  saveStravaCode(code: string): Promise<unknown>;
  getPhoneIs12Hour(): Promise<boolean>;
  setBar(isLight: boolean): Promise<unknown>;
  stopGetMusic(): Promise<unknown>;
  /** Both answer whether the push connection stands. */
  openMqttRequest(): Promise<boolean>;
  isMqttRequest(): Promise<boolean>;
  hasPermission(name: PhonePermission): Promise<boolean>;
  requestPermission(name: PhonePermission): Promise<boolean>;
}
