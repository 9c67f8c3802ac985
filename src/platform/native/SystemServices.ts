import type { EventSubscription } from '../events';

/** Permissions have the names that Android uses. The last four are only requested on iOS. */
export type PhonePermission =
  | 'ACCESS_FINE_LOCATION'
  | 'ACCESS_COARSE_LOCATION'
  | 'ACCESS_BACKGROUND_LOCATION'
  | 'BLUETOOTH_CONNECT'
  | 'BLUETOOTH_SCAN'
  | 'BODY_SENSORS'
  | 'ACTIVITY_RECOGNITION'
  | 'CAMERA'
  | 'READ_CONTACTS'
  | 'READ_CALL_LOG'
  | 'READ_PHONE_STATE'
  | 'READ_SMS'
  | 'RECEIVE_SMS'
  | 'READ_EXTERNAL_STORAGE'
  | 'WRITE_EXTERNAL_STORAGE'
  | 'BLUETOOTH'
  | 'LOCATION_WHEN_IN_USE'
  | 'LOCATION_ALWAYS'
  | 'PHOTO_LIBRARY';

/** "blocked" means that the system won't ask the user again. */
export type PermissionStatus = 'granted' | 'denied' | 'blocked' | 'limited' | 'unavailable';

export type PermissionStatuses = Partial<Record<PhonePermission, PermissionStatus>>;

export interface InstalledAppInfo {
  packageName: string;
  appName: string;
  versionName: string;
  /** PNG image, encoded in Base64. */
  icon: string;
}

export interface SystemVoice {
  /** Language such as "de-DE". The spelling differs between systems. */
  language: string;
  id: string;
}

/** Text-to-speech on Android. iPhones use the manufacturer's native module. */
export interface TextToSpeech {
  getVoices(): Promise<SystemVoice[]>;
  /** A `rate` of 1 is the normal speed. */
  speak(text: string, options: { language?: string; voice?: string; rate: number }): void;
  stop(): void;
}

/** Services of the phone's operating system that don't need the manufacturer's native modules. */
export interface SystemServices {
  checkPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses>;
  /** Requests all permissions together. */
  requestPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses>;
  /**
   * Whether Android has put the app into the background only to show a permission prompt. Always false on iPhones,
   * where prompts don't do that.
   */
  isPermissionPromptOpen(): boolean;
  /** Returns the apps that weren't preinstalled. */
  getInstalledApps(): Promise<InstalledAppInfo[]>;
  textToSpeech: TextToSpeech;
  /** Whether the phone is connected to the internet. */
  isOnline(): Promise<boolean>;
  /** Calls the handler each time the phone is connected to the internet again. */
  onBackOnline(handler: () => void): EventSubscription;
  /** Calls the handler for QR codes that the panel next to the simulated phone sends instead of the camera. */
  onSimulatedQrCode(handler: (text: string) => void): EventSubscription;
}
