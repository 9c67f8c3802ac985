import type { LoginInfo } from './loginInfo';
import { currentSignIn } from './SignIn';
import { signInSilently } from './signInAgain';
import { storedLogin } from './storedLogin';

/** Reads a login record again that could not be read, else has a silent login write a new one. */
export async function recoverLoginInfo(): Promise<LoginInfo | undefined> {
  const load = () => storedLogin().catch(() => undefined);
  const loginInfo = await load();
  if (loginInfo) return loginInfo;
  await signInSilently(currentSignIn());
  return load();
}
