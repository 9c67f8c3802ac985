/** A health record or workout in the format of the watch. The cloud returns the same format. */
export interface FunctionDataRecord {
  functionId: number | string;
  /** Hexadecimal bytes. Numbers start with their lowest byte. */
  functionData: string;
}

// All times are Unix timestamps in seconds.

export interface DailyStepRecord {
  time: number;
  stepValue: number;
  distanceValue: number;
  powerValue: number;
  exerciseDuration?: number;
  standTime?: number;
}

export interface SportModelRecord {
  starTimeValue: number;
  /** The sport's name in the app's language. */
  sportTypeValue: string;
  sportTypeTagValue: string;
  durationValue: number;
  powerValue: number;
  averageHeartRateValue: number;
  /** Duration of all workouts of today in seconds. */
  totalSpendTime: number;
  trainLoadValue?: number;

  // The following fields depend on the sport.
  stepValue?: number;
  distanceValue?: number;
  averageStepValue?: number;
  skipRopeCount?: number;
  skipRopeMaxCount?: number;
  skipRopeInterruptCount?: number;
  jetFrequency?: number;
  paddleCount?: number;
}

export interface HeartRateRecord {
  heartRateItemList: { heartRate: number; time: number }[];
}

export interface SleepRecord {
  fallSleepTime: number;
  awakeTime: number;
  deepSleepTimeLength: number;
  lightSleepTimeLength: number;
  activeSleepTimeLength: number;
  awakeTimeLength: number;
  breathQuality: number;
  sleepCount: number;
  sleepDetailList: { startTime: number; durationTime: number; sleepType: number }[];
  /** Whether the record is from the cloud. */
  isDownload: boolean;
}

export interface TimeValueRecord {
  time: number;
  value: number;
}

export interface BloodPressureRecord {
  time: number;
  bloodPressureSp: number;
  bloodPressureDp: number;
}

export interface VitalityScoreRecord {
  dateTimes: number;
  /** The score, multiplied by 1000. */
  lastValue: number;
}

export interface CurrentHeartValue {
  dataDate: string;
  currentData: {
    timeList: number[];
    valueList: number[];
    valueDate: string;
    lastValue: number;
    averageValue: number;
  };
  currentTimes: number;
  timeStamp: string;
}
