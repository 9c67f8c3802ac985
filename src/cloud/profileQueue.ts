import type { UserSession } from './UserSession';

/** How often a change of the profile has begun or ended in each sign-in. */
const changeCounts = new WeakMap<UserSession, number>();

const countChange = (session: UserSession) => changeCounts.set(session, (changeCounts.get(session) ?? 0) + 1);

/** Changes the profile in the cloud, and what the phone keeps of it, once the changes before have ended. */
export function updateProfile<Result>(session: UserSession, change: () => Promise<Result>): Promise<Result> {
  countChange(session);
  return session.taskQueue.run('profile', () => change().finally(() => countChange(session)));
}

/**
 * Reads the profile as its changes have left it: what one has overtaken is read again behind it. No question waits for
 * another, and a cloud that doesn't answer is no reason to wait for a change.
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
