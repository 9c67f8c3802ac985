import type { GpsPosition } from '../../device/GpsCorrector';
import { INITIAL_GPS_FIX } from './gpsFix';
import { initialWorkoutStatus, type WorkoutStatus } from './workoutStatus';

export interface WorkoutState {
  status: WorkoutStatus;
  /** Duration in seconds, without pauses. */
  sportTimes: number;

  /** Number of signal bars. 0 or less means that there is no signal. */
  gpsSignal: number;
  /** The route so far, oldest position first. */
  motionPointList: readonly GpsPosition[];
  /** Start of the route. Undefined until the phone has found its position. */
  startPoint: GpsPosition | undefined;

  distanceKm: number;
  /** Speed or pace as a formatted text. */
  speed: string;
  totalSteps: number;
  /** Energy in kilocalories. */
  calory: number;

  /** Whether a watch takes part in the workout. */
  isSportLink: boolean;
  /** The latest heart rate from the watch. */
  heartValue: number;

  /** Whether to show a tip on how to prevent the phone from ending the workout. */
  showsBatteryTip: boolean;
  /** Whether the buttons are locked, so that they can't be pressed by accident in a pocket. */
  isLock: boolean;
  /** Whether the end button is being pressed. */
  isEndPressed: boolean;
}

export const initialWorkoutState: WorkoutState = {
  status: initialWorkoutStatus,
  sportTimes: 0,
  gpsSignal: INITIAL_GPS_FIX.gpsSignal,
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
