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
 * Reads the profile without waiting for running changes or other reads. If a change has started or ended in the
 * meantime, waits for it and reads the profile again.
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
