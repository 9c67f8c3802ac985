import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { encryptValue, type OnFailure, type OnResponse } from './access/requestHelpers';
import type { LoginParams } from './access/VmLoginAccess';
import { CloudFailure, isRejected } from './http';
import type { LoginInfo } from './loginInfo';
import { EncrypUtils, RSA_PUBLIC_KEY } from './UrlUtils';
import { getCurrentSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

export type LoginType = LoginParams['type'];

export type Credentials =
  { type: 'email'; account: string; password: string } | { type: 'google' | 'apple'; third_token: string };

/** Identifies this phone in login requests to the cloud. */
export interface PhoneIdentity {
  clientId: string;
  phoneModel: string;
}

const NO_NETWORK_TIME = '-1';

const createFailure = (key: TranslationKey) => new CloudFailure({ message: Strings(key) });

/** Turns a request with callbacks into a promise of the response's data. */
export function promisifyRequest<Data>(
  request: (onSuccess: OnResponse<Data>, onFailure: OnFailure) => void,
): Promise<Data> {
  return new Promise((resolve, reject) => request(({ data }) => resolve(data), reject));
}

/**
 * Encrypts an email address and a password for the cloud. Throws an error if one of them can't be encrypted, so that
 * nothing is sent.
 */
export async function encryptCredentials(account: string, password: string) {
  return {
    user: await encryptValue(account),
    password: encryptPassword(password),
    encryptType: 'RSA' as const,
  };
}

function encryptPassword(password: string): string {
  const cipherText = EncrypUtils._onRASEncrypt(RSA_PUBLIC_KEY, password);
  if (!cipherText) throw createFailure('requestFailed');
  return cipherText;
}

/**
 * Logs in. If the cloud rejects the login, the next start of the app won't try it automatically. A timeout changes
 * nothing.
 */
export async function requestLogin(
  credentials: Credentials,
  phoneIdentity: PhoneIdentity,
): Promise<LoginInfo> {
  const session = getCurrentSession();
  const networkTime = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.getNTPTimeStamp()).catch(
    () => undefined,
  );
  const timeStamp = networkTime ?? NO_NETWORK_TIME;
  if (phone.os === 'android' && timeStamp === NO_NETWORK_TIME) throw createFailure('network_error');

  // `phoneIdentity` may be the state of a screen with the password in plain text. Send only these two fields.
  const { clientId, phoneModel } = phoneIdentity;
  const params: LoginParams = { ...createLoginParams(credentials), clientId, phoneModel, timeStamp };
  try {
    const loginInfo = await promisifyRequest<LoginInfo>((onSuccess, onFailure) =>
      new VmWatchFetchAccess()._onLoginWatchUrl(params, onSuccess, onFailure),
    );
    if (!loginInfo?.userVO) throw createFailure('requestFailed');
    return credentials.type === 'email'
      ? { ...loginInfo }
      : { ...loginInfo, third_token: credentials.third_token };
  } catch (error) {
    // If another user has logged in since then, the stored login type is theirs.
    if (isRejected(error) && getCurrentSession() === session) forgetLoginType();
    throw error;
  }
}

function createLoginParams(credentials: Credentials) {
  if (credentials.type !== 'email') return credentials;
  const { type, account, password } = credentials;
  return { type, user: account, password: encryptPassword(password), encryptType: 'RSA' as const };
}

export function forgetLoginType(): void {
  StorageUtils.getInstance()._remove(LOGIN_TYPE);
}
