import { getErrorMessage } from '../app/widgets/showError';
import { toastShort } from '../app/widgets/toast';
import type { SessionParams } from '../cloud/access/requestHelpers';
import { callCloudAs } from '../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../cloud/UserSession';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { ConsoleLog } from '../platform/ConsoleLog';
import { appEvents } from '../platform/events';
import { FileStore } from '../platform/FileStore';
import { runInOneTab } from '../platform/tabs';
import { createWorkoutForm } from './createWorkoutForm';
import {
  getTrackPath,
  isUploadPending,
  loadPendingWorkouts,
  type PendingWorkout,
  removePendingWorkout,
} from './pendingWorkouts';

/** Who asks for a workout that somebody is sending already shares its outcome: none goes up twice. */
const runningUploads = new Map<string, Promise<void>>();

/** Brings a waiting workout to the cloud; only then the phone forgets it. Fails with a `CloudFailure`. */
export function uploadPendingWorkout(workout: PendingWorkout, session = getCurrentSession()): Promise<void> {
  const { id } = workout;
  const runningUpload = runningUploads.get(id);
  if (runningUpload) return runningUpload;
  const upload = runInOneTab(id, () => sendWorkout(workout, session)).finally(() =>
    runningUploads.delete(id),
  );
  runningUploads.set(id, upload);
  return upload;
}

async function sendWorkout(workout: PendingWorkout, session: UserSession): Promise<void> {
  if (!(await isUploadPending(workout))) return;
  const { sportType } = workout;
  const path = getTrackPath(workout);
  // A workout whose track is gone is still one.
  const hasTrack = workout.track !== undefined || (await FileStore.exists(path).catch(() => false));
  const form = await createWorkoutForm(hasTrack ? { ...workout, path } : { ...workout, path, track: '' });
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
 * Sends what could not be uploaded when it ended. Another user's workouts wait until that user is back. Gives the
 * reason for the last one that has to wait on.
 */
export async function uploadPendingWorkouts(
  userId: string,
  session = getCurrentSession(),
): Promise<string | undefined> {
  const triedIds = new Set<string>();
  // Looked up each time: a workout may have gone up by another way meanwhile.
  const findNextWorkout = async () => {
    const pendingWorkouts = await loadPendingWorkouts();
    if (session.hasEnded) return undefined;
    return pendingWorkouts.find((workout) => String(workout.userId) === userId && !triedIds.has(workout.id));
  };
  let isAnyUploaded = false;
  let errorMessage: string | undefined;
  for (let workout = await findNextWorkout(); workout; workout = await findNextWorkout()) {
    triedIds.add(workout.id);
    // Who has begun an upload tells of it.
    const isNewUpload = !runningUploads.has(workout.id);
    try {
      await uploadPendingWorkout(workout, session);
      isAnyUploaded ||= isNewUpload;
    } catch (failure) {
      errorMessage = getErrorMessage(failure);
      ConsoleLog._onConsoleLog('WatchDataUpload', `a workout still waits: ${errorMessage}`);
    }
  }
  if (isAnyUploaded && !session.hasEnded) toastShort(Strings('Sports_upload_succeeded'));
  return errorMessage;
}
