import {
  type HealthPermission,
  type HealthRecord,
  HealthSdkStatus,
} from '../../src/platform/native/RNIotHealthConnect';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';
import type { WatchUserConfig } from '../../src/platform/native/watchSettings';

/**
 * How the panel lets the phone travel; "as the workout" goes as fast as the sport that runs, also "without a fix", as
 * in a tunnel.
 */
export const MOVEMENTS = ['as the workout', 'not at all', 'with this machine', 'without a fix'] as const;
export type Movement = (typeof MOVEMENTS)[number];

/** How well the phone hears the satellites: how far off it may be in metres, and the level that iOS tells. */
export const GPS_SIGNALS = {
  good: { accuracy: 6, level: 2 },
  weak: { accuracy: 80, level: 1 },
  'too weak': { accuracy: 250, level: 0 },
} as const;
export type GpsSignal = keyof typeof GPS_SIGNALS;

/** What the phone itself remembers. */
export interface PhoneState {
  /** By which the cloud knows the phone. */
  clientId: string;
  maker: string;
  /** Whether the person grants what the app asks for. */
  isWilling: boolean;
  journey: Movement;
  signal: GpsSignal;

  permissions: PhonePermission[];
  /** Each as often as the person has said no. */
  refusals: PhonePermission[];
  isBluetoothOn: boolean;
  isPositioningOn: boolean;
  isNotificationAccessGranted: boolean;
  areNotificationsAllowed: boolean;
  isBatteryExempt: boolean;
  isLocked: boolean;
  /** Whether the app has started what listens for calls. */
  isCallServiceOn: boolean;

  /** The watches in the phone's own Bluetooth settings. */
  pairedWatches: string[];
  /** For whom the phone was last told to connect a watch. */
  userId: string;
  userConfigs: Record<string, WatchUserConfig>;
  cycleReminders: FemaleCycleConfig | null;
  /** Enciphered. */
  stravaCode: string | null;

  healthPlatform: HealthSdkStatus;
  isHealthClientReady: boolean;
  healthPermissions: HealthPermission[];
  isHealthWritten: boolean;
  /** By their ids. */
  healthRecords: Record<string, HealthRecord>;
}

export function createPhoneState(clientId: string, movement: Movement): PhoneState {
  return {
    clientId,
    maker: 'google',
    isWilling: true,
    journey: movement,
    signal: 'good',
    permissions: [],
    refusals: [],
    isBluetoothOn: true,
    isPositioningOn: true,
    isNotificationAccessGranted: true,
    areNotificationsAllowed: true,
    isBatteryExempt: false,
    isLocked: false,
    isCallServiceOn: false,
    pairedWatches: [],
    userId: '',
    userConfigs: {},
    cycleReminders: null,
    stravaCode: null,
    healthPlatform: HealthSdkStatus.SDK_AVAILABLE,
    isHealthClientReady: false,
    healthPermissions: [],
    isHealthWritten: false,
    healthRecords: {},
  };
}

/** A record with its number on the shelf and, for a workout with a track, the start that names its file. */
export type PendingRecord = [id: number, data: string, trackStart?: number];

/** What came from a watch in one go, written short: a browser has little room, and a month has to fit. */
export interface PendingBatch {
  userId: string;
  mac: string;
  functionId: number;
  records: PendingRecord[];
}

/** The watches' records on their way to the cloud. */
export interface PendingRecordsState {
  nextId: number;
  batches: PendingBatch[];
}
