import { logInAutomatically } from './logInAgain';
import type { LoginInfo } from './loginInfo';
import { loadLoginInfo } from './storedLoginInfo';
import { getCurrentSession } from './UserSession';

/** Tries to read the stored login again. If that fails, logs in automatically, which saves a new one. */
export async function loadOrRenewLoginInfo(): Promise<LoginInfo | undefined> {
  const tryLoadLoginInfo = () => loadLoginInfo().catch(() => undefined);
  const loginInfo = await tryLoadLoginInfo();
  if (loginInfo) return loginInfo;
  await logInAutomatically(getCurrentSession());
  return tryLoadLoginInfo();
}
