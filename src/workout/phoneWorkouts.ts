import { StorageUtils } from '../platform/StorageUtils';
import { SPORT_PHONE } from '../platform/storageKeys';

export { SPORT_PHONE } from '../platform/storageKeys';

/** A workout that the phone recorded and could not upload yet. */
export interface SportPhoneRecord {
  userId: string;
  sportType: string;
  /** The record as a watch would write it, in hexadecimal. */
  functionData: string;
  /** Where its track lies on the phone. */
  path: string;
  fileName: string;
  /** No watch recorded it. */
  deviceId: '';
}

/** Earlier versions kept a single workout under the key. */
type Stored = SportPhoneRecord[] | SportPhoneRecord;

/** The workouts that wait for their upload, of all users of this phone, oldest first. */
export function waitingPhoneWorkouts(): Promise<SportPhoneRecord[]> {
  return new Promise((resolve) =>
    StorageUtils.getInstance()._load<Stored>(
      SPORT_PHONE,
      (stored) => resolve(Array.isArray(stored) ? stored : [stored]),
      () => resolve([]),
    ),
  );
}

let lastChange: Promise<void> = Promise.resolve();

/** One change after the other: a workout may end while an earlier one is being uploaded. */
function change(edit: (waiting: SportPhoneRecord[]) => SportPhoneRecord[]): Promise<void> {
  const changed = lastChange.then(async () => {
    const waiting = edit(await waitingPhoneWorkouts());
    if (waiting.length > 0) await StorageUtils.getInstance()._sava3(SPORT_PHONE, waiting, null);
    else StorageUtils.getInstance()._remove(SPORT_PHONE);
  });
  lastChange = changed.catch(() => {});
  return changed;
}

/** Lets a workout wait until its own user is signed in and the cloud can be reached. */
export function keepPhoneWorkout(workout: SportPhoneRecord): Promise<void> {
  return change((waiting) => [...waiting, workout]);
}

export function dropPhoneWorkout(workout: SportPhoneRecord): Promise<void> {
  const { userId, functionData } = workout;
  return change((waiting) =>
    waiting.filter((other) => other.userId !== userId || other.functionData !== functionData),
  );
}
