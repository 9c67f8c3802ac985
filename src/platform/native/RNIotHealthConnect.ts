import type { UncalledOperation } from './conventions';

export interface HealthPermission {
  accessType: 'write';
  recordType: 'SleepStage' | 'Steps' | 'OxygenSaturation' | 'HeartRate' | 'ExerciseSession';
}

/** What the health platform answers about itself. */
export enum HealthSdkStatus {
  SDK_UNAVAILABLE = 1,
  SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED = 2,
  SDK_AVAILABLE = 3,
}

export const uncalledHealthOperations = [
  'revokeAllPermissions',
  'insertRecords',
  'readRecords',
  'readRecord',
  'aggregateRecord',
  'deleteRecordsByUuids',
  'deleteRecordsByTimeRange',
] as const;

/** The health platform of an Android phone. */
export interface RNIotHealthConnect
  extends Record<(typeof uncalledHealthOperations)[number], UncalledOperation> {
  isServiceBind(provider: string): Promise<boolean>;
  getSdkStatus(provider: string): Promise<HealthSdkStatus>;
  openHealthConnectSettings(): void;
  initialize(provider: string): Promise<boolean>;
  isInitialize(): Promise<boolean>;
  openOrCloseHealthConnect(on: boolean): Promise<unknown>;
  requestPermission(permissions: HealthPermission[], provider: string): Promise<HealthPermission[]>;
  getGrantedPermissions(): Promise<HealthPermission[]>;
}
