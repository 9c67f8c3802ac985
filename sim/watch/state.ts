import { createDefaultFaces, type FacesState } from './faces';
import { createDefaultLists, type ListsState } from './lists';
import type { WatchNotice } from './reminders';
import { createDefaultSettings, type SettingsState } from './settings';
import type { WatchSport, Workout } from './sports';
import type { WatchInfo } from './watchInfo';
import type { WatchRecord } from './wearer/createRecords';

export interface RunningWorkout {
  sport: WatchSport;
  /** In milliseconds, like all times in this file. */
  startedAt: number;
  /** Start of the current pause. */
  pausedAt?: number;
  /** Total duration of the previous pauses. */
  pausedFor: number;
}

/** The state of a watch, without its records. It is stored, so don't rename its fields. */
export interface WatchState {
  isInReach: boolean;
  /** Whether the watch knows the phone. The phone stores the pairing separately. */
  isPaired: boolean;
  /**
   * ID of the user who has added the watch, or "" if there is none. Null until this phone connects to the watch for the
   * first time, because only the cloud knows the owner before.
   */
  boundTo: string | null;
  /**
   * Offset of the watch's clock from UTC in minutes, as `getTimezoneOffset` returns it. It changes only when the phone
   * sends the time.
   */
  utcOffset: number;
  isOnCall: boolean;
  battery: number;
  isCharging: boolean;
  isRinging: boolean;
  notice: WatchNotice | null;
  /** Time up to which due reminders have been shown. */
  toldUntil: number;
  firmware: string;
  /** End of the last restart. Until then, the phone can't reach the watch. */
  startsUntil: number;
  /** Time up to which records have been created. */
  livedUntil: number;
  running: RunningWorkout | undefined;
  /** The latest workouts, which affect the wearer's heart rate and totals. */
  workouts: Workout[];
  settings: SettingsState;
  lists: ListsState;
  faces: FacesState;
  /** Time at which the GPS assistance data arrived, or 0 if there is none. */
  assistanceFrom: number;
  /** JSON string from the phone. */
  weather: string;
  /** Today's heart rate statistics, which come from the cloud. */
  heartStatistics: { max: number; min: number; average: number } | null;
}

/** Returns the state of a new watch. It has been worn since last evening, so that there is data for the night. */
export function createWatchState(info: WatchInfo, now: number): WatchState {
  return {
    isInReach: true,
    isPaired: false,
    boundTo: null,
    utcOffset: new Date(now).getTimezoneOffset(),
    isOnCall: false,
    battery: 82,
    isCharging: false,
    isRinging: false,
    notice: null,
    toldUntil: now,
    firmware: info.firmware,
    startsUntil: 0,
    livedUntil: new Date(now).setHours(0, 0, 0, 0) - 4 * 60 * 60 * 1000,
    running: undefined,
    workouts: [],
    settings: createDefaultSettings(),
    lists: createDefaultLists(),
    faces: createDefaultFaces(),
    assistanceFrom: 0,
    weather: '',
    heartStatistics: null,
  };
}

/** The records that the phone has not fetched yet, oldest first. */
export interface WatchRecordsState {
  records: WatchRecord[];
}
