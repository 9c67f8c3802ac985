import {
  type HealthPermission,
  type HealthRecord,
  HealthSdkStatus,
} from '../../src/platform/native/RNIotHealthConnect';
import type { PhonePermission } from '../../src/platform/native/SystemServices';
import type { FemaleCycleConfig } from '../../src/platform/native/watchLists';
import type { WatchUserConfig } from '../../src/platform/native/watchSettings';

/**
 * How the phone moves. "as the workout" uses the speed of the current sport. So does "without a fix", but without a GPS
 * position, as in a tunnel. "with this machine" uses the real position of the device.
 */
export type Movement = 'as the workout' | 'not at all' | 'with this machine' | 'without a fix';

/** Quality of the GPS signal: its accuracy in metres, and the level that iOS reports. */
export const GPS_SIGNALS = {
  good: { accuracy: 6, level: 2 },
  weak: { accuracy: 80, level: 1 },
  'too weak': { accuracy: 250, level: 0 },
} as const;
export type GpsSignal = keyof typeof GPS_SIGNALS;

/** The state of the phone. It is stored, so don't rename its fields. */
export interface PhoneState {
  /** ID under which the cloud knows the phone. */
  clientId: string;
  maker: string;
  /** Whether the user accepts what the app asks for. */
  isWilling: boolean;
  journey: Movement;
  signal: GpsSignal;

  permissions: PhonePermission[];
  /** The denied permissions, each as often as the user has denied it. */
  refusals: PhonePermission[];
  isBluetoothOn: boolean;
  isPositioningOn: boolean;
  isNotificationAccessGranted: boolean;
  areNotificationsAllowed: boolean;
  /** Whether the system excludes the app from battery optimization. */
  isBatteryExempt: boolean;
  isLocked: boolean;
  /** Whether the app has started the service that listens for calls. */
  isCallServiceOn: boolean;

  /** MAC addresses of the watches in the phone's Bluetooth settings. */
  pairedWatches: string[];
  /** ID of the user for whom a watch was last connected, or "" after the logout. */
  userId: string;
  userConfigs: Record<string, WatchUserConfig>;
  cycleReminders: FemaleCycleConfig | null;
  /** The encrypted authorization code, or null if the app isn't connected to Strava. */
  stravaCode: string | null;

  healthPlatform: HealthSdkStatus;
  isHealthClientReady: boolean;
  healthPermissions: HealthPermission[];
  /** Whether the app writes data to the health platform. */
  isHealthWritten: boolean;
  /** The records in the health platform, by their ID. */
  healthRecords: Record<string, HealthRecord>;
}

export function createDefaultPhoneState(clientId: string, movement: Movement): PhoneState {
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

/**
 * A record with its ID. For a workout with a track, it includes the start time, which is part of the track's file name.
 */
export type PendingRecord = [id: number, data: string, trackStart?: number];

/**
 * Records that arrived together, in a compact format. Browsers have little storage space, and the records of a month
 * have to fit.
 */
export interface PendingBatch {
  userId: string;
  mac: string;
  functionId: number;
  records: PendingRecord[];
}

/** The records that are waiting for their upload to the cloud. */
export interface PendingRecordsState {
  nextId: number;
  batches: PendingBatch[];
}
