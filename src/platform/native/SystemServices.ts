import type { EventSubscription } from '../events';

/** By Android's names; the last four are asked for on iOS only. */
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

/** "blocked": the system does not ask the user again. */
export type PermissionStatus = 'granted' | 'denied' | 'blocked' | 'limited' | 'unavailable';

export type PermissionStatuses = Partial<Record<PhonePermission, PermissionStatus>>;

export interface InstalledAppInfo {
  packageName: string;
  appName: string;
  versionName: string;
  /** Base64 text of a PNG picture. */
  icon: string;
}

export interface SystemVoice {
  /** As "de-DE"; systems spell it in their own ways. */
  language: string;
  id: string;
}

/** Android's own speech; iOS speaks through the maker's layer. */
export interface TextToSpeech {
  voices(): Promise<SystemVoice[]>;
  /** `rate` 1 is the normal speed. */
  speak(text: string, options: { language?: string; voice?: string; rate: number }): void;
  stop(): void;
}

/** What the system under the app offers beside the maker's own modules. */
export interface SystemServices {
  checkPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses>;
  /** Asks the user for all of them in one go. */
  requestPermissions(names: readonly PhonePermission[]): Promise<PermissionStatuses>;
  /** Whether the app is away for a question of the system only. An iPhone's question leaves it where it is. */
  isPermissionPromptOpen(): boolean;
  /** Those that did not come with the phone. */
  installedApps(): Promise<InstalledAppInfo[]>;
  textToSpeech: TextToSpeech;
  /** Whether the phone has a way to the internet now. */
  isOnline(): Promise<boolean>;
  /** Called each time that the phone finds a way to the internet again. */
  onBackOnline(handler: () => void): EventSubscription;
  /** Codes that reach the camera without its preview, as from the panel beside a simulated phone. */
  onSimulatedQrCode(handler: (text: string) => void): EventSubscription;
}
