import { cancelConfirmDialogs } from '../platform/confirmDialog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { CLOCKCONFIGS, DIAL, LOGIN_TYPE, QUICKREPLYCONFIGS, TASKCONFIGS } from '../platform/storageKeys';
import { withTimeout } from '../platform/withTimeout';
import { getCurrentSession } from './UserSession';

const endingCodes = {
  logout: [401, 1004],
  catalogue: [1004, 2002],
  faceMarket: [1004],
} as const;

/** Whether a request's refusal means that the session is over. Silence, or any other failure, never does. */
export function isSessionEnded(request: keyof typeof endingCodes, code: unknown): boolean {
  const codes: readonly number[] = endingCodes[request];
  return codes.includes(Number(code));
}

/** Whether the cloud no longer knows the session, or finds it too old. New tokens may still save it. */
export function needsNewTokens(code: unknown): boolean {
  return [2004, 401, 1005].includes(Number(code));
}

type Farewell = () => Promise<unknown>;

/** No watch keeps the next user waiting for longer. */
const FAREWELL_MS = 1000;

const farewells = new Set<Farewell>();
let saying: Promise<unknown> | undefined;

/** Lets a part say its last words to a watch before the phone lets go of it. The result takes that back. */
export function beforeWatchDisconnect(farewell: Farewell): () => void {
  farewells.add(farewell);
  return () => farewells.delete(farewell);
}

export function disconnectWatches(): void {
  const letGo = () =>
    void Promise.allSettled([Iot.devicesManager.disConnectAllDevice(), Iot.devicesManager.onDestory()]);
  if (farewells.size > 0) {
    const words = Promise.allSettled([...farewells].map((farewell) => farewell()));
    saying ??= withTimeout(FAREWELL_MS, words).catch(() => {});
  }
  if (saying) {
    void saying.then(letGo).finally(() => {
      saying = undefined;
    });
  } else {
    letGo();
  }
}

/**
 * Lets go of the watches and of the session's tokens, and leaves the next user nothing of this one's. The next start
 * logs in silently, unless the kind of login is forgotten too.
 */
export function endSession({ forgetLoginType = false } = {}): void {
  getCurrentSession().end();
  cancelConfirmDialogs();
  for (const key of [DIAL, CLOCKCONFIGS, TASKCONFIGS, QUICKREPLYCONFIGS]) {
    StorageUtils.getInstance()._remove(key);
  }
  // They come back with the user, as soon as a watch tells the cycle again.
  Iot.appManager.cancelFemaleHealthNotificationTask().catch(() => {});
  const cache = DataCache.getInstance();
  const { clientId, third_token } = cache.autoLoginCache;
  const noTokens = { timeStamp: 0, jwtToken: '', vmtoken: '', refreshToken: '' };
  cache.saveAutoLoginInfo({ clientId, ...noTokens, ...(!forgetLoginType && { third_token }) });
  cache.endRecords();
  if (forgetLoginType) StorageUtils.getInstance()._remove(LOGIN_TYPE);
  disconnectWatches();
}
