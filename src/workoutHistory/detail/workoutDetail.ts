import type { ExerciseHistoryItem } from '../workoutRecords';
import type { MinutesByZone } from './heartRateZones';

interface HeartRateSample {
  /** YYYY-MM-DD HH:mm:ss */
  logTime: string;
  value: number;
}

/** Details of a workout, as the cloud returns them. */
export interface MotionRecordDetail extends MinutesByZone {
  /** In metres. */
  distance?: number;
  steps?: number;
  movementTrack?: string;
  avgSpeed?: number;
  avgPace?: string;
  /** Newest first. */
  heartRate?: { max?: number; min?: number; data?: HeartRateSample[] };
  /** In hundredths. */
  aerobicEffect?: number;
  anaerobicEffect?: number;
  /** In minutes. */
  recoveryTime?: number;
  /** In thousandths. */
  vitalityPoint?: number;
  trainingLoad?: number;
  devNickName?: string;
  mac?: string;
  /** 1 if the workout was recorded by the phone. */
  dataFrom?: number | string;
}

/** Training effect of a workout, and the watch that recorded it. */
export interface SportTrainData {
  aerobicFraction: number;
  anaerobicFraction: number;
  /** In hours. */
  recoveryTime: number;
  vitalityPoint: number;
  trainingLoad: number;
  deviceName: string;
  mac: string;
}

/** Converts the training effect of a workout from the cloud's units. */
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

/** Updates the row in the list with the more precise values of the details. */
export function updateRowFromDetail(row: ExerciseHistoryItem, detail: MotionRecordDetail): void {
  const { distance = 0, steps = 0, avgSpeed = 0, avgPace = 0, heartRate } = detail;
  Object.assign(row, {
    exerciseValue: Math.max(distance, 0) / 1000,
    exerciseStep: steps,
    avgSpeed,
    avgPace,
    maxHeartRate: heartRate?.max ?? 0,
    minHeartRate: heartRate?.min ?? 0,
    // Use the track from the details only if the list has none: it may have been uploaded after the list was loaded.
    movementTrack: row.movementTrack || detail.movementTrack,
  } satisfies Partial<ExerciseHistoryItem>);
}

/** Returns the heart rate samples in chronological order. */
export const getHeartRateSamples = ({ heartRate }: MotionRecordDetail): HeartRateSample[] =>
  (heartRate?.data ?? []).filter(({ value }) => value > 0).reverse();
