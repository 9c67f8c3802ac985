import { cancelConfirmDialogs } from '../platform/confirmDialog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { CLOCKCONFIGS, DIAL, LOGIN_TYPE, QUICKREPLYCONFIGS, TASKCONFIGS } from '../platform/storageKeys';
import { withTimeout } from '../platform/withTimeout';
import { getCurrentSession } from './UserSession';

const SESSION_END_CODES = {
  logout: [401, 1004],
  catalogue: [1004, 2002],
  faceStore: [1004],
} as const;

/** Whether a request's refusal means that the session is over. Silence, or any other failure, never does. */
export function isSessionEnded(request: keyof typeof SESSION_END_CODES, code: unknown): boolean {
  const codes: readonly number[] = SESSION_END_CODES[request];
  return codes.includes(Number(code));
}

/** Whether the cloud no longer knows the session, or finds it too old. New tokens may still save it. */
export function needsNewTokens(code: unknown): boolean {
  return [2004, 401, 1005].includes(Number(code));
}

type DisconnectTask = () => Promise<unknown>;

/** No watch keeps the next user waiting for longer. */
const DISCONNECT_TASK_TIMEOUT_MS = 1000;

const disconnectTasks = new Set<DisconnectTask>();
let runningTasks: Promise<unknown> | undefined;

/** Lets a part say its last words to a watch before the phone lets go of it. The result takes that back. */
export function beforeWatchDisconnect(task: DisconnectTask): () => void {
  disconnectTasks.add(task);
  return () => disconnectTasks.delete(task);
}

export function disconnectWatches(): void {
  const disconnect = () =>
    void Promise.allSettled([Iot.devicesManager.disConnectAllDevice(), Iot.devicesManager.onDestory()]);
  if (disconnectTasks.size > 0) {
    const results = Promise.allSettled([...disconnectTasks].map((task) => task()));
    runningTasks ??= withTimeout(DISCONNECT_TASK_TIMEOUT_MS, results).catch(() => {});
  }
  if (runningTasks) {
    void runningTasks.then(disconnect).finally(() => {
      runningTasks = undefined;
    });
  } else {
    disconnect();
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
  const emptyTokens = { timeStamp: 0, jwtToken: '', vmtoken: '', refreshToken: '' };
  cache.saveAutoLoginInfo({ clientId, ...emptyTokens, ...(!forgetLoginType && { third_token }) });
  cache.resetUserRecords();
  if (forgetLoginType) StorageUtils.getInstance()._remove(LOGIN_TYPE);
  disconnectWatches();
}
