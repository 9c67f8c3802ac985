import type { SignIn } from './SignIn';

/** How often a change of the profile has begun or ended in each sign-in. */
const moves = new WeakMap<SignIn, number>();

const noteMove = (signIn: SignIn) => moves.set(signIn, (moves.get(signIn) ?? 0) + 1);

/** Changes the profile in the cloud, and what the phone keeps of it, once the changes before have ended. */
export function changeProfile<Result>(signIn: SignIn, change: () => Promise<Result>): Promise<Result> {
  noteMove(signIn);
  return signIn.turns.take('profile', () => change().finally(() => noteMove(signIn)));
}

/**
 * Reads the profile as its changes have left it: what one has overtaken is read again behind it. No question waits for
 * another, and a cloud that doesn't answer is no reason to wait for a change.
 */
export async function readProfile<Result>(signIn: SignIn, read: () => Promise<Result>): Promise<Result> {
  const known = moves.get(signIn);
  const result = await read();
  await signIn.turns.take('profile', async () => {});
  return moves.get(signIn) === known ? result : readProfile(signIn, read);
}
