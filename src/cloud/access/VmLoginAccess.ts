import { DataCache } from '../../platform/DataCache';
import { StorageUtils } from '../../platform/StorageUtils';
import { LOGIN_TYPE, TIMESTAMP } from '../../platform/storageKeys';
import { EncrypUtils } from '../EncrypUtils';
import { isSessionEnded } from '../endSession';
import { type CloudResponse, HttpDelete, HttpGet, HttpPost } from '../http';
import type { LoginInfo } from '../loginInfo';
import type { ProductCatalogue } from '../productCatalogue';
import UrlUtils from '../UrlUtils';
import {
  APP_VERSION,
  answer,
  client,
  encryptValue,
  FORM_TYPE,
  JSON_TYPE,
  keyId,
  MULTIPART_TYPE,
  type OnFailure,
  type OnResponse,
  ownFields,
  requestId,
  type SessionParams,
  sessionToken,
  standard,
} from './requestHelpers';

export interface LoginParams extends SessionParams {
  /** The e-mail address in plain text. */
  user?: string;
  /** Enciphered for the cloud. */
  password?: string;
  type: 'email' | 'google' | 'apple';
  encryptType?: 'RSA';
  phoneModel: string;
  /** The network's time, which the signature holds for. */
  timeStamp: string;
  /** What a Google or Apple sign-in gave. */
  third_token?: string;
}

export interface RegistrationParams extends SessionParams {
  /** The enciphered e-mail address. */
  user: string;
  password: string;
  /** The six digits of the mail. */
  code: string;
  encryptType: 'RSA';
}

/** The way into an account and out of it, and the maker's products. */
export class VmLoginAccess {
  _onGetProductInfo(
    params: SessionParams & { time: string },
    onSuccess?: OnResponse<ProductCatalogue | undefined>,
    onFailure?: OnFailure,
  ): void {
    const headers = { ...JSON_TYPE, ...requestId(), ...keyId, ...client(params), ...sessionToken(params) };
    answer(HttpGet(UrlUtils._getproductInfo(params.time), { headers }), onSuccess, onFailure);
  }

  _onGetProductImage(
    params: SessionParams & { pid: string | number },
    onSuccess?: OnResponse<{ tag: string; img: string }[]>,
    onFailure?: OnFailure,
  ): void {
    const { pid, userId } = params;
    const request = { headers: standard(params), params: { pid, userId } };
    answer(HttpGet(UrlUtils._getProductImage(), request), onSuccess, onFailure);
  }

  /** Has a code mailed to the enciphered address. */
  _onGetCodeUrl(params: { account: string }, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const form = { user: params.account, appVersion: APP_VERSION };
    const headers = { ...FORM_TYPE, ...requestId(), ...keyId };
    answer(HttpPost(UrlUtils._getCodeUrl(), form, { headers }), onSuccess, onFailure);
  }

  /** The registration that came before the one by e-mail code. */
  _onGetRegisterUrl(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: standard(params) };
    answer(HttpPost(UrlUtils._getRegisterUrl(), ownFields(params), request), onSuccess, onFailure);
  }

  /** The login that came before the signed one. */
  _onGetLoginUrl(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: standard(params) };
    answer(HttpPost(UrlUtils._getLoginUrl(), ownFields(params), request), onSuccess, onFailure);
  }

  _onRegisterWatchUrl(params: RegistrationParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { user, password, code, encryptType } = params;
    const body = { user, password, code, encryptType, appVersion: APP_VERSION };
    const headers = { ...JSON_TYPE, ...client(params), ...keyId, ...requestId() };
    answer(HttpPost(UrlUtils._registerWatchUrl(), body, { headers }), onSuccess, onFailure);
  }

  /** Has a mail sent in which the password can be chosen anew. */
  _onGetResetPsdUrl(
    params: SessionParams & { user: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const body = { user: params.user, encryptInfo: 'AES', appVersion: APP_VERSION };
    const headers = { ...JSON_TYPE, ...requestId(), ...client(params), ...keyId };
    answer(HttpPost(UrlUtils._getResetPsdUrl(), body, { headers }), onSuccess, onFailure);
  }

  _onLoginWatchUrl(params: LoginParams, onSuccess?: OnResponse<LoginInfo>, onFailure?: OnFailure): void {
    answer(logIn(params), onSuccess, onFailure);
  }

  /** Once the session is over, the next start asks for the login. */
  _onUserLogOut(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = {
      ...FORM_TYPE,
      ...requestId(),
      ...keyId,
      ...client(params),
      ...sessionToken(params),
      'X-VM-JwtToken': params.vmtoken,
    };
    const forgetLoginType = () => {
      // An answer may come so late that somebody has signed in again.
      const { jwtToken } = DataCache.getInstance().autoLoginCache;
      if (!jwtToken || jwtToken === params.jwtToken) StorageUtils.getInstance()._remove(LOGIN_TYPE);
    };
    answer(
      HttpDelete(UrlUtils._userLogOut(), { headers }),
      (reply) => {
        forgetLoginType();
        onSuccess?.(reply);
      },
      (failure) => {
        if (isSessionEnded('logout', failure.code)) forgetLoginType();
        onFailure?.(failure);
      },
    );
  }

  /** Whether the account is still signed in on this phone. */
  _onCheckClientIdUrl(
    params: SessionParams & { pid: number },
    onSuccess?: OnResponse<boolean>,
    onFailure?: OnFailure,
  ): void {
    const { pid, userId } = params;
    const headers = {
      ...MULTIPART_TYPE,
      ...requestId(),
      ...keyId,
      ...sessionToken(params),
      ...client(params),
    };
    const request = { headers, params: { pid, userId } };
    answer(HttpGet(UrlUtils._getCheckClientIdUrl(), request), onSuccess, onFailure);
  }
}

async function logIn(params: LoginParams): Promise<CloudResponse> {
  const { type, password, encryptType, timeStamp, third_token } = params;
  const who = type === 'email' ? { user: await encryptValue(params.user) } : { third_token };
  const form = { ...who, password, type, encryptType, encryptInfo: 'AES', appVersion: APP_VERSION };
  const headers = {
    ...FORM_TYPE,
    ...keyId,
    ...client(params),
    ...requestId(),
    'Phone-Model': params.phoneModel,
    'Time-stamp': timeStamp,
    'X-VM-Signature': EncrypUtils._onGetXVmSignature(timeStamp),
  };
  const reply = await HttpPost(UrlUtils._loginWatchUrl(), form, { headers });
  void StorageUtils.getInstance()._sava3(TIMESTAMP, timeStamp, null);
  DataCache.getInstance().AgreeProtocolOnce();
  return reply;
}
