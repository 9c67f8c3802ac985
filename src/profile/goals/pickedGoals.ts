import { callCloudAs, requireValue } from '../../cloud/callCloud';
import { updateProfile } from '../../cloud/profileQueue';
import type { UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { recordStore } from '../../platform/storage/RecordStore';
import { TaskQueue } from '../../platform/storage/TaskQueue';
import { editedPlan, type Goals } from './goals';

/** What a user has picked on this phone. */
interface PickedGoals {
  /** The latest ones, picked here or read from the cloud since. */
  goals: Goals;
  /** Those that the cloud has not taken yet. */
  unsent: Goals;
}

const keyOf = (userId: number) => `${userId} pickedGoals`;
const turns = new TaskQueue();

export const loadPickedGoals = (userId: number): Promise<PickedGoals | undefined> =>
  recordStore.load<PickedGoals>(keyOf(userId)).catch(() => undefined);

function save(userId: number, change: (picked: PickedGoals | undefined) => PickedGoals | undefined) {
  return turns.run(keyOf(userId), async () => {
    const picked = change(await loadPickedGoals(userId));
    if (!picked) return;
    await recordStore
      .saveOrKeepInMemory(keyOf(userId), picked)
      .catch((error) => console.debug('the goals were not stored', error));
  });
}

/** The cloud has told the goals. */
export const noteGoals = (userId: number, goals: Goals): Promise<void> =>
  save(userId, (picked) => picked && { ...picked, goals: { ...goals, ...picked.unsent } });

/** They go up at once, or with the next start. */
export async function pickGoals(
  signIn: UserSession,
  userId: number,
  goals: Goals,
  edited: Goals,
): Promise<void> {
  await save(userId, (picked) => ({ goals, unsent: { ...picked?.unsent, ...edited } }));
  await uploadPickedGoals(signIn, userId);
}

/** The upload in each sign-in that has yet to begin: it takes along all that is picked until then. */
const waiting = new WeakMap<UserSession, Promise<void>>();

export async function uploadPickedGoals(signIn: UserSession, userId: number): Promise<void> {
  if (!hasAny((await loadPickedGoals(userId))?.unsent)) return;
  const upload = waiting.get(signIn) ?? queueUpload(signIn, userId);
  waiting.set(signIn, upload);
  await upload;
}

function queueUpload(signIn: UserSession, userId: number): Promise<void> {
  return updateProfile(signIn, async () => {
    waiting.delete(signIn);
    const { goals = {}, unsent = {} } = (await loadPickedGoals(userId)) ?? {};
    if (!hasAny(unsent)) return;
    const { _onQueryUserNewInfoData, _onUpdateUserInfoNewData } = new VmWatchFetchAccess();
    const { exercisePlan } = await callCloudAs(
      signIn,
      _onQueryUserNewInfoData,
      { userId: String(userId) },
      requireValue,
    );
    const change = { userId, exercisePlan: await editedPlan(exercisePlan, goals, unsent) };
    await callCloudAs(signIn, _onUpdateUserInfoNewData, change);
    await save(userId, (picked) => picked && { ...picked, unsent: withoutSame(picked.unsent, unsent) });
  });
}

const hasAny = (goals: Goals = {}) => Object.keys(goals).length > 0;

/** What was picked while others were on their way. */
const withoutSame = (goals: Goals, sent: Goals): Goals =>
  Object.fromEntries(Object.entries(goals).filter(([goal, value]) => sent[goal as keyof Goals] !== value));
