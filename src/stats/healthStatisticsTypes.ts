/** What the cloud works out of the records of one function, one watch and one period. */
export interface FunctionStatisticData<Total = object> {
  functionId?: number | string;
  /** Missing for a period without records. */
  total?: Total;
}

/** 1 deep, 2 light, 3 rapid eye movement, 4 awake. */
export type SleepStageType = 1 | 2 | 3 | 4;

export interface SleepStage {
  /** Local time, as all texts of time here: "YYYY-MM-DD HH:mm:ss". */
  stageStartTime: string;
  /** Minutes. */
  stageDuration: number;
  stageSleepType: SleepStageType;
}

/** In seconds. */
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

/** One day of a week or of a month, or one month of a year. */
export interface SleepPeriodEntry extends SleepStageTimes {
  /** From 1; a week's first day is Monday. */
  index: number;
  /** Minutes of naps. */
  smallSleepTime: number;
}

/** Durations read "07时30分", shares "23%". */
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
  /** Minutes a day. */
  totalSleepAvg: number;
}

export interface SleepStatisticData<Entry = SleepDayRecord> extends FunctionStatisticData<SleepTotal> {
  sleep_data?: Entry[];
}

export interface Sample {
  logTime: string;
  val: number;
}

export interface SampleEntry {
  /** From 1: the day of the week (Monday first) or of the month, or the month. */
  index: number;
  /** Missing without samples. */
  avg?: number;
  count?: number;
  /** For a single day only. */
  dataList?: Sample[];
}

export interface SampleTotal {
  totalAvg: number;
  totalMax: number;
  totalMin: number;
}

/** Heart rates; resting heart rates have an average only. */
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
