import type { UserSession } from './UserSession';

/** Runs a profile change after all previous ones have ended. */
export const updateProfile = <Result>(session: UserSession, sendChange: () => Promise<Result>) =>
  session.taskQueue.run('profile', sendChange);

/** Runs a request for the profile after all changes have ended, so that the response includes them. */
export async function readProfile<Result>(
  session: UserSession,
  requestProfile: () => Promise<Result>,
): Promise<Result> {
  await session.taskQueue.run('profile', async () => {});
  return requestProfile();
}
