import type { ConnectState } from '../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../device/enumerations';
import { emptyCycleData, type HomeCycleData } from '../health/cycle/homeCycleData';
import { createHourlySlots, type IllustrationSlot } from '../stats/daySlots';
import type { TodayTargetData } from '../stats/goals/goals';
import type { SleepStage } from '../stats/healthStatisticsTypes';
import { type CardDataType, cardDataTypes } from './records/cardDataTypes';

// Timestamps are in milliseconds. The cards convert them to texts such as "Today".

/** The value of a card and the time of its measurement. Empty if there is no record. */
export interface HomeCardValue {
  lastValue?: number;
  time?: number;
}

export interface HomeExerciseData {
  start: number;
  sportType: string;
  /** Distance in metres. */
  exerciseValue: number;
  /** Duration in seconds. */
  exerciseSpendTime: number;
  exerciseKcal: number;
}

export interface HomeSleepData {
  /** A time on the day that the night belongs to, also after a change of the time zone. */
  middleOfNight?: number;
  fallSleepTime?: string;
  awakeTime?: string;
}

/** The activity of a day so far. */
export interface DailyActivity extends TodayTargetData {
  /** Time of the watch's record. Undefined if there is none. */
  time?: number;
}

/** The state of the home tab. */
export interface HomeState {
  clientId: string;
  /** Model of the watch whose records the cards show. */
  pid: string;
  /**
   * MAC address (in lower case) of the watch whose records the cards show. Empty if the account has no watch, undefined
   * until it is known.
   */
  cardWatchMac?: string;
  /** State of the connection to the watch. Undefined until it's known. */
  connectState?: ConnectState;
  /** Whether the home tab has the focus. */
  homeFlag: boolean;
  /** Data that hasn't been loaded since the start, or since the cards switched to another watch. */
  loadingCardData: ReadonlySet<CardDataType>;
  isRefreshing: boolean;

  todayCurrentValue: DailyActivity;
  todayTargetValue: TodayTargetData;
  /** Whether the profile's goals have been loaded. Until then, `todayTargetValue` has the default goals. */
  areGoalsLoaded: boolean;
  /** Contains only the latest workout. Empty if there is none. */
  exerciseHistoryData: HomeExerciseData[];
  /** Training load of the last seven days. */
  trainingLoad: number;
  lastTimeHeartRateData: HomeCardValue;
  heartRateIllustrationDetail: IllustrationSlot[];
  lastBloodOxygenData: HomeCardValue;
  lastStressData: HomeCardValue;
  sleepQualityData: HomeSleepData;
  sleepIllustartionDetail: SleepStage[];
  lastVitalityScoreData: HomeCardValue;
  cycleData: HomeCycleData;

  otaNewDescription: string;
  otaNewVersion: string;
  otaOldVersion: string;
  /** Whether new firmware is offered for the connected watch. */
  newVersionFlag: boolean;
  /** 1 while the firmware notice is shown, otherwise 0. */
  updateAnimateState: 0 | 1;

  /** Whether the profile guide is open. */
  isNewAccount: boolean;
  /** Index of the guide's current page. */
  firstTimeViewPage: number;
  /** Whether the first profile is being uploaded. */
  isSavingProfile: boolean;

  /** Whether to ask the user to remove the watch's pairing from the phone. */
  showUnbindTip: boolean;
}

export const noActivity: TodayTargetData = {
  stepValue: 0,
  distanceValue: 0,
  kcalValue: 0,
  exerDuration: 0,
  standTime: 0,
};

/** Returns the state of the cards without any of the watch's records. */
export const createEmptyCards = () =>
  ({
    todayCurrentValue: noActivity,
    exerciseHistoryData: [],
    trainingLoad: 0,
    lastTimeHeartRateData: {},
    heartRateIllustrationDetail: createHourlySlots(),
    lastBloodOxygenData: {},
    lastStressData: {},
    sleepQualityData: {},
    sleepIllustartionDetail: [],
    lastVitalityScoreData: {},
  }) satisfies Partial<HomeState>;

export const createInitialHomeState = (clientId: string): HomeState => ({
  clientId,
  pid: WatchAppearanceType.square1,
  homeFlag: true,
  loadingCardData: new Set(cardDataTypes),
  isRefreshing: false,
  ...createEmptyCards(),
  todayTargetValue: { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 16 },
  areGoalsLoaded: false,
  cycleData: emptyCycleData,
  otaNewDescription: '',
  otaNewVersion: '',
  otaOldVersion: '',
  newVersionFlag: false,
  updateAnimateState: 0,
  isNewAccount: false,
  firstTimeViewPage: 0,
  isSavingProfile: false,
  showUnbindTip: false,
});
