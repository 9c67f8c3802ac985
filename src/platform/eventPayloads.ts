import type { FemaleCycleConfig } from './native/watchLists';

/** What the watch reports. The categories "83" to "88", "157" and "341" carry records. */
export interface DeviceBaseEvent {
  category: string;
  /** JSON text of hexadecimal record texts, a language code, or one live record. */
  value?: string;
  result?: string;
  /** The level in percent, in hexadecimal digits; `status` "01" while charging. */
  battery?: string;
  status?: string;
  pairInfo?: { isPaired: boolean; ancsState: boolean };
  main?: number;
  single?: number[];
}

export interface ConnectEvent {
  mac: string;
  /** Absent or the text "false" means not connected, too. */
  connected?: boolean | string;
  pid?: string;
}

/** 10: Bluetooth is off, 12: on, 3: the link to the watch `address` was lost. */
export interface BlueToothEvent {
  stateCode: number;
  address?: string;
}

export interface ScanEvent {
  mac: string;
  /** Begins with the two characters of the watch's colour. */
  color: string;
  pid: string;
  name: string;
}

export interface ExtendEvent {
  category: 'startAnimate' | 'syncTime' | 'pushAddScreen';
  pid?: string;
  color?: string;
}

/** A firmware transfer, and the end of every negotiation. `status`: 1 success, 2 or 10 failure. */
export interface UpdateEvent {
  category: 'updating' | 'updated' | 'disblueconnect' | 'NegotiationEnd';
  progress?: number;
  totalLen?: number;
  status?: number;
  value?: string;
}

/** The transfer of a face. `status`: 1 success, 2 or 10 failure. */
export interface DialEvent {
  type: 'dialing' | 'dialed';
  progress?: number;
  totalLen?: number;
  status?: number;
}

/**
 * The watch changed its active face or its list of faces. First model: index and id of the active face in
 * `battery` and `status` (Android) or in `currentDialId` and `dialId` (iOS). Second model: index in `result`,
 * count in `battery`, the ids in `value`, each followed by a comma.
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
  /** JSON text of a `PhoneLocation`. */
  location?: string | null;
  sportTimes?: number;
  steps?: number | string;
}

/** Hexadecimal texts of a workout that the watch takes part in. */
export interface SportLinkDataEvent {
  sportLinkData: 'data' | 'status';
  heartValue?: string;
  calorie?: string;
  sportValue?: string;
  /** "pause", "end", or anything else for going on. */
  sportStatus?: string;
}

export interface ConnectPresenceEvent {
  category: 'boundSuccess' | 'boundFail' | 'deviceConnectState' | 'pushAddScreen' | 'connectAnimated';
  event: {
    mac?: string;
    /** A translation key, the native layer's own message, or a text that is translated already. */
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

/** Every event by its name. */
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
  /** JSON text of `intent`, `status` and `name`. */
  LoginEvent: { value: string };
  HeartRateEvent: { category: 'HeartRate' };
  UmpushEvent: { category: 'INIT_TOKEN' | 'NOTIFY_MSG'; message: string };
  FemaleConfigEvent: FemaleCycleConfig;
  TimeChangeEvent: { value: string };
  didBecomeActive: undefined;
  /** Today begins at another moment than `before`: at midnight, and in another time zone. */
  NewDay: { previousDayStart: number };
  ConnectPresenceEvent: ConnectPresenceEvent;
  AddDeviceFinish: AddDeviceFinish;
  /** The cloud has got records of a watch. */
  RecordsUploaded: undefined;
  /** The cloud has one more workout that was recorded with the phone. */
  PhoneWorkoutUploaded: undefined;
  /** Why the account screens show up: signed in on another phone, or the password changed. */
  LoginOutEvent: { loginOut?: true; psdOut?: true };
  /** The cloud has ended the session: the user has to sign in again. */
  SessionExpired: undefined;
  ChangeTheme: { theme: string };
  /** The signed-in user has another name or picture. */
  UserChanged: { nickName?: string; headUrl?: string };
}
