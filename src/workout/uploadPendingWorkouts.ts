import { getErrorMessage } from '../app/widgets/showError';
import { getCurrentSession, type UserSession } from '../cloud/UserSession';
import { isActivityRunning } from '../device/activities';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import {
  getTrackPath,
  isWorkoutOnlyInMemory,
  loadPendingWorkouts,
  type PendingWorkout,
  removePendingWorkout,
} from './pendingWorkouts';
import { uploadWorkout } from './uploadWorkout';

/**
 * Running and successful uploads by workout ID. A second request for the same workout gets the same promise, so that no
 * workout is uploaded twice.
 */
const uploads = new Map<string, Promise<void>>();

/** Uploads a pending workout, and deletes it from the phone afterwards. Fails with a `CloudFailure`. */
export async function uploadPendingWorkout(
  workout: PendingWorkout,
  session = getCurrentSession(),
): Promise<void> {
  const { id } = workout;
  let upload = uploads.get(id);
  if (!upload) {
    upload = uploadPhoneWorkout(workout, session).catch((failure) => {
      uploads.delete(id);
      throw failure;
    });
    uploads.set(id, upload);
  }
  await upload;
  // A full phone can fail to delete the workout. If it's still stored after its upload, this deletes it.
  await removePendingWorkout(workout);
}

async function uploadPhoneWorkout(workout: PendingWorkout, session: UserSession): Promise<void> {
  const path = getTrackPath(workout);
  // If the finished workout exists only in memory, the file may contain the track of an older draft. If `exists` fails,
  // the file is probably there, and the route must not be lost.
  const hasFile = !isWorkoutOnlyInMemory(workout.id) && (await FileStore.exists(path).catch(() => true));
  // A workout without its track is still worth uploading.
  await uploadWorkout(session, workout, hasFile ? path : undefined, workout.track);
  appEvents.emit('PhoneWorkoutUploaded');
}

/**
 * Uploads the pending workouts of this user. Those of other users have to wait until these users log in again. During a
 * workout, nothing is uploaded, because its draft is also in the list.
 */
export async function uploadPendingWorkouts(userId: string, session = getCurrentSession()): Promise<void> {
  if (isActivityRunning('workout')) return;
  for (const workout of await loadPendingWorkouts()) {
    if (String(workout.userId) !== userId) continue;
    await uploadPendingWorkout(workout, session).catch((failure) => {
      const message = `a workout could not be uploaded: ${getErrorMessage(failure)}`;
      ConsoleLog._onConsoleLog('WatchDataUpload', message);
    });
  }
}
