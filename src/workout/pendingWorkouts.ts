import { currentBrowserTabId, isBrowserTabOpen, runInOneBrowserTab } from '../platform/browserTabs';
import { createUuid } from '../platform/createUuid';
import { FileStore } from '../platform/FileStore';
import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { SPORT_PHONE } from '../platform/storageKeys';

export { SPORT_PHONE } from '../platform/storageKeys';

/** A workout that was recorded with the phone and hasn't been uploaded yet. */
export interface SportPhoneRecord {
  /** Stays the same from the first draft to the finished workout, so that each version replaces the previous one. */
  id: string;
  userId: string;
  sportType: string;
  /** The workout as a hexadecimal string, in the format of the watch's records. */
  functionData: string;
  /**
   * Path of the finished workout's track file. Its name contains the start and end of the workout, and is also sent to
   * the cloud.
   */
  path: string;
  /** Name of the track file on the phone. Drafts have another one than the finished workout. */
  fileName: string;
  /** Always empty, because no watch recorded the workout. */
  deviceId: '';
  /** Only set for drafts: ID of the tab or app process that is recording the workout. */
  draftOf?: string;
}

/** A pending workout, including its track. */
export interface PendingWorkout extends SportPhoneRecord {
  /** The track's content. Undefined if the workout was loaded from the phone's storage. */
  track?: string;
}

const KEY_PREFIX = `${SPORT_PHONE}:`;

/**
 * Workouts that couldn't be stored, because the phone's storage is full. They stay here until there is space or the app
 * ends.
 */
const unstoredWorkouts = new Map<string, PendingWorkout>();

/**
 * Returns whether the workout or its track couldn't be stored. It will then be lost if the app is closed before the
 * upload.
 */
export const isWorkoutOnlyInMemory = (id: string) => unstoredWorkouts.has(id);

/**
 * IDs of workouts that were uploaded or discarded. They must not be uploaded again if the phone fails to delete them.
 */
const removedWorkoutIds = new Set<string>();

const getStorageKey = (id: string) => KEY_PREFIX + id;

/** Starts with the time, so that sorted IDs are in time order. */
export const createWorkoutId = () => `${Date.now()}-${createUuid()}`;

/**
 * Returns the current path of a file. Stored paths may be outdated, because iOS moves the app's files with each update.
 */
const getFilePath = (fileName: string) => `${FileStore.documentsFolder}/${fileName}`;

export const getTrackPath = ({ fileName }: SportPhoneRecord) => fileName && getFilePath(fileName);

/** All drafts of a workout use the same track file. The finished workout has another one. */
const getDraftFileName = (id: string) => `${id}.txt`;

const removeFile = async (fileName: string) => {
  if (fileName) await FileStore.remove(getFilePath(fileName)).catch(() => {});
};

/** Writes a file. Returns whether this succeeded. */
const tryToWriteFile = (path: string, text: string) =>
  FileStore.write(path, text).then(
    () => true,
    () => false,
  );

async function storeWorkout({ track, ...workout }: PendingWorkout): Promise<void> {
  const { id, fileName } = workout;
  const isTrackStored = track === undefined || (await tryToWriteFile(getFilePath(fileName), track));
  // The workout may have been uploaded while its track was being written.
  if (removedWorkoutIds.has(id)) return removeFile(fileName);
  // If the new track can't be stored, refer to that of the last draft, in case the app ends before there is space.
  const storedFileName = isTrackStored ? fileName : getDraftFileName(id);
  await recordStore.save(getStorageKey(id), { ...workout, fileName: storedFileName });
  if (!isTrackStored) throw new Error('The track could not be stored.');
  unstoredWorkouts.delete(id);
}

/** Stores a workout until it's uploaded. Fails if the workout or its track couldn't be stored. */
export function savePendingWorkout(workout: PendingWorkout): Promise<void> {
  unstoredWorkouts.set(workout.id, workout);
  return storeWorkout(workout);
}

/** Stores the current state of a running workout, in case the app ends before the workout does. */
export function saveWorkoutDraft(workout: PendingWorkout): Promise<void> {
  return storeWorkout({ ...workout, fileName: getDraftFileName(workout.id), draftOf: currentBrowserTabId });
}

type WorkoutFile = Pick<SportPhoneRecord, 'id' | 'fileName'>;

/** Deletes a workout that was uploaded or discarded. `fileName` is empty if only drafts were stored. */
export async function removePendingWorkout({ id, fileName }: WorkoutFile): Promise<void> {
  removedWorkoutIds.add(id);
  unstoredWorkouts.delete(id);
  await recordStore.remove(getStorageKey(id)).catch(() => {});
  await Promise.all([fileName, getDraftFileName(id)].map(removeFile));
}

/** Returns whether the workout still has to be uploaded. Another tab may have uploaded it meanwhile. */
export async function isUploadPending({ id }: SportPhoneRecord): Promise<boolean> {
  if (removedWorkoutIds.has(id)) return false;
  if (unstoredWorkouts.has(id)) return true;
  return recordStore.load(getStorageKey(id)).then(
    () => true,
    (error) => !(error instanceof NotFoundError),
  );
}

/** Tries again to store the workouts that exist only in memory. */
export async function storeUnstoredWorkouts(): Promise<void> {
  await Promise.allSettled([...unstoredWorkouts.values()].map(storeWorkout));
}

/**
 * Returns the workouts of all users that have to be uploaded, oldest first. If the app has ended during a workout, its
 * last draft is included. Also tries again to store the workouts that exist only in memory.
 */
export async function loadPendingWorkouts(): Promise<PendingWorkout[]> {
  await storeUnstoredWorkouts();
  const storedWorkouts = await loadStoredWorkouts().catch(() => []);
  const areStillRecording = await Promise.all(
    storedWorkouts.map(({ draftOf }) => draftOf && isBrowserTabOpen(draftOf)),
  );
  const finishedWorkouts = storedWorkouts.filter(
    ({ id }, index) => !areStillRecording[index] && !unstoredWorkouts.has(id) && !removedWorkoutIds.has(id),
  );
  return [...finishedWorkouts, ...unstoredWorkouts.values()];
}

async function loadStoredWorkouts(): Promise<SportPhoneRecord[]> {
  await runInOneBrowserTab(SPORT_PHONE, migrateLegacyRecords);
  const keys = await recordStore.getKeysWithPrefix(KEY_PREFIX);
  const workouts = await Promise.all(
    keys.sort().map((key) => recordStore.load<SportPhoneRecord | null>(key).catch(() => undefined)),
  );
  return workouts.filter((workout) => workout != null);
}

type LegacyRecord = Omit<SportPhoneRecord, 'id'>;

/**
 * Moves workouts from the format of earlier app versions, which stored all workouts in one record, or just a single
 * workout. Uploads start after that.
 */
async function migrateLegacyRecords(): Promise<void> {
  const legacyRecords = await recordStore
    .load<(LegacyRecord | null)[] | LegacyRecord>(SPORT_PHONE)
    .catch((error) => {
      if (error instanceof NotFoundError) return undefined;
      throw error;
    });
  if (!legacyRecords) return;
  for (const { draftOf: _, ...workout } of [legacyRecords].flat().filter((workout) => workout !== null)) {
    const id = `0-${workout.userId}-${workout.functionData}`;
    await recordStore.save(getStorageKey(id), { ...workout, id });
  }
  await recordStore.remove(SPORT_PHONE);
}
