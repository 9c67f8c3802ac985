/** One record of a watch function, as the watch reports it and the cloud hands it back. */
export interface FunctionDataRecord {
  functionId: number | string;
  /** Hexadecimal text, its numbers with the lowest byte first. */
  functionData: string;
}

// Times are Unix seconds throughout.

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
  /** Seconds of all workouts of today. */
  totalSpendTime: number;
  trainLoadValue?: number;

  // What else there is depends on the sport.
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
  /** Whether it came from the cloud. */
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
  /** Thousandths of a point. */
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
