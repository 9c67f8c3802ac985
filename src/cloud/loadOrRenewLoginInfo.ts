import { logInAutomatically } from './logInAgain';
import type { LoginInfo } from './loginInfo';
import { loadLoginInfo } from './storedLoginInfo';
import { getCurrentSession } from './UserSession';

/** Reads a login record again that could not be read, else has a silent login write a new one. */
export async function loadOrRenewLoginInfo(): Promise<LoginInfo | undefined> {
  const tryLoading = () => loadLoginInfo().catch(() => undefined);
  const loginInfo = await tryLoading();
  if (loginInfo) return loginInfo;
  await logInAutomatically(getCurrentSession());
  return tryLoading();
}
