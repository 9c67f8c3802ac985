import type { GpsPosition } from '../../device/GpsCorrector';
import { initialStatus, type WorkoutStatus } from './workoutStatus';

export interface WorkoutState {
  status: WorkoutStatus;
  /** Seconds of movement. */
  sportTimes: number;

  /** Bars that are lit; fewer than one when there is no signal. */
  gpsSignal: number;
  /** The way so far, oldest first. */
  motionPointList: readonly GpsPosition[];
  /** Where the way begins; none until the phone has found its position. */
  startPoint: GpsPosition | undefined;

  distanceKm: number;
  /** Speed or pace, as it is shown. */
  speed: string;
  totalSteps: number;
  /** Kilocalories. */
  calory: number;

  /** The watch has joined the workout. */
  isSportLink: boolean;
  /** The watch's last heart rate. */
  heartValue: number;

  /** How to keep the phone from ending the workout. */
  showsBatteryTip: boolean;
  /** The buttons are safe from a pocket. */
  isLock: boolean;
  /** A finger is on the end button. */
  isEndPressed: boolean;
}

export const initialWorkoutState: WorkoutState = {
  status: initialStatus,
  sportTimes: 0,
  gpsSignal: 2,
  motionPointList: [],
  startPoint: undefined,
  distanceKm: 0,
  speed: '0',
  totalSteps: 0,
  calory: 0,
  isSportLink: false,
  heartValue: 0,
  showsBatteryTip: false,
  isLock: false,
  isEndPressed: false,
};
