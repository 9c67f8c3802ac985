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
import { inOneTab } from '../platform/tabs';
import {
  dropPhoneWorkout,
  type FreshWorkout,
  isStillWaiting,
  trackOf,
  waitingPhoneWorkouts,
} from './phoneWorkouts';
import { workoutForm } from './workoutForm';

/** Who asks for a workout that somebody is sending already shares its outcome: none goes up twice. */
const underWay = new Map<string, Promise<void>>();

/** Brings a waiting workout to the cloud; only then the phone forgets it. Fails with a `CloudFailure`. */
export function uploadPhoneWorkout(workout: FreshWorkout, signIn = getCurrentSession()): Promise<void> {
  const { id } = workout;
  const known = underWay.get(id);
  if (known) return known;
  const upload = inOneTab(id, () => send(workout, signIn)).finally(() => underWay.delete(id));
  underWay.set(id, upload);
  return upload;
}

async function send(workout: FreshWorkout, signIn: UserSession): Promise<void> {
  if (!(await isStillWaiting(workout))) return;
  const { sportType } = workout;
  const path = trackOf(workout);
  // A workout whose track is gone is still one.
  const hasTrack = workout.track !== undefined || (await FileStore.exists(path).catch(() => false));
  const form = await workoutForm(hasTrack ? { ...workout, path } : { ...workout, path, track: '' });
  const cloud = new VmWatchFetchAccess();
  await callCloudAs<SessionParams & { sportType: string }, unknown>(
    signIn,
    (params, onReply, onFailure) => cloud._onAddUserMotionTrajectory(params, form, onReply, onFailure),
    { sportType },
  );
  appEvents.emit('PhoneWorkoutUploaded');
  await dropPhoneWorkout(workout);
}

/**
 * Sends what could not be uploaded when it ended. Another user's workouts wait until that user is back. Gives the
 * reason for the last one that has to wait on.
 */
export async function uploadWaitingWorkouts(
  userId: string,
  signIn = getCurrentSession(),
): Promise<string | undefined> {
  const tried = new Set<string>();
  // Looked up each time: a workout may have gone up by another way meanwhile.
  const next = async () => {
    const waiting = await waitingPhoneWorkouts();
    if (signIn.hasEnded) return undefined;
    return waiting.find((one) => String(one.userId) === userId && !tried.has(one.id));
  };
  let isAnyUploaded = false;
  let problem: string | undefined;
  for (let workout = await next(); workout; workout = await next()) {
    tried.add(workout.id);
    // Who has begun an upload tells of it.
    const isOwn = !underWay.has(workout.id);
    try {
      await uploadPhoneWorkout(workout, signIn);
      isAnyUploaded ||= isOwn;
    } catch (failure) {
      problem = getErrorMessage(failure);
      ConsoleLog._onConsoleLog('WatchDataUpload', `a workout still waits: ${problem}`);
    }
  }
  if (isAnyUploaded && !signIn.hasEnded) toastShort(Strings('Sports_upload_succeeded'));
  return problem;
}
