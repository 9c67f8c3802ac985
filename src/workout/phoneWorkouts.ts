import { FileStore } from '../platform/FileStore';
import { StorageUtils } from '../platform/StorageUtils';
import { SPORT_PHONE } from '../platform/storageKeys';

export { SPORT_PHONE } from '../platform/storageKeys';

/** A workout that the phone recorded and could not upload yet. */
export interface SportPhoneRecord {
  userId: string;
  sportType: string;
  /** The record as a watch would write it, in hexadecimal. */
  functionData: string;
  /** Where its track lies on the phone; empty for a workout without one. */
  path: string;
  fileName: string;
  /** No watch recorded it. */
  deviceId: '';
  /** Of a workout that was not over yet: the run of the app that was recording it. */
  draftOf?: number;
}

/** iOS moves the app's files with every update: the path of then may be no longer the one of now. */
export const trackOf = ({ fileName }: SportPhoneRecord) => fileName && `${FileStore.documents}/${fileName}`;

/** Earlier versions kept a single workout under the key. */
type Stored = SportPhoneRecord[] | SportPhoneRecord;

/** Tells this run of the app from those before it. */
const THIS_RUN = Date.now();

const isUnderWay = ({ draftOf }: SportPhoneRecord) => draftOf === THIS_RUN;

/** Fails when the phone's store does: who took that for "none" would write over what waits. */
function stored(): Promise<SportPhoneRecord[]> {
  return new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load<Stored>(
      SPORT_PHONE,
      (workouts) => resolve(Array.isArray(workouts) ? workouts : [workouts]),
      (name, message) => (name === 'NotFoundError' ? resolve([]) : reject(new Error(message))),
    ),
  );
}

/**
 * The workouts that wait for their upload, of all users of this phone, oldest first. One that the app did not live to
 * finish is among them, as far as it had come.
 */
export async function waitingPhoneWorkouts(): Promise<SportPhoneRecord[]> {
  return (await stored().catch(() => [])).filter((workout) => !isUnderWay(workout));
}

let lastChange: Promise<void> = Promise.resolve();

/** One change after the other: a workout may end while an earlier one is being uploaded. */
function change(edit: (workouts: SportPhoneRecord[]) => SportPhoneRecord[]): Promise<void> {
  const changed = lastChange.then(async () => {
    const workouts = edit(await stored());
    if (workouts.length > 0) await StorageUtils.getInstance()._sava3(SPORT_PHONE, workouts, null);
    else StorageUtils.getInstance()._remove(SPORT_PHONE);
  });
  lastChange = changed.catch(() => {});
  return changed;
}

/** Lets a workout wait until its own user is signed in and the cloud can be reached. */
export function keepPhoneWorkout(workout: SportPhoneRecord): Promise<void> {
  return change((workouts) => [...workouts.filter((other) => !isUnderWay(other)), workout]);
}

/** What is to be left of the workout under way, should the app end before it. */
export function keepDraft(workout: SportPhoneRecord): Promise<void> {
  return keepPhoneWorkout({ ...workout, draftOf: THIS_RUN });
}

export function dropDraft(): Promise<void> {
  return change((workouts) => workouts.filter((workout) => !isUnderWay(workout)));
}

export function dropPhoneWorkout({ userId, functionData }: SportPhoneRecord): Promise<void> {
  return change((workouts) =>
    workouts.filter((other) => other.userId !== userId || other.functionData !== functionData),
  );
}
