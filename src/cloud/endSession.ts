import { cancelConfirmDialogs } from '../platform/confirmDialog';
import { DataCache } from '../platform/DataCache';
import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { CLOCKCONFIGS, DIAL, LOGIN_TYPE, QUICKREPLYCONFIGS, TASKCONFIGS } from '../platform/storageKeys';
import { getCurrentSession } from './UserSession';

const SESSION_END_CODES = {
  logout: [401, 1004],
  catalogue: [1004, 2002],
  faceStore: [1004],
} as const;

/** Whether this error code of a request means that the session has ended. A timeout or any other error never does. */
export function isSessionEnded(request: keyof typeof SESSION_END_CODES, code: unknown): boolean {
  const codes: readonly number[] = SESSION_END_CODES[request];
  return codes.includes(Number(code));
}

/**
 * Whether this error code means that the tokens are unknown or have expired. The session can then go on with new ones.
 */
export function needsNewTokens(code: unknown): boolean {
  return [2004, 401, 1005].includes(Number(code));
}

export function disconnectWatches(): void {
  void Promise.allSettled([Iot.devicesManager.disConnectAllDevice(), Iot.devicesManager.onDestory()]);
}

/**
 * Ends the session: disconnects the watches and deletes the tokens and the user's data from the phone. At the next
 * start, the app logs in automatically, unless `forgetLoginType` is set.
 */
export function endSession({ forgetLoginType = false } = {}): void {
  getCurrentSession().end();
  cancelConfirmDialogs();
  for (const key of [DIAL, CLOCKCONFIGS, TASKCONFIGS, QUICKREPLYCONFIGS]) {
    StorageUtils.getInstance()._remove(key);
  }
  // The reminders are scheduled again when the user has logged in and a watch has sent the cycle data.
  Iot.appManager.cancelFemaleHealthNotificationTask().catch(() => {});
  const cache = DataCache.getInstance();
  const { clientId, third_token } = cache.autoLoginCache;
  const emptyTokens = { timeStamp: 0, jwtToken: '', vmtoken: '', refreshToken: '' };
  cache.saveAutoLoginInfo({ clientId, ...emptyTokens, ...(!forgetLoginType && { third_token }) });
  cache.resetUserRecords();
  // The account of the next user may still have another time zone.
  cache.saveTimeZone('');
  if (forgetLoginType) StorageUtils.getInstance()._remove(LOGIN_TYPE);
  disconnectWatches();
}
