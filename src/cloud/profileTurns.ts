import type { SignIn } from './SignIn';

/** How often the user has changed the profile in each sign-in. */
const changes = new WeakMap<SignIn, number>();

/** Changes the profile in the cloud, and what the phone keeps of it, once all that was asked for before has ended. */
export function changeProfile<Result>(signIn: SignIn, change: () => Promise<Result>): Promise<Result> {
  changes.set(signIn, (changes.get(signIn) ?? 0) + 1);
  return signIn.turns.take('profile', change);
}

/** Reads the profile between its changes. What one has overtaken is read again behind it. */
export async function readProfile<Result>(signIn: SignIn, read: () => Promise<Result>): Promise<Result> {
  const known = changes.get(signIn);
  const result = await signIn.turns.take('profile', read);
  return changes.get(signIn) === known ? result : readProfile(signIn, read);
}
