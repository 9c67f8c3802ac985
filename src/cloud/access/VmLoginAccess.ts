import { DataCache } from '../../platform/DataCache';
import { StorageUtils } from '../../platform/StorageUtils';
import { TIMESTAMP } from '../../platform/storageKeys';
import { EncrypUtils } from '../EncrypUtils';
import { type CloudResponse, HttpDelete, HttpGet, HttpPost } from '../http';
import type { LoginInfo } from '../loginInfo';
import type { ProductCatalogue } from '../productCatalogue';
import UrlUtils from '../UrlUtils';
import {
  APP_VERSION,
  createRequestIdHeader,
  encryptValue,
  FORM_HEADER,
  getClientIdHeader,
  getJwtTokenHeader,
  getStandardHeaders,
  JSON_HEADER,
  KEY_ID_HEADER,
  MULTIPART_HEADER,
  type OnFailure,
  type OnResponse,
  omitSessionFields,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

export interface LoginParams extends SessionParams {
  /** The email address in plain text. */
  user?: string;
  /** Encrypted for the cloud. */
  password?: string;
  type: 'email' | 'google' | 'apple';
  encryptType?: 'RSA';
  phoneModel: string;
  /** The network time. It is part of the signature, which is valid only for a short time. */
  timeStamp: string;
  /** The token from Google or Apple. */
  third_token?: string;
}

export interface RegistrationParams extends SessionParams {
  /** The encrypted email address. */
  user: string;
  password: string;
  /** The six-digit verification code from the mail. */
  code: string;
  encryptType: 'RSA';
}

/** Requests to register, log in and log out, and for the product catalogue. */
export class VmLoginAccess {
  /** Requests the product catalogue. */
  _onGetProductInfo(
    params: SessionParams & { time: string },
    onSuccess?: OnResponse<ProductCatalogue | undefined>,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getClientIdHeader(params),
      ...getJwtTokenHeader(params),
    };
    runCallbacks(HttpGet(UrlUtils._getproductInfo(params.time), { headers }), onSuccess, onFailure);
  }

  /** Requests an image of the watch model in each of its colours. */
  _onGetProductImage(
    params: SessionParams & { pid: string | number },
    onSuccess?: OnResponse<{ tag: string; img: string }[]>,
    onFailure?: OnFailure,
  ): void {
    const { pid, userId } = params;
    const request = { headers: getStandardHeaders(params), params: { pid, userId } };
    runCallbacks(HttpGet(UrlUtils._getProductImage(), request), onSuccess, onFailure);
  }

  /** Requests a mail with a verification code. The email address is encrypted. */
  _onGetCodeUrl(params: { account: string }, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const form = { user: params.account, appVersion: APP_VERSION };
    const headers = { ...FORM_HEADER, ...createRequestIdHeader(), ...KEY_ID_HEADER };
    runCallbacks(HttpPost(UrlUtils._getCodeUrl(), form, { headers }), onSuccess, onFailure);
  }

  /** Registers an account without a verification code. The app no longer uses this request. */
  _onGetRegisterUrl(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(
      HttpPost(UrlUtils._getRegisterUrl(), omitSessionFields(params), request),
      onSuccess,
      onFailure,
    );
  }

  /** Logs in without a signature. The app no longer uses this request. */
  _onGetLoginUrl(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpPost(UrlUtils._getLoginUrl(), omitSessionFields(params), request), onSuccess, onFailure);
  }

  /** Registers an account with a verification code. */
  _onRegisterWatchUrl(params: RegistrationParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { user, password, code, encryptType } = params;
    const body = { user, password, code, encryptType, appVersion: APP_VERSION };
    const headers = {
      ...JSON_HEADER,
      ...getClientIdHeader(params),
      ...KEY_ID_HEADER,
      ...createRequestIdHeader(),
    };
    runCallbacks(HttpPost(UrlUtils._registerWatchUrl(), body, { headers }), onSuccess, onFailure);
  }

  /** Requests a mail with a link to reset the password. */
  _onGetResetPsdUrl(
    params: SessionParams & { user: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const body = { user: params.user, encryptInfo: 'AES', appVersion: APP_VERSION };
    const headers = {
      ...JSON_HEADER,
      ...createRequestIdHeader(),
      ...getClientIdHeader(params),
      ...KEY_ID_HEADER,
    };
    runCallbacks(HttpPost(UrlUtils._getResetPsdUrl(), body, { headers }), onSuccess, onFailure);
  }

  /** Logs in, with a signed request. */
  _onLoginWatchUrl(params: LoginParams, onSuccess?: OnResponse<LoginInfo>, onFailure?: OnFailure): void {
    runCallbacks(sendLoginRequest(params), onSuccess, onFailure);
  }

  /** Ends the session in the cloud. */
  _onUserLogOut(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const headers = {
      ...FORM_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getClientIdHeader(params),
      ...getJwtTokenHeader(params),
      'X-VM-JwtToken': params.vmtoken,
    };
    runCallbacks(HttpDelete(UrlUtils._userLogOut(), { headers }), onSuccess, onFailure);
  }

  /** Requests whether the user is still logged in on this phone. */
  _onCheckClientIdUrl(
    params: SessionParams & { pid: number },
    onSuccess?: OnResponse<boolean>,
    onFailure?: OnFailure,
  ): void {
    const { pid, userId } = params;
    const headers = {
      ...MULTIPART_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getJwtTokenHeader(params),
      ...getClientIdHeader(params),
    };
    const request = { headers, params: { pid, userId } };
    runCallbacks(HttpGet(UrlUtils._getCheckClientIdUrl(), request), onSuccess, onFailure);
  }
}

async function sendLoginRequest(params: LoginParams): Promise<CloudResponse> {
  const { type, password, encryptType, timeStamp, third_token } = params;
  const userIdentity = type === 'email' ? { user: await encryptValue(params.user) } : { third_token };
  const form = { ...userIdentity, password, type, encryptType, encryptInfo: 'AES', appVersion: APP_VERSION };
  const headers = {
    ...FORM_HEADER,
    ...KEY_ID_HEADER,
    ...getClientIdHeader(params),
    ...createRequestIdHeader(),
    'Phone-Model': params.phoneModel,
    'Time-stamp': timeStamp,
    'X-VM-Signature': EncrypUtils._onGetXVmSignature(timeStamp),
  };
  const response = await HttpPost(UrlUtils._loginWatchUrl(), form, { headers });
  void StorageUtils.getInstance()._sava3(TIMESTAMP, timeStamp, null);
  DataCache.getInstance().AgreeProtocolOnce();
  return response;
}
