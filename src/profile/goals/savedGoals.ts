import { callCloudAs, requireValue } from '../../cloud/callCloud';
import { updateProfile } from '../../cloud/profileQueue';
import type { UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { ignoreNotFound } from '../../platform/storage/ignoreNotFound';
import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { createGoalsUpdate, type Goals } from './goalConversions';

/** A user's goals as they are saved on this phone. */
interface SavedGoals {
  /** The latest goals, set on this phone or loaded from the cloud since. */
  goals: Goals;
  /** Goals that haven't been uploaded yet. */
  unsent: Goals;
  /** Time of the last login before the cloud sent the goals. Older versions of the app didn't save it. */
  signedInAt?: number;
}

const getStorageKey = (userId: number) => `${userId} pickedGoals`;
const saveQueue = new TaskQueue();

/** Returns undefined if no goals are saved. Throws an error if they can't be read. */
const loadGoalsOrThrow = (userId: number) =>
  ignoreNotFound(recordStore.load<SavedGoals>(getStorageKey(userId)));

export const loadSavedGoals = (userId: number): Promise<SavedGoals | undefined> =>
  loadGoalsOrThrow(userId).catch(() => undefined);

function updateSavedGoals(
  userId: number,
  update: (savedGoals: SavedGoals | undefined) => SavedGoals | undefined,
  loadPreviousGoals = loadSavedGoals,
) {
  return saveQueue.run(getStorageKey(userId), async () => {
    const newGoals = update(await loadPreviousGoals(userId));
    if (!newGoals) return;
    await recordStore
      .saveOrKeepInMemory(getStorageKey(userId), newGoals)
      .catch((error) => console.debug('saving the goals failed', error));
  });
}

/**
 * Saves the goals from the cloud, except for goals that were changed on this phone and haven't been uploaded yet. If the
 * saved goals can't be read, they aren't replaced, because such changes would be lost.
 */
export const saveCloudGoals = (userId: number, goals: Goals): Promise<void> =>
  updateSavedGoals(
    userId,
    (savedGoals) => ({
      unsent: {},
      ...savedGoals,
      goals: { ...goals, ...savedGoals?.unsent },
      signedInAt: DataCache.getInstance().autoLoginCache.signedInAt,
    }),
    loadGoalsOrThrow,
  ).catch((error) => console.debug('the saved goals could not be read', error));

/**
 * Saves changed goals and uploads them at once. If that fails, `uploadPendingGoals` tries again whenever the home
 * screen loads the profile, for example when the network returns.
 */
export async function saveAndUploadGoals(
  session: UserSession,
  userId: number,
  goals: Goals,
  changedGoals: Goals,
): Promise<void> {
  await updateSavedGoals(userId, (savedGoals) => ({
    ...savedGoals,
    goals,
    unsent: { ...savedGoals?.unsent, ...changedGoals },
  }));
  await uploadPendingGoals(session, userId);
}

/** The pending upload of each session. Until it starts, newly selected goals are added to it. */
const uploadPromises = new WeakMap<UserSession, Promise<void>>();

export async function uploadPendingGoals(session: UserSession, userId: number): Promise<void> {
  if (!hasGoals((await loadSavedGoals(userId))?.unsent)) return;
  const uploadPromise = uploadPromises.get(session) ?? queueGoalsUpload(session, userId);
  uploadPromises.set(session, uploadPromise);
  await uploadPromise;
}

function queueGoalsUpload(session: UserSession, userId: number): Promise<void> {
  return updateProfile(session, async () => {
    uploadPromises.delete(session);
    const { goals = {}, unsent = {} } = (await loadSavedGoals(userId)) ?? {};
    if (!hasGoals(unsent)) return;
    const { _onQueryUserNewInfoData, _onUpdateUserInfoNewData } = new VmWatchFetchAccess();
    const profile = await callCloudAs(
      session,
      _onQueryUserNewInfoData,
      { userId: String(userId) },
      requireValue,
    );
    const params = { userId, ...(await createGoalsUpdate(profile, goals, unsent)) };
    await callCloudAs(session, _onUpdateUserInfoNewData, params);
    await updateSavedGoals(
      userId,
      (savedGoals) => savedGoals && { ...savedGoals, unsent: omitSentGoals(savedGoals.unsent, unsent) },
    );
  });
}

const hasGoals = (goals: Goals = {}) => Object.keys(goals).length > 0;

/** Returns the goals that the user has changed since the upload started. */
const omitSentGoals = (goals: Goals, sentGoals: Goals): Goals =>
  Object.fromEntries(
    Object.entries(goals).filter(([goalKey, value]) => sentGoals[goalKey as keyof Goals] !== value),
  );
