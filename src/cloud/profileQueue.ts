import type { UserSession } from './UserSession';

/** How often a change of the profile has begun or ended in each sign-in. */
const moves = new WeakMap<UserSession, number>();

const noteMove = (signIn: UserSession) => moves.set(signIn, (moves.get(signIn) ?? 0) + 1);

/** Changes the profile in the cloud, and what the phone keeps of it, once the changes before have ended. */
export function updateProfile<Result>(signIn: UserSession, change: () => Promise<Result>): Promise<Result> {
  noteMove(signIn);
  return signIn.taskQueue.run('profile', () => change().finally(() => noteMove(signIn)));
}

/**
 * Reads the profile as its changes have left it: what one has overtaken is read again behind it. No question waits for
 * another, and a cloud that doesn't answer is no reason to wait for a change.
 */
export async function readProfile<Result>(signIn: UserSession, read: () => Promise<Result>): Promise<Result> {
  const known = moves.get(signIn);
  const result = await read();
  await signIn.taskQueue.run('profile', async () => {});
  return moves.get(signIn) === known ? result : readProfile(signIn, read);
}
