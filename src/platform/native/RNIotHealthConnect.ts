export interface HealthPermission {
  accessType: 'write';
  recordType: 'SleepStage' | 'Steps' | 'OxygenSaturation' | 'HeartRate' | 'ExerciseSession';
}

/** Whether the app that stores health records is available. */
export enum HealthSdkStatus {
  SDK_UNAVAILABLE = 1,
  SDK_UNAVAILABLE_PROVIDER_UPDATE_REQUIRED = 2,
  SDK_AVAILABLE = 3,
}

export type HealthRecordType = HealthPermission['recordType'];

export interface HealthRecord {
  recordType: HealthRecordType;
  /** Milliseconds since 1970. */
  time: number;
  value: number;
}

/** Operations on the stored health records. No screen uses them. */
export interface HealthRecordOperations {
  /** Resolves to the IDs of the stored records. */
  insertRecords(records: HealthRecord[]): Promise<string[]>;
  readRecords(type: HealthRecordType): Promise<HealthRecord[]>;
  readRecord(type: HealthRecordType, id: string): Promise<HealthRecord>;
  aggregateRecord(type: HealthRecordType): Promise<{ count: number; total: number }>;
  deleteRecordsByUuids(type: HealthRecordType, ids: string[]): Promise<unknown>;
  deleteRecordsByTimeRange(type: HealthRecordType, from: number, to: number): Promise<unknown>;
}

/** The app that stores health records on Android phones. */
export interface RNIotHealthConnect extends HealthRecordOperations {
  isServiceBind(provider: string): Promise<boolean>;
  getSdkStatus(provider: string): Promise<HealthSdkStatus>;
  openHealthConnectSettings(): void;
  initialize(provider: string): Promise<boolean>;
  isInitialize(): Promise<boolean>;
  openOrCloseHealthConnect(on: boolean): Promise<unknown>;
  requestPermission(permissions: HealthPermission[], provider: string): Promise<HealthPermission[]>;
  getGrantedPermissions(): Promise<HealthPermission[]>;
  revokeAllPermissions(): Promise<unknown>;
}
