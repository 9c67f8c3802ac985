import type { Session } from '../cloud/access/calling';
import { ask } from '../cloud/ask';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { announce } from '../platform/announce';
import { ConsoleLog } from '../platform/ConsoleLog';
import { FileStore } from '../platform/FileStore';
import { dropPhoneWorkout, type SportPhoneRecord, trackOf, waitingPhoneWorkouts } from './phoneWorkouts';
import { workoutForm } from './workoutForm';

/** Who asks for a workout that somebody is sending already shares its outcome: none goes up twice. */
const underWay = new Map<string, Promise<void>>();

/** Brings a waiting workout to the cloud; only then the phone forgets it. Fails with a `CloudFailure`. */
export function uploadPhoneWorkout(workout: SportPhoneRecord): Promise<void> {
  const name = `${workout.userId} ${workout.functionData}`;
  const known = underWay.get(name);
  if (known) return known;
  const upload = send(workout).finally(() => underWay.delete(name));
  underWay.set(name, upload);
  return upload;
}

async function send(workout: SportPhoneRecord): Promise<void> {
  const { sportType } = workout;
  const path = trackOf(workout);
  const form = await workoutForm({ ...workout, path });
  const cloud = new VmWatchFetchAccess();
  await ask<Session & { sportType: string }, unknown>(
    (params, onReply, onFailure) => cloud._onAddUserMotionTrajectory(params, form, onReply, onFailure),
    { sportType },
  );
  await dropPhoneWorkout(workout);
  if (path) await FileStore.remove(path).catch(() => {});
}

/** Sends what could not be uploaded when it ended. Another user's workouts wait until that user is back. */
export async function uploadWaitingWorkouts(userId: string): Promise<void> {
  const waiting = await waitingPhoneWorkouts();
  let isAnyUploaded = false;
  for (const workout of waiting.filter((one) => String(one.userId) === userId)) {
    await uploadPhoneWorkout(workout).then(
      () => {
        isAnyUploaded = true;
      },
      ({ message }: Error) =>
        ConsoleLog._onConsoleLog('WatchDataUpload', `a workout still waits: ${message}`),
    );
  }
  if (isAnyUploaded) announce(Strings('Sports_upload_succeeded'));
}
