import type { CurrentVitalityScore } from './native/watchData';
import type { FemaleCycleConfig } from './native/watchLists';

/** A report of the watch. The categories "83" to "88", "157" and "341" contain health or workout records. */
export interface DeviceBaseEvent {
  category: string;
  /** A JSON list of records in hexadecimal digits, a language code, or one live record. */
  value?: string;
  result?: string;
  /** Battery level in percent, as a hexadecimal number. `status` is "01" while charging. */
  battery?: string;
  status?: string;
  pairInfo?: { isPaired: boolean; ancsState: boolean };
  main?: number;
  single?: number[];
}

export interface ConnectEvent {
  mac: string;
  /** Undefined and "false" also mean that the watch isn't connected. */
  connected?: boolean | string;
  pid?: string;
}

/** 10: Bluetooth is off. 12: Bluetooth is on. 3: the connection to the watch `address` was lost. */
export interface BlueToothEvent {
  stateCode: number;
  address?: string;
}

export interface ScanEvent {
  mac: string;
  /** The first two characters are the code of the watch's colour. */
  color: string;
  pid: string;
  name: string;
}

export interface ExtendEvent {
  category: 'startAnimate' | 'syncTime' | 'pushAddScreen';
  pid?: string;
  color?: string;
}

/**
 * Progress and end of a firmware transfer, and the end of every negotiation. `status` 1 means success, 2 and 10 mean
 * failure.
 */
export interface UpdateEvent {
  category: 'updating' | 'updated' | 'disblueconnect' | 'NegotiationEnd';
  progress?: number;
  totalLen?: number;
  status?: number;
  value?: string;
}

/** Progress and end of a watch face transfer. `status` 1 means success, 2 and 10 mean failure. */
export interface DialEvent {
  type: 'dialing' | 'dialed';
  progress?: number;
  totalLen?: number;
  status?: number;
}

/**
 * The watch has changed its active watch face or its list of watch faces. First watch model: the slot of the active
 * watch face and the ID of the one from the store are in `battery` and `status` (Android) or in `currentDialId` and
 * `dialId` (iOS). Second watch model: `result` is the index of the active one, `battery` the number of watch faces, and
 * `value` has their IDs, each followed by a comma.
 */
export interface ChangeDiaEvent {
  category: 'ChangeDiaEvent';
  battery?: number | string;
  status?: number | string;
  currentDialId?: number | string;
  dialId?: number | string;
  result?: number | string;
  value?: string;
}

export interface LocationEvent {
  /** A `PhoneLocation` as JSON. */
  location?: string | null;
  sportTimes?: number;
  steps?: number | string;
}

/** Values of a workout that the watch records together with the phone, in hexadecimal digits. */
export interface SportLinkDataEvent {
  sportLinkData: 'data' | 'status';
  heartValue?: string;
  calorie?: string;
  sportValue?: string;
  /** "pause" or "end". Any other value means that the workout continues. */
  sportStatus?: string;
}

export interface ConnectPresenceEvent {
  category: 'boundSuccess' | 'boundFail' | 'deviceConnectState' | 'pushAddScreen' | 'connectAnimated';
  event: {
    mac?: string;
    /** A translation key, a message from the native modules, or a text that is already translated. */
    errorInfo?: string | { stringText: string };
    deviceState?: number;
    pid?: string;
    color?: string;
    isBound?: boolean;
  };
}

export interface AddDeviceFinish {
  mac: string;
  isBound: boolean;
  pid: string;
  isConnected: boolean;
  message?: string;
}

/** The data of each event, by the event's name. */
export interface EventPayloads {
  DeviceBaseEvent: DeviceBaseEvent;
  ConnectEvent: ConnectEvent;
  BlueToothEvent: BlueToothEvent;
  ScanEvent: ScanEvent;
  BindDeviceProgressEvent: { progress: number; category?: string };
  ExtendEvent: ExtendEvent;
  UpdateEvent: UpdateEvent;
  DialEvent: DialEvent;
  ChangeDiaEvent: ChangeDiaEvent;
  EpoEvent: { category: 'sendEpoAction' | 'epoFinishAction'; progress?: number };
  PhoneEvent: { type: 'sport_step' | 'phone_sport'; steps?: number; distance?: number };
  LocationEvent: LocationEvent;
  SportLinkDataEvent: SportLinkDataEvent;
  /** JSON with `intent`, `status` and `name`. */
  LoginEvent: { value: string };
  HeartRateEvent: { category: 'HeartRate' };
  UmpushEvent: { category: 'INIT_TOKEN' | 'NOTIFY_MSG'; message: string };
  FemaleConfigEvent: FemaleCycleConfig;
  TimeChangeEvent: { value: string };
  didBecomeActive: undefined;
  /**
   * Today begins at another time than before, because it's a new day or the time zone has changed. `previousDay` is the
   * previous date as YYYY-MM-DD. After a change of the time zone, today may still have this date.
   */
  NewDay: { previousDay: string };
  ConnectPresenceEvent: ConnectPresenceEvent;
  AddDeviceFinish: AddDeviceFinish;
  /** The watch's records have been uploaded to the cloud. */
  RecordsUploaded: undefined;
  /** The cloud has stored the phone's new time zone. It now counts some records under other days. */
  TimeZoneUploaded: undefined;
  /** The watch has sent today's vitality score. */
  VitalityScoreReceived: CurrentVitalityScore;
  /** A workout recorded with the phone has been uploaded to the cloud. */
  PhoneWorkoutUploaded: undefined;
  /** Why the user was signed out: a login on another phone, or a changed password. */
  LoginOutEvent: { loginOut?: true; psdOut?: true };
  /** The cloud has ended the session, and the user has to sign in again. */
  SessionExpired: undefined;
  ChangeTheme: { theme: string };
  /** The user has changed their name or picture. */
  UserChanged: { nickName?: string; headUrl?: string };
}
