import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { mayRecordWorkout } from '../workoutPermissions';

/** What keeps a workout from being recorded: no positions at all, or none while the phone is in a pocket. */
export type Obstacle = 'positioning off' | 'not always allowed' | 'not allowed';

export const isPositioningOn = (): Promise<boolean> => Iot.devicesManager.isGpsEnabled().catch(() => true);

/** Asks for whatever a workout needs, each time one is about to begin. */
export async function findWorkoutObstacle(): Promise<Obstacle | undefined> {
  if (!(await mayRecordWorkout())) return phone.kind === 'ios' ? 'not always allowed' : 'not allowed';
  return (await isPositioningOn()) ? undefined : 'positioning off';
}

/** Lets the user take it out of the way. */
export function openSystemPage(obstacle: Obstacle | undefined): void {
  const { openGPS, goSettingPermission } = Iot.appManager;
  (obstacle === 'not allowed' ? goSettingPermission() : openGPS()).catch(() => {});
}
