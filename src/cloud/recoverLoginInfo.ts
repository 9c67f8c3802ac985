import { recordStore } from '../platform/storage/RecordStore';
import { USER_INFO } from '../platform/storageKeys';
import type { LoginInfo } from './loginInfo';
import { currentSignIn } from './SignIn';
import { signInSilently } from './signInAgain';

/** Reads a login record again that could not be read, else has a silent login write a new one. */
export async function recoverLoginInfo(): Promise<LoginInfo | undefined> {
  const load = () => recordStore.load<LoginInfo>(USER_INFO).catch(() => undefined);
  const loginInfo = await load();
  if (loginInfo) return loginInfo;
  await signInSilently(currentSignIn());
  return load();
}
