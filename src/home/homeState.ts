import { WatchAppearanceType } from '../device/enumerations';
import { type HomeCycleData, noCycle } from '../health/cycle/cycleRecord';
import { hourlySlots, type IllustrationSlot } from '../stats/daySlots';
import type { SleepStage } from '../stats/functionStatistics';
import type { TodayTargetData } from '../stats/goals/goals';

/** A card's number and the day it is of. Empty without a record. */
export interface HomeCardValue {
  lastValue?: number;
  valueDate?: string;
}

export interface HomeExerciseData {
  exerciseTimeDate: string;
  sportType: string;
  /** Metres. */
  exerciseValue: number;
  /** Seconds. */
  exerciseSpendTime: number;
  exerciseKcal: number;
  /** Of the last seven days. */
  trainLoadValue: number;
}

export interface HomeSleepData {
  dateTime?: string;
  fallSleepTime?: string;
  awakeTime?: string;
}

/** What the home tab draws. */
export interface HomeState {
  clientId: string;
  /** The model of the watch whose cards are shown. */
  pid: string;
  homeFlag: boolean;
  isRefreshing: boolean;

  todayCurrentValue: TodayTargetData;
  todayTargetValue: TodayTargetData;
  exerciseHistoryData: HomeExerciseData[];
  lastDateTimeSport: string;
  lastTimeStampSport?: number;
  lastTimeHeartRateData: HomeCardValue;
  lastTimeStampHeart?: number;
  heartRateIllustrationDetail: IllustrationSlot[];
  lastBloodOxygenData: HomeCardValue;
  lastTimeStampOxygen?: number;
  lastStressData: HomeCardValue;
  lastTimeStampStress?: number;
  sleepQualityData: HomeSleepData;
  sleepIllustartionDetail: SleepStage[];
  lastTimeStampSleep?: number;
  lastVitalityScoreData: HomeCardValue;
  lastTimeStampVitality?: number;
  cycleData: HomeCycleData;

  otaNewDescription: string;
  otaNewVersion: string;
  otaOldVersion: string;
  newVersionFlag: boolean;
  /** 1 while the firmware notice shows, 0 while it is hidden. */
  updateAnimateState: 0 | 1;

  isNewAccount: boolean;
  firstTimeViewPage: number;

  showUnbindTip: boolean;
}

export const noValues: TodayTargetData = {
  stepValue: 0,
  distanceValue: 0,
  kcalValue: 0,
  exerDuration: 0,
  standTime: 0,
};

export const initialHomeState = (clientId: string): HomeState => ({
  clientId,
  pid: WatchAppearanceType.square1,
  homeFlag: true,
  isRefreshing: false,
  todayCurrentValue: noValues,
  todayTargetValue: { stepValue: 5000, distanceValue: 5, kcalValue: 1000, exerDuration: 30, standTime: 16 },
  exerciseHistoryData: [],
  lastDateTimeSport: '',
  lastTimeHeartRateData: {},
  lastTimeStampHeart: 0,
  heartRateIllustrationDetail: hourlySlots(),
  lastBloodOxygenData: {},
  lastTimeStampOxygen: 0,
  lastStressData: {},
  lastTimeStampStress: 0,
  sleepQualityData: {},
  sleepIllustartionDetail: [],
  lastTimeStampSleep: 0,
  lastVitalityScoreData: {},
  cycleData: noCycle,
  otaNewDescription: '',
  otaNewVersion: '',
  otaOldVersion: '',
  newVersionFlag: false,
  updateAnimateState: 0,
  isNewAccount: false,
  firstTimeViewPage: 0,
  showUnbindTip: false,
});
