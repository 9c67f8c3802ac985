import type { UserSession } from './UserSession';

/** For each session, how many times a profile change has started or ended. */
const changeCounts = new WeakMap<UserSession, number>();

const countChange = (session: UserSession) => changeCounts.set(session, (changeCounts.get(session) ?? 0) + 1);

/** Runs a profile change after all previous ones have ended. */
export function updateProfile<Result>(
  session: UserSession,
  sendChange: () => Promise<Result>,
): Promise<Result> {
  countChange(session);
  return session.taskQueue.run('profile', () => sendChange().finally(() => countChange(session)));
}

/**
 * Reads the profile with the results of all changes. The first read starts at once, so that reads don't wait for each
 * other, and an error is reported without delay. If a change has started or ended in the meantime, the profile is read
 * again after it.
 */
export async function readStableProfile<Result>(
  session: UserSession,
  requestProfile: () => Promise<Result>,
): Promise<Result> {
  const previousChangeCount = changeCounts.get(session);
  const result = await requestProfile();
  await session.taskQueue.run('profile', async () => {});
  return changeCounts.get(session) === previousChangeCount
    ? result
    : readStableProfile(session, requestProfile);
}
