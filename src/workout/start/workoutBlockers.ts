import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { requestRecordingPermissions } from '../workoutPermissions';

/**
 * Reasons why a workout can't be recorded: location services are off, or the app lacks permissions. On iOS, the app
 * always needs access to the location, also in the background.
 */
export type WorkoutBlocker = 'location disabled' | 'location not always allowed' | 'missing permissions';

export const isLocationEnabled = (): Promise<boolean> => Iot.devicesManager.isGpsEnabled().catch(() => true);

/**
 * Asks for the permissions that a workout needs, and returns what still prevents the workout. Call this before each
 * workout.
 */
export async function requestWorkoutAccess(): Promise<WorkoutBlocker | undefined> {
  if (!(await requestRecordingPermissions()))
    return phone.os === 'ios' ? 'location not always allowed' : 'missing permissions';
  return (await isLocationEnabled()) ? undefined : 'location disabled';
}

/** Opens the system settings in which the user can remove the blocker. */
export function openSystemSettings(blocker: WorkoutBlocker | undefined): void {
  const { openGPS, goSettingPermission } = Iot.appManager;
  (blocker === 'missing permissions' ? goSettingPermission() : openGPS()).catch(() => {});
}
