import { createUuid } from '../platform/createUuid';
import { FileStore } from '../platform/FileStore';
import { recordStore } from '../platform/storage/RecordStore';
import { SPORT_PHONE } from '../platform/storageKeys';

export { SPORT_PHONE } from '../platform/storageKeys';

/** A workout that was recorded with the phone and hasn't been uploaded yet, as it's stored on the phone. */
export interface SportPhoneRecord {
  userId: string;
  sportType: string;
  /** The workout as a hexadecimal string, in the format of the watch's records. */
  functionData: string;
  /** URI of the track file. */
  path: string;
  /** The name of the track in the cloud. It contains the start and the end of the workout. */
  fileName: string;
  /** Always empty, because no watch recorded the workout. */
  deviceId: '';
}

export interface PendingWorkout extends SportPhoneRecord {
  /** Stays the same from the first draft to the finished workout, so that each version replaces the previous one. */
  id: string;
  /** The track's content. Undefined if the workout was loaded from the phone's storage. */
  track?: string;
}

/**
 * Finished workouts that couldn't be stored, because the phone's storage is full. They stay here until there is space
 * or the app ends.
 */
const unstoredWorkouts = new Map<string, PendingWorkout>();

/** Returns whether the workout couldn't be stored. It will then be lost if the app is closed before the upload. */
export const isWorkoutOnlyInMemory = (id: string) => unstoredWorkouts.has(id);

/** Starts with the time, so that sorted IDs are in time order. */
export const createWorkoutId = () => `${Date.now()}-${createUuid()}`;

const getStorageKey = (id: string) => SPORT_PHONE + id;

/**
 * Returns the current path of a workout's track file. The stored path may be outdated, because iOS moves the app's
 * files with each update.
 */
export const getTrackPath = ({ path }: Pick<SportPhoneRecord, 'path'>) =>
  FileStore.documentsFolder + path.slice(path.lastIndexOf('/'));

/**
 * Stores a workout in place of its previous version. Call this during the workout, in case the app ends before the
 * workout does.
 */
export async function saveWorkoutDraft({ id, track, ...workout }: PendingWorkout): Promise<void> {
  if (track !== undefined) await FileStore.write(getTrackPath(workout), track);
  await recordStore.save(getStorageKey(id), workout);
}

/** Stores a finished workout until it's uploaded. If this fails, the workout stays in memory. */
export async function savePendingWorkout(workout: PendingWorkout): Promise<void> {
  try {
    await saveWorkoutDraft(workout);
    unstoredWorkouts.delete(workout.id);
  } catch (error) {
    unstoredWorkouts.set(workout.id, workout);
    throw error;
  }
}

/** Deletes a workout that was uploaded or discarded. */
export async function removePendingWorkout(workout: Pick<PendingWorkout, 'id' | 'path'>): Promise<void> {
  unstoredWorkouts.delete(workout.id);
  await recordStore.remove(getStorageKey(workout.id)).catch(() => {});
  await FileStore.remove(getTrackPath(workout)).catch(() => {});
}

/**
 * Returns the workouts of all users that have to be uploaded, oldest first. If the app has ended during a workout, its
 * last draft is included. First tries again to store the workouts that exist only in memory.
 */
export async function loadPendingWorkouts(): Promise<PendingWorkout[]> {
  await Promise.allSettled([...unstoredWorkouts.values()].map(savePendingWorkout));
  const keys = await recordStore.getKeysWithPrefix(SPORT_PHONE).catch(() => []);
  const ids = keys.sort().map((key) => key.slice(SPORT_PHONE.length));
  const storedWorkouts = await Promise.all(
    ids.filter((id) => !unstoredWorkouts.has(id)).map((id) => loadWorkout(id).catch(() => undefined)),
  );
  return [...storedWorkouts.filter((workout) => workout !== undefined), ...unstoredWorkouts.values()];
}

const loadWorkout = async (id: string): Promise<PendingWorkout> => ({
  ...(await recordStore.load<SportPhoneRecord>(getStorageKey(id))),
  id,
});
