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

/** What the app store knows of the app, or why it could not be asked. */
export interface StoreLookup {
  results?: { version: string }[];
  message?: string;
}

export class VmOtherAccess {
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

  /** The cloud's time. */
  _onGetTimeStamp(params: SessionParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(HttpGet(UrlUtils._getCurrenTimeStamp(), request), onSuccess, onFailure);
  }

  /** Asks another place that offers the app which version it has. */
  _onGetPGYerVesion(params: { urlPath: string }, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    runCallbacks(HttpPost(params.urlPath), onSuccess, onFailure);
  }

  /** The store's answer is none of the cloud's and comes as a failure, which is why one callback gets all. */
  _onGetAppStoreVersion(params: { urlPath: string }, onResponse?: (lookup: StoreLookup) => void): void {
    HttpGet(params.urlPath).catch(({ reply }: CloudFailure) => onResponse?.(reply as StoreLookup));
  }
}
