import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import { StorageUtils } from '../platform/StorageUtils';
import { LOGIN_TYPE } from '../platform/storageKeys';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';
import { encryptValue, type OnFailure, type OnResponse } from './access/requestHelpers';
import type { LoginParams } from './access/VmLoginAccess';
import { CloudFailure, getErrorCode, isRefused } from './http';
import type { LoginInfo } from './loginInfo';
import { EncrypUtils, RSA_PUBLIC_KEY } from './UrlUtils';
import { getCurrentSession } from './UserSession';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

export type LoginType = LoginParams['type'];

export type Credentials =
  { type: 'email'; account: string; password: string } | { type: 'google' | 'apple'; third_token: string };

/** How the cloud knows the phone that asks. */
export interface PhoneIdentity {
  clientId: string;
  phoneModel: string;
}

const NO_NETWORK_TIME = '-1';
const SIGNED_TOO_LONG_AGO = 2003;

const failure = (key: TranslationKey) => new CloudFailure({ message: Strings(key) });

/** The reply to a request, or the failure with a message for the user. */
export function reply<Data>(request: (ok: OnResponse<Data>, err: OnFailure) => void): Promise<Data> {
  return new Promise((resolve, reject) => request(({ data }) => resolve(data), reject));
}

/** An address and a password as the cloud wants them. Where either can't be enciphered, nothing is sent. */
export async function sealed(account: string, password: string) {
  return {
    user: await encryptValue(account),
    password: sealedPassword(password),
    encryptType: 'RSA' as const,
  };
}

function sealedPassword(password: string): string {
  const cipherText = EncrypUtils._onRASEncrypt(RSA_PUBLIC_KEY, password);
  if (!cipherText) throw failure('requestFailed');
  return cipherText;
}

/**
 * Asks the cloud for a session. After a refusal the next start doesn't try this by itself again; a cloud that
 * says nothing changes nothing.
 */
export async function requestLogin(credentials: Credentials, identity: PhoneIdentity): Promise<LoginInfo> {
  const signIn = getCurrentSession();
  const told = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.getNTPTimeStamp()).catch(() => undefined);
  const timeStamp = told ?? NO_NETWORK_TIME;
  if (phone.kind === 'android' && timeStamp === NO_NETWORK_TIME) throw failure('network_error');

  // Screens hand in their whole state, and the password in it must not leave the phone as it was typed.
  const { clientId, phoneModel } = identity;
  const params: LoginParams = { ...loginParams(credentials), clientId, phoneModel, timeStamp };
  try {
    const loginInfo = await reply<LoginInfo>((ok, err) =>
      new VmWatchFetchAccess()._onLoginWatchUrl(params, ok, err),
    );
    if (!loginInfo?.userVO) throw failure('requestFailed');
    return credentials.type === 'email'
      ? { ...loginInfo }
      : { ...loginInfo, third_token: credentials.third_token };
  } catch (error) {
    // The cloud has only missed the time, and a phone's silence ends no session.
    if (told === undefined && Number(getErrorCode(error)) === SIGNED_TOO_LONG_AGO)
      throw new CloudFailure({ message: (error as Error).message });
    // If another user has signed in meanwhile, the stored login type is theirs.
    if (isRefused(error) && getCurrentSession() === signIn) forgetLoginType();
    throw error;
  }
}

function loginParams(credentials: Credentials) {
  if (credentials.type !== 'email') return credentials;
  const { type, account, password } = credentials;
  return { type, user: account, password: sealedPassword(password), encryptType: 'RSA' as const };
}

export function forgetLoginType(): void {
  StorageUtils.getInstance()._remove(LOGIN_TYPE);
}
