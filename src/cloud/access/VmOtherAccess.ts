import { type CloudFailure, HttpGet, HttpPost } from '../http';
import type { SessionTokens } from '../loginInfo';
import UrlUtils from '../UrlUtils';
import {
  createRequestIdHeader,
  FORM_HEADER,
  getStandardHeaders,
  KEY_ID_HEADER,
  type OnFailure,
  type OnResponse,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';

/** The response of the app store, or the reason why there is none. */
export interface AppStoreLookup {
  results?: { version: string }[];
  message?: string;
}

export class VmOtherAccess {
  /** Requests new tokens. */
  _onRefreshToken(params: SessionParams, onSuccess?: OnResponse<SessionTokens>, onFailure?: OnFailure): void {
    const { refreshToken, vmtoken } = params;
    const headers = {
      ...FORM_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      'X-VM-JwtToken': vmtoken,
    };
    const request = { headers, params: { refreshToken } };
    runCallbacks(HttpGet(UrlUtils._getrRefreshtoken(), request), onSuccess, onFailure);
  }

  /** Requests the current time of the cloud. */
  _onGetTimeStamp(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._getCurrenTimeStamp(), request), onSuccess, onFailure);
  }

  /** Requests the latest version of the app from another distribution service. */
  _onGetPGYerVesion(params: { urlPath: string }, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    runCallbacks(HttpPost(params.urlPath), onSuccess, onFailure);
  }

  /**
   * Requests the latest version of the app from the app store. There is only one callback, because the response doesn't
   * have the cloud's format and therefore always counts as an error.
   */
  _onGetAppStoreVersion(params: { urlPath: string }, onResponse?: (lookup: AppStoreLookup) => void): void {
    HttpGet(params.urlPath).catch(({ response }: CloudFailure) => onResponse?.(response as AppStoreLookup));
  }
}
