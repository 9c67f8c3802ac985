import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { canRecordWorkout } from '../workoutPermissions';

/** What keeps a workout from being recorded: no positions at all, or none while the phone is in a pocket. */
export type WorkoutBlocker = 'positioning off' | 'not always allowed' | 'not allowed';

export const isLocationEnabled = (): Promise<boolean> => Iot.devicesManager.isGpsEnabled().catch(() => true);

/** Asks for whatever a workout needs, each time one is about to begin. */
export async function findWorkoutBlocker(): Promise<WorkoutBlocker | undefined> {
  if (!(await canRecordWorkout())) return phone.os === 'ios' ? 'not always allowed' : 'not allowed';
  return (await isLocationEnabled()) ? undefined : 'positioning off';
}

/** Lets the user take it out of the way. */
export function openSystemSettings(blocker: WorkoutBlocker | undefined): void {
  const { openGPS, goSettingPermission } = Iot.appManager;
  (blocker === 'not allowed' ? goSettingPermission() : openGPS()).catch(() => {});
}
