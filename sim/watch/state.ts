import { createFactoryFaces, type FacesState } from './faces';
import { createFactoryLists, type ListsState } from './lists';
import type { WatchNotice } from './reminders';
import { createFactorySettings, type SettingsState } from './settings';
import type { WatchSport, Workout } from './sports';
import type { WatchInfo } from './watchInfo';
import type { WatchRecord } from './wearer/createRecords';

export interface RunningWorkout {
  sport: WatchSport;
  /** Milliseconds, as all times here. */
  startedAt: number;
  /** When the running pause began. */
  pausedAt?: number;
  pausedFor: number;
}

/** Everything about a watch but the records that it holds. */
export interface WatchState {
  isInReach: boolean;
  /** Whether the watch still knows the phone; the phone remembers the pairing on its own side. */
  isPaired: boolean;
  /** The user to whom it is bound, or "". Null before the watch has met this phone: then the cloud knows. */
  boundTo: string | null;
  isOnCall: boolean;
  battery: number;
  isCharging: boolean;
  isRinging: boolean;
  notice: WatchNotice | null;
  /** Until when the watch has told its wearer what was due. */
  toldUntil: number;
  firmware: string;
  /** The end of its last start, which makes it deaf for a moment. */
  startsUntil: number;
  /** Until when the watch has recorded its wearer's life. */
  livedUntil: number;
  running: RunningWorkout | undefined;
  /** What the wearer did today on the watch's own workout screen. */
  workouts: Workout[];
  settings: SettingsState;
  lists: ListsState;
  faces: FacesState;
  /** When the GPS assistance data came that the watch has; 0 for none. */
  assistanceFrom: number;
  /** JSON text, as the phone sent it. */
  weather: string;
  /** What the cloud says about today's heart rate. */
  heartStatistics: { max: number; min: number; average: number } | null;
}

/** A watch as it leaves the box; its wearer put it on last evening. */
export function createWatchState(info: WatchInfo, now: number): WatchState {
  return {
    isInReach: true,
    isPaired: false,
    boundTo: null,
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
    settings: createFactorySettings(),
    lists: createFactoryLists(),
    faces: createFactoryFaces(),
    assistanceFrom: 0,
    weather: '',
    heartStatistics: null,
  };
}

/** The records that the phone has not fetched yet, oldest first. */
export interface WatchRecordsState {
  records: WatchRecord[];
}
