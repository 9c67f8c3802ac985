import type { ExerciseHistoryItem } from '../workoutRecords';
import type { MinutesByZone } from './zones';

interface HeartRateSample {
  /** YYYY-MM-DD HH:mm:ss */
  logTime: string;
  value: number;
}

/** What the cloud tells of one workout. */
export interface MotionRecordDetail extends MinutesByZone {
  /** Metres. */
  distance?: number;
  steps?: number;
  movementTrack?: string;
  avgSpeed?: number;
  avgPace?: string;
  /** Newest first. */
  heartRate?: { max?: number; min?: number; data?: HeartRateSample[] };
  /** Hundredths. */
  aerobicEffect?: number;
  anaerobicEffect?: number;
  /** Minutes. */
  recoveryTime?: number;
  /** Thousandths. */
  vitalityPoint?: number;
  trainingLoad?: number;
  devNickName?: string;
  mac?: string;
  /** 1 for a workout of the phone. */
  dataFrom?: number | string;
}

/** What the workout did for the one who did it, and the watch that saw it. */
export interface SportTrainData {
  aerobicFraction: number;
  anaerobicFraction: number;
  /** Hours. */
  recoveryTime: number;
  vitalityPoint: number;
  trainingLoad: number;
  deviceName: string;
  mac: string;
}

export function sportTrainData(detail: MotionRecordDetail): SportTrainData {
  const { aerobicEffect = 0, anaerobicEffect = 0, recoveryTime = 0, vitalityPoint = 0 } = detail;
  return {
    aerobicFraction: aerobicEffect / 100,
    anaerobicFraction: anaerobicEffect / 100,
    recoveryTime: recoveryTime / 60,
    vitalityPoint: vitalityPoint / 1000,
    trainingLoad: detail.trainingLoad ?? 0,
    deviceName: detail.devNickName ?? '',
    mac: detail.mac ?? '',
  };
}

/** Writes into the list's row what the detail says better. */
export function updateRowFromDetail(row: ExerciseHistoryItem, detail: MotionRecordDetail): void {
  const { distance = 0, steps = 0, avgSpeed = 0, avgPace = 0, heartRate } = detail;
  Object.assign(row, {
    exerciseValue: Math.max(distance, 0) / 1000,
    exerciseStep: steps,
    avgSpeed,
    avgPace,
    maxHeartRate: heartRate?.max ?? 0,
    minHeartRate: heartRate?.min ?? 0,
    // The track may have come later than the list.
    movementTrack: row.movementTrack || detail.movementTrack,
  } satisfies Partial<ExerciseHistoryItem>);
}

/** The samples as they were taken one after the other. */
export const getHeartRateSamples = ({ heartRate }: MotionRecordDetail): HeartRateSample[] =>
  (heartRate?.data ?? []).filter(({ value }) => value > 0).reverse();
