import { getErrorMessage } from '../app/widgets/showError';
import { toastShort } from '../app/widgets/toast';
import type { SessionParams } from '../cloud/access/requestHelpers';
import { callCloudAs } from '../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../cloud/UserSession';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { runInOneBrowserTab } from '../platform/browserTabs';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { createWorkoutForm } from './createWorkoutForm';
import {
  getTrackPath,
  isUploadPending,
  loadPendingWorkouts,
  type PendingWorkout,
  removePendingWorkout,
} from './pendingWorkouts';

/**
 * Running uploads by workout ID. A second request for the same workout gets the same promise, so that no workout is
 * uploaded twice.
 */
const runningUploads = new Map<string, Promise<void>>();

/** Uploads a pending workout, and deletes it from the phone afterwards. Fails with a `CloudFailure`. */
export function uploadPendingWorkout(workout: PendingWorkout, session = getCurrentSession()): Promise<void> {
  const { id } = workout;
  const runningUpload = runningUploads.get(id);
  if (runningUpload) return runningUpload;
  const uploadPromise = runInOneBrowserTab(id, () => uploadIfStillPending(workout, session)).finally(() =>
    runningUploads.delete(id),
  );
  runningUploads.set(id, uploadPromise);
  return uploadPromise;
}

async function uploadIfStillPending(workout: PendingWorkout, session: UserSession): Promise<void> {
  if (!(await isUploadPending(workout))) return;
  const { sportType, track = '' } = workout;
  const path = getTrackPath(workout);
  // The track of a draft has another name on the phone.
  const fileName = workout.path.slice(workout.path.lastIndexOf('/') + 1);
  const hasFile = await FileStore.exists(path).catch(() => false);
  // A workout without its track is still worth uploading.
  const form = await createWorkoutForm({ ...workout, path, fileName, track: hasFile ? undefined : track });
  const cloud = new VmWatchFetchAccess();
  await callCloudAs<SessionParams & { sportType: string }, unknown>(
    session,
    (params, onResponse, onFailure) => cloud._onAddUserMotionTrajectory(params, form, onResponse, onFailure),
    { sportType },
  );
  appEvents.emit('PhoneWorkoutUploaded');
  await removePendingWorkout(workout);
}

/**
 * Uploads the pending workouts of this user. Those of other users have to wait until they sign in again.
 */
export async function uploadPendingWorkouts(userId: string, session = getCurrentSession()): Promise<void> {
  const triedWorkoutIds = new Set<string>();
  // Load the list each time, because another part of the app may have uploaded a workout meanwhile.
  const findNextWorkout = async () => {
    const pendingWorkouts = await loadPendingWorkouts();
    if (session.hasEnded) return undefined;
    return pendingWorkouts.find(
      (workout) => String(workout.userId) === userId && !triedWorkoutIds.has(workout.id),
    );
  };
  let hasUploadedWorkout = false;
  for (let workout = await findNextWorkout(); workout; workout = await findNextWorkout()) {
    triedWorkoutIds.add(workout.id);
    // If another part of the app has started the upload, it also shows the result.
    const isNewUpload = !runningUploads.has(workout.id);
    try {
      await uploadPendingWorkout(workout, session);
      hasUploadedWorkout ||= isNewUpload;
    } catch (failure) {
      const message = `a workout could not be uploaded: ${getErrorMessage(failure)}`;
      ConsoleLog._onConsoleLog('WatchDataUpload', message);
    }
  }
  if (hasUploadedWorkout && !session.hasEnded) toastShort(Strings('Sports_upload_succeeded'));
}
