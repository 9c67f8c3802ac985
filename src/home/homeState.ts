import { WatchAppearanceType } from '../device/enumerations';
import { emptyCycleData, type HomeCycleData } from '../health/cycle/homeCycleData';
import { createHourlySlots, type IllustrationSlot } from '../stats/daySlots';
import type { TodayTargetData } from '../stats/goals/goals';
import type { SleepStage } from '../stats/healthStatisticsTypes';
import { type CardDataType, cardDataTypes } from './records/cardDataTypes';

// Times are milliseconds. What they are called, such as "Today", is for whoever draws them.

/** A card's number and when it was measured. Empty without a record. */
export interface HomeCardValue {
  lastValue?: number;
  time?: number;
}

export interface HomeExerciseData {
  start: number;
  sportType: string;
  /** Metres. */
  exerciseValue: number;
  /** Seconds. */
  exerciseSpendTime: number;
  exerciseKcal: number;
}

export interface HomeSleepData {
  /** The midnight with which the night's day began. */
  day?: number;
  fallSleepTime?: string;
  awakeTime?: string;
}

/** What a day has come to so far. */
export interface DailyActivity extends TodayTargetData {
  /** When the watch counted it; missing without a record. */
  time?: number;
}

/** What the home tab draws. */
export interface HomeState {
  clientId: string;
  /** The model of the watch whose cards are shown. */
  pid: string;
  /**
   * The card watch: the MAC address, in lower case, of the watch whose records the cards show. Empty for an account
   * without a watch, missing as long as nobody knows it.
   */
  cardWatchMac?: string;
  homeFlag: boolean;
  /** Nobody has told yet what there is for these cards, since the start or another watch. By their lists. */
  loadingCardData: ReadonlySet<CardDataType>;
  isRefreshing: boolean;

  todayCurrentValue: DailyActivity;
  todayTargetValue: TodayTargetData;
  /** Until the profile has come, `todayTargetValue` has the usual ones. */
  areGoalsLoaded: boolean;
  exerciseHistoryData: HomeExerciseData[];
  /** The training load of the last seven days. */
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
  newVersionFlag: boolean;
  /** 1 while the firmware notice shows, 0 while it is hidden. */
  updateAnimateState: 0 | 1;

  isNewAccount: boolean;
  firstTimeViewPage: number;
  /** The answers are on their way to the cloud. */
  isSavingProfile: boolean;

  showUnbindTip: boolean;
}

export const noActivity: TodayTargetData = {
  stepValue: 0,
  distanceValue: 0,
  kcalValue: 0,
  exerDuration: 0,
  standTime: 0,
};

export const createInitialHomeState = (clientId: string): HomeState => ({
  clientId,
  pid: WatchAppearanceType.square1,
  homeFlag: true,
  loadingCardData: new Set(cardDataTypes),
  isRefreshing: false,
  todayCurrentValue: noActivity,
  todayTargetValue: { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 16 },
  areGoalsLoaded: false,
  exerciseHistoryData: [],
  trainingLoad: 0,
  lastTimeHeartRateData: {},
  heartRateIllustrationDetail: createHourlySlots(),
  lastBloodOxygenData: {},
  lastStressData: {},
  sleepQualityData: {},
  sleepIllustartionDetail: [],
  lastVitalityScoreData: {},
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
