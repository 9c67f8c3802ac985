import type { LoginInfo } from './loginInfo';
import { signInSilently } from './signInAgain';
import { loadLoginInfo } from './storedLoginInfo';
import { getCurrentSession } from './UserSession';

/** Reads a login record again that could not be read, else has a silent login write a new one. */
export async function recoverLoginInfo(): Promise<LoginInfo | undefined> {
  const load = () => loadLoginInfo().catch(() => undefined);
  const loginInfo = await load();
  if (loginInfo) return loginInfo;
  await signInSilently(getCurrentSession());
  return load();
}
