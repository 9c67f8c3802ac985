/** The cloud's statistics for one type of health records, one watch and one period. */
export interface FunctionStatisticData<Total = object> {
  functionId?: number | string;
  /** Undefined if the period has no records. */
  total?: Total;
}

/** 1 is deep sleep, 2 light sleep, 3 REM sleep, and 4 awake. */
export type SleepStageType = 1 | 2 | 3 | 4;

export interface SleepStage {
  /** Local time as "YYYY-MM-DD HH:mm:ss", like all times in this file. */
  stageStartTime: string;
  /** Duration in minutes. */
  stageDuration: number;
  stageSleepType: SleepStageType;
}

/** Duration of each sleep stage in seconds. */
export interface SleepStageTimes {
  deepSleepTime: number;
  lightSleepTime: number;
  rapidEyeMovementTime: number;
  wideAwakeTime: number;
}

export interface SleepDayRecord extends SleepStageTimes {
  startTime: string;
  endTime: string;
  sleepStages: SleepStage[];
}

/** The sleep of one day in a week or month, or of one month in a year. */
export interface SleepPeriodEntry extends SleepStageTimes {
  /** Number of the day or month, starting at 1. A week starts on Monday. */
  index: number;
  /** Total duration of the naps in minutes. */
  smallSleepTime: number;
}

/** Totals of a period. Durations have the format "07时30分", and ratios "23%". */
export interface SleepTotal {
  totalSleepTime: string;
  totalNightSleepTime: string;
  totalDeepSleepTime: string;
  totalLightSleepTime: string;
  totalRapidEyeMovementTime: string;
  totalWideAwakeTime: string;
  totalDeepSleepRatio: string;
  totalLightSleepRatio: string;
  totalRapidEyeMovementRatio: string;
  totalWideAwakeRatio: string;
  /** Average sleep per day in minutes. */
  totalSleepAvg: number;
}

export interface SleepStatisticData<Entry = SleepDayRecord> extends FunctionStatisticData<SleepTotal> {
  sleep_data?: Entry[];
}

/** One measured value and its time. */
export interface Sample {
  logTime: string;
  val: number;
}

export interface SampleEntry {
  /** Day of the week (Monday is 1), day of the month, or month. */
  index: number;
  /** Average of the samples. Undefined if there are none. */
  avg?: number;
  count?: number;
  /** Single samples. Only set if the period is one day. */
  dataList?: Sample[];
}

export interface SampleTotal {
  totalAvg: number;
  totalMax: number;
  totalMin: number;
}

/** Statistics of heart rates or resting heart rates. Those of resting heart rates have only an average. */
export interface HeartRateStatisticData
  extends FunctionStatisticData<Pick<SampleTotal, 'totalAvg'> & Partial<SampleTotal>> {
  heart_rate?: SampleEntry[];
}

export interface BloodOxygenStatisticData extends FunctionStatisticData<SampleTotal> {
  blood_oxygen?: SampleEntry[];
}

export interface StressStatisticData extends FunctionStatisticData<SampleTotal> {
  watch_stress?: SampleEntry[];
}
