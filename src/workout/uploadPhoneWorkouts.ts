import { failureText } from '../app/widgets/tellFailure';
import type { Session } from '../cloud/access/calling';
import { ask } from '../cloud/ask';

import type { LoginInfo } from '../cloud/loginInfo';
import { VmWatchFetchAccess } from '../cloud/VmWatchFetchAccess';
import { Strings } from '../i18n/lookup';
import { announce } from '../platform/announce';
import { ConsoleLog } from '../platform/ConsoleLog';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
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

/** Somebody else may have signed in during an upload: what is sent goes to whoever is signed in. */
async function isSomebodyElse(userId: string): Promise<boolean> {
  const login = await recordStore.load<LoginInfo>(USER_INFO).catch(() => undefined);
  return login !== undefined && String(login.userVO.userId) !== userId;
}

/**
 * Sends what could not be uploaded when it ended. Another user's workouts wait until that user is back. Gives the
 * reason for the last one that has to wait on.
 */
export async function uploadWaitingWorkouts(userId: string): Promise<string | undefined> {
  const tried = new Set<string>();
  // Looked up each time: a workout may have gone up by another way meanwhile.
  const next = async () => {
    const [hasLeft, waiting] = await Promise.all([isSomebodyElse(userId), waitingPhoneWorkouts()]);
    if (hasLeft) return undefined;
    return waiting.find((one) => String(one.userId) === userId && !tried.has(one.functionData));
  };
  let isAnyUploaded = false;
  let problem: string | undefined;
  for (let workout = await next(); workout; workout = await next()) {
    tried.add(workout.functionData);
    try {
      await uploadPhoneWorkout(workout);
      isAnyUploaded = true;
    } catch (failure) {
      problem = failureText(failure);
      ConsoleLog._onConsoleLog('WatchDataUpload', `a workout still waits: ${problem}`);
    }
  }
  if (isAnyUploaded) announce(Strings('Sports_upload_succeeded'));
  return problem;
}
