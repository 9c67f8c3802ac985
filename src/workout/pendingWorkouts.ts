import { createUuid } from '../platform/createUuid';
import { FileStore } from '../platform/FileStore';
import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { SPORT_PHONE } from '../platform/storageKeys';
import { currentTabId, isTabOpen, runInOneTab } from '../platform/tabs';

export { SPORT_PHONE } from '../platform/storageKeys';

/** A workout that the phone recorded and could not upload yet. */
export interface SportPhoneRecord {
  /** The same from the first draft on: the finished workout takes the draft's place. */
  id: string;
  userId: string;
  sportType: string;
  /** The record as a watch would write it, in hexadecimal. */
  functionData: string;
  /** Where its track lies on the phone. */
  path: string;
  fileName: string;
  /** No watch recorded it. */
  deviceId: '';
  /** Of a workout that was not over yet: the app that was recording it. */
  draftOf?: string;
}

/** With what only the memory holds of it. */
export interface PendingWorkout extends SportPhoneRecord {
  /** The track itself, where the phone has no room for its file. */
  track?: string;
  /** The last draft's track, which is of no use any more. */
  draftFile?: string;
}

const KEY_PREFIX = `${SPORT_PHONE}:`;

/** What the phone has no room for: it lasts until there is room, or until the app ends. */
const unstoredWorkouts = new Map<string, PendingWorkout>();

/** Whether the phone couldn't store the workout or its track: what is missing is lost when the app is closed. */
export const isOnlyInMemory = (id: string) => unstoredWorkouts.has(id);

/** What is done with. Should the phone fail to forget one, it must not come up again. */
const removedIds = new Set<string>();

const getStorageKey = (id: string) => KEY_PREFIX + id;

/** Sorted by them, the oldest workout comes first. */
export const createWorkoutId = () => `${Date.now()}-${createUuid()}`;

/** iOS moves the app's files with every update: the path of then may be no longer the one of now. */
const getFilePath = (fileName: string) => `${FileStore.documents}/${fileName}`;

export const getTrackPath = ({ fileName }: SportPhoneRecord) => fileName && getFilePath(fileName);

const removeFile = async (fileName: string | undefined) => {
  if (fileName) await FileStore.remove(getFilePath(fileName)).catch(() => {});
};

const failsToWrite = (path: string, text: string) =>
  FileStore.write(path, text).then(
    () => false,
    () => true,
  );

async function storeWorkout({ track, draftFile, ...workout }: PendingWorkout): Promise<void> {
  const { id, fileName } = workout;
  const isTrackUnsaved = track !== undefined && (await failsToWrite(getFilePath(fileName), track));
  // Somebody else may have sent the workout while its track was being written.
  if (removedIds.has(id)) return removeFile(fileName);
  // Should the app end before there is room, the track of the last draft has to do.
  await recordStore.save(
    getStorageKey(id),
    isTrackUnsaved && draftFile ? { ...workout, fileName: draftFile } : workout,
  );
  if (isTrackUnsaved) throw new Error('The phone has no room for the track.');
  unstoredWorkouts.delete(id);
  await removeFile(draftFile);
}

/** Lets a workout wait until its user is signed in and the cloud can be reached. Fails when only the memory holds it. */
export function savePendingWorkout(workout: PendingWorkout): Promise<void> {
  unstoredWorkouts.set(workout.id, workout);
  return storeWorkout(workout);
}

/** What is to be left of the workout under way, should the app end before it. */
export function saveWorkoutDraft(workout: PendingWorkout): Promise<void> {
  return storeWorkout({ ...workout, draftOf: currentTabId });
}

/** The cloud has it, or nobody wants it. To forget it takes no room. */
export async function removePendingWorkout({ id, fileName }: SportPhoneRecord): Promise<void> {
  const draftFile = unstoredWorkouts.get(id)?.draftFile;
  removedIds.add(id);
  unstoredWorkouts.delete(id);
  await recordStore.remove(getStorageKey(id)).catch(() => {});
  await Promise.all([fileName, draftFile].map(removeFile));
}

/** Another tab may have sent it meanwhile. */
export async function isUploadPending({ id }: SportPhoneRecord): Promise<boolean> {
  if (removedIds.has(id)) return false;
  if (unstoredWorkouts.has(id)) return true;
  return recordStore.load(getStorageKey(id)).then(
    () => true,
    (error) => !(error instanceof NotFoundError),
  );
}

/**
 * The workouts that wait for their upload, of all users of this phone, oldest first. One that the app did not live to
 * finish is among them, as far as it had come.
 */
export async function loadPendingWorkouts(): Promise<PendingWorkout[]> {
  await Promise.allSettled([...unstoredWorkouts.values()].map(storeWorkout));
  const stored = await loadStoredWorkouts().catch(() => []);
  const areStillRecording = await Promise.all(stored.map(({ draftOf }) => draftOf && isTabOpen(draftOf)));
  const finishedWorkouts = stored.filter(
    ({ id }, index) => !areStillRecording[index] && !unstoredWorkouts.has(id) && !removedIds.has(id),
  );
  return [...finishedWorkouts, ...unstoredWorkouts.values()];
}

async function loadStoredWorkouts(): Promise<SportPhoneRecord[]> {
  await runInOneTab(SPORT_PHONE, migrateLegacyRecords);
  const keys = await recordStore.getKeysWithPrefix(KEY_PREFIX);
  const workouts = await Promise.all(
    keys.sort().map((key) => recordStore.load<SportPhoneRecord | null>(key).catch(() => undefined)),
  );
  return workouts.filter((workout) => workout != null);
}

type LegacyRecord = Omit<SportPhoneRecord, 'id'>;

/** Earlier versions kept all workouts in one record, and before that a single one. None is sent until all have moved. */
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
