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

export type HealthRecordType = HealthPermission['recordType'];

export interface HealthRecord {
  recordType: HealthRecordType;
  /** Unix milliseconds. */
  time: number;
  value: number;
}

/** The records that the health platform keeps. No screen calls these. */
export interface HealthRecordOperations {
  /** Resolves the ids under which the records are kept. */
  insertRecords(records: HealthRecord[]): Promise<string[]>;
  readRecords(type: HealthRecordType): Promise<HealthRecord[]>;
  readRecord(type: HealthRecordType, id: string): Promise<HealthRecord>;
  aggregateRecord(type: HealthRecordType): Promise<{ count: number; total: number }>;
  deleteRecordsByUuids(type: HealthRecordType, ids: string[]): Promise<unknown>;
  deleteRecordsByTimeRange(type: HealthRecordType, from: number, to: number): Promise<unknown>;
}

/** The health platform of an Android phone. */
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
