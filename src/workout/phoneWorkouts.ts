import { FileStore } from '../platform/FileStore';
import { randomUuid } from '../platform/randomUuid';
import { NotFoundError, recordStore } from '../platform/storage/RecordStore';
import { SPORT_PHONE } from '../platform/storageKeys';
import { inOneTab, isTabOpen, thisTab } from '../platform/tabs';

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
export interface FreshWorkout extends SportPhoneRecord {
  /** The track itself, where the phone has no room for its file. */
  track?: string;
  /** The last draft's track, which is of no use any more. */
  draftFile?: string;
}

const PREFIX = `${SPORT_PHONE}:`;

/** What the phone has no room for: it lasts until there is room, or until the app ends. */
const homeless = new Map<string, FreshWorkout>();

/** Whether the phone couldn't store the workout or its track: what is missing is lost when the app is closed. */
export const isOnlyInMemory = (id: string) => homeless.has(id);

/** What is done with. Should the phone fail to forget one, it must not come up again. */
const done = new Set<string>();

const keyOf = (id: string) => PREFIX + id;

/** Sorted by them, the oldest workout comes first. */
export const newWorkoutId = () => `${Date.now()}-${randomUuid()}`;

/** iOS moves the app's files with every update: the path of then may be no longer the one of now. */
const pathOf = (fileName: string) => `${FileStore.documents}/${fileName}`;

export const trackOf = ({ fileName }: SportPhoneRecord) => fileName && pathOf(fileName);

const removeFile = async (fileName: string | undefined) => {
  if (fileName) await FileStore.remove(pathOf(fileName)).catch(() => {});
};

const isWriteRefused = (path: string, text: string) =>
  FileStore.write(path, text).then(
    () => false,
    () => true,
  );

async function store({ track, draftFile, ...workout }: FreshWorkout): Promise<void> {
  const { id, fileName } = workout;
  const lacksTrack = track !== undefined && (await isWriteRefused(pathOf(fileName), track));
  // Somebody else may have sent the workout while its track was being written.
  if (done.has(id)) return removeFile(fileName);
  // Should the app end before there is room, the track of the last draft has to do.
  await recordStore.save(keyOf(id), lacksTrack && draftFile ? { ...workout, fileName: draftFile } : workout);
  if (lacksTrack) throw new Error('The phone has no room for the track.');
  homeless.delete(id);
  await removeFile(draftFile);
}

/** Lets a workout wait until its user is signed in and the cloud can be reached. Fails when only the memory holds it. */
export function keepPhoneWorkout(workout: FreshWorkout): Promise<void> {
  homeless.set(workout.id, workout);
  return store(workout);
}

/** What is to be left of the workout under way, should the app end before it. */
export function keepDraft(workout: FreshWorkout): Promise<void> {
  return store({ ...workout, draftOf: thisTab });
}

/** The cloud has it, or nobody wants it. To forget it takes no room. */
export async function dropPhoneWorkout({ id, fileName }: SportPhoneRecord): Promise<void> {
  const draftFile = homeless.get(id)?.draftFile;
  done.add(id);
  homeless.delete(id);
  await recordStore.remove(keyOf(id)).catch(() => {});
  await Promise.all([fileName, draftFile].map(removeFile));
}

/** Another tab may have sent it meanwhile. */
export async function isStillWaiting({ id }: SportPhoneRecord): Promise<boolean> {
  if (done.has(id)) return false;
  if (homeless.has(id)) return true;
  return recordStore.load(keyOf(id)).then(
    () => true,
    (error) => !(error instanceof NotFoundError),
  );
}

/**
 * The workouts that wait for their upload, of all users of this phone, oldest first. One that the app did not live to
 * finish is among them, as far as it had come.
 */
export async function waitingPhoneWorkouts(): Promise<FreshWorkout[]> {
  await Promise.allSettled([...homeless.values()].map(store));
  const stored = await storedWorkouts().catch(() => []);
  const areUnderWay = await Promise.all(stored.map(({ draftOf }) => draftOf && isTabOpen(draftOf)));
  const left = stored.filter(({ id }, index) => !areUnderWay[index] && !homeless.has(id) && !done.has(id));
  return [...left, ...homeless.values()];
}

async function storedWorkouts(): Promise<SportPhoneRecord[]> {
  await inOneTab(SPORT_PHONE, moveOldList);
  const keys = await recordStore.keysFrom(PREFIX);
  const workouts = await Promise.all(
    keys.sort().map((key) => recordStore.load<SportPhoneRecord | null>(key).catch(() => undefined)),
  );
  return workouts.filter((workout) => workout != null);
}

type OldRecord = Omit<SportPhoneRecord, 'id'>;

/** Earlier versions kept all workouts in one record, and before that a single one. None is sent until all have moved. */
async function moveOldList(): Promise<void> {
  const old = await recordStore.load<(OldRecord | null)[] | OldRecord>(SPORT_PHONE).catch((error) => {
    if (error instanceof NotFoundError) return undefined;
    throw error;
  });
  if (!old) return;
  for (const { draftOf: _, ...workout } of [old].flat().filter((workout) => workout !== null)) {
    const id = `0-${workout.userId}-${workout.functionData}`;
    await recordStore.save(keyOf(id), { ...workout, id });
  }
  await recordStore.remove(SPORT_PHONE);
}
