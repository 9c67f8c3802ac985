import type { RecordReport } from '../cloud/access/VmMotionMonitoringAccess';
import type { LoginInfo } from '../cloud/loginInfo';
import type { UserProfile } from '../cloud/userProfile';
import type { FunctionDataRecord } from '../device/recordTypes';
import type { CurrentVitalityScore } from '../platform/native/watchData';
import type { HomeCycleData } from './homeState';

// The home tab is one object made of parts. Each part is built with the `HomeCore` and the siblings it calls,
// as `Pick<HomeParts, …>`; siblings may only be called once all of them stand, so not in a constructor.

/** Keeps the login valid, and ends it when the cloud says so. */
export interface SessionPart {
  /** Renews tokens older than `days`; 0 renews at once. */
  _isCheckToken(days?: number): void;
  _onCheckClientIdIsNew(): void;
  _onMqttInit(): void;
  _onDevicePush(userId: number, deviceToken: string): void;
  _onCheckProductInfo(): void;
  _onAesAccountInfo(): void;
  _onLogoutFuc(reason: SessionEnd): void;
}

/** Signed in on another phone, or the password changed. */
export type SessionEnd = { loginOut: true } | { psdOut: true };

/** Reads the user's profile and goals. */
export interface ProfilePart {
  /** `onProfile` gets the profile from the cloud, else the stored copy; without either it isn't called. */
  _getGuideUserInfo(onProfile?: (userInfo: Partial<UserProfile>) => void): void;
}

/** Turns records of the watch and of the cloud into cards. */
export interface RecordsPart {
  readonly todayVitalityProps: CurrentVitalityScore;
  /** Asks the watch for the records that it has not reported yet. */
  _onLoadMoreBleData(): void;
  _onCheckIsRefreshCardData(isStartConnect: boolean): void;
  _onGetAllConnectDevice(): void;
  _onCheckNewDay(): void;
  _getLastUploadDeviceId(loginInfo: LoginInfo): void;
  _onRefreshWatchData(list: FunctionDataRecord[], isServer: boolean): void;
  _onEmptyWatchData(functionId: number): void;
  _onGetCurrentHeartValue(hex: string): void;
  _onRequestCurrentVitalityScore(mac: string): void;
  _getNewNetworkData(onUnchanged?: () => void): void;
  /** Once the cloud has stored these records of the watch. */
  _onRefreshAfterUpload(uploaded: readonly RecordReport[]): void;
}

/** Asks the cloud for what the cards show. */
export interface QueriesPart {
  _onGetCardData(id: string, onNew?: () => void, onSame?: () => void): void;
  /** `date` is today's, as "YYYY-MM-DD". */
  _onGetNetServerData(date: string): void;
  _onQuerySleepData(date: string, deviceId: string): void;
  _getSleepStatisticData(date: string): void;
  /** The watch wants today's heart-rate statistics. */
  _onSyncHeartRate(): void;
  _onGetFemaleHealthData(): void;
  _uploadNewConfigToServer(cycleRecord: HomeCycleData): void;
}

/** Brings the watch's stored records to the cloud. */
export interface UploaderPart {
  _onUploadExerciseData(
    loginInfo: LoginInfo | undefined,
    language: string,
    query: boolean,
    onCode: (code: 2000, uploaded: readonly RecordReport[]) => void,
  ): void;
}

/** Follows the connection of the watch. */
export interface ConnectionPart {
  _devicePresenceLister(): void;
  _onGetDeviceConnectState(): void;
}

/** Where the phone is, and the weather there. */
export interface WeatherPart {
  _getCurrentMotionPoint(withWeather: boolean): void;
  /** A missing language is the app's. The weather goes to the watch unless `send` is false. */
  _onGetWeather(language?: string, send?: boolean): void;
}

/** Keeps the watch and the cloud supplied with what only the phone knows. */
export interface UpkeepPart {
  /** The watch holds no cycle settings yet. */
  isFirstUseFemaleHealth: boolean;
  _onWatchConfigChangeListener(): void;
  _onSetTimeZone(zone: string): void;
  /** On every connection: tells the time if the zone has changed. */
  _onSendChangedTimeZone(mac: string): void;
  _onSetUserConfig(mac: string): void;
  _onGetFirmwareVersion(mac: string): void;
  _getFemaleConfig(mac: string): void;
}

/** Offers newer firmware. */
export interface FirmwarePart {
  _onCheckOtaAvailable(mac: string, version: string): void;
  _onPushToOtaScreen(): void;
  _onCloseOtaView(): void;
}

/** Started once with the session: fresh GPS assistance data for the watch, and the phone's health platform. */
export interface ServicesPart {
  _initEpoPresence(): void;
  _onDownLoadEpoFile(): void;
  _onCheckRoom(): void;
}

/** Walks a new account through its first profile. */
export interface GuidePart {
  _onClickNextFirstView(values?: object): void;
  _onClickSkipFirstView(): void;
}

export interface HomeParts {
  readonly session: SessionPart;
  readonly profile: ProfilePart;
  readonly records: RecordsPart;
  readonly queries: QueriesPart;
  readonly uploader: UploaderPart;
  readonly connection: ConnectionPart;
  readonly weather: WeatherPart;
  readonly upkeep: UpkeepPart;
  readonly firmware: FirmwarePart;
  readonly services: ServicesPart;
  readonly guide: GuidePart;
}
