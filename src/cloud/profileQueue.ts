import type { UserSession } from './UserSession';

/** The latest profile change of each session. */
const latestChanges = new WeakMap<UserSession, Promise<unknown>>();

/** Runs a profile change after all previous ones have ended. */
export function updateProfile<Result>(
  session: UserSession,
  sendChange: () => Promise<Result>,
): Promise<Result> {
  const change = session.taskQueue.run('profile', sendChange);
  latestChanges.set(session, change);
  return change;
}

/**
 * Runs a request for the profile after all changes have ended. If the profile is changed during the request, the
 * response may be outdated, and the request is repeated.
 */
export async function readProfile<Result>(
  session: UserSession,
  requestProfile: () => Promise<Result>,
): Promise<Result> {
  const latestChange = latestChanges.get(session);
  await latestChange?.catch(() => {});
  const profile = await requestProfile();
  return latestChanges.get(session) === latestChange ? profile : readProfile(session, requestProfile);
}
