import type { UserSession } from './UserSession';

/** For each session, how many times a profile change has started or ended. */
const changeCounts = new WeakMap<UserSession, number>();

const countChange = (session: UserSession) => changeCounts.set(session, (changeCounts.get(session) ?? 0) + 1);

/** Runs a profile change after all previous ones have ended. */
export function updateProfile<Result>(session: UserSession, change: () => Promise<Result>): Promise<Result> {
  countChange(session);
  return session.taskQueue.run('profile', () => change().finally(() => countChange(session)));
}

/**
 * Reads the profile at once, even while a change is running. If the profile has changed by then, reads it again after
 * the change. Reads don't wait for each other.
 */
export async function readProfile<Result>(
  session: UserSession,
  read: () => Promise<Result>,
): Promise<Result> {
  const previousCount = changeCounts.get(session);
  const result = await read();
  await session.taskQueue.run('profile', async () => {});
  return changeCounts.get(session) === previousCount ? result : readProfile(session, read);
}
