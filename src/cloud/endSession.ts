import { withdrawQuestions } from '../platform/askUser';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { DIAL, LOGIN_TYPE } from '../platform/storageKeys';
import { currentSignIn } from './SignIn';

const endingCodes = {
  refresh: [401, 1005],
  logout: [401, 1004],
  catalogue: [1004, 2002],
  faceMarket: [1004],
} as const;

/** Whether a request's refusal means that the session is over. Silence, or any other failure, never does. */
export function endsSession(request: keyof typeof endingCodes, code: unknown): boolean {
  const codes: readonly number[] = endingCodes[request];
  return codes.includes(Number(code));
}

/** Whether the cloud no longer knows the session, or finds it too old. New tokens may still save it. */
export function isSessionStale(code: unknown): boolean {
  return [2004, 401, 1005].includes(Number(code));
}

export function letGoOfWatches(): void {
  void Promise.allSettled([Iot.devicesManager.disConnectAllDevice(), Iot.devicesManager.onDestory()]);
}

/**
 * Lets go of the watches, and of what the user was still being asked. The next start logs in silently, unless
 * the kind of login is forgotten too.
 */
export function endSession({ forgetLoginType = false } = {}): void {
  currentSignIn().end();
  withdrawQuestions();
  StorageUtils.getInstance()._remove(DIAL);
  if (forgetLoginType) StorageUtils.getInstance()._remove(LOGIN_TYPE);
  letGoOfWatches();
}
