import type { AccountWatch } from '../../platform/DataCache';
import { phone } from '../../platform/phone';
import { EncrypUtils } from '../EncrypUtils';
import { HttpDelete, HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils, { X_VM_TOKEN_ID } from '../UrlUtils';
import { WatchType } from '../watchType';
import {
  createRequestIdHeader,
  encryptValue,
  FORM_HEADER,
  getClientHeader,
  getHeadersWithClient,
  getStandardHeaders,
  getTokenHeader,
  getTokenHeaders,
  JSON_HEADER,
  KEY_ID_HEADER,
  type OnFailure,
  type OnResponse,
  omitSessionFields,
  runCallbacks,
  type SessionParams,
} from './requestHelpers';
import type { FaceRecord } from './VmDialAccess';

export interface OtaQuery {
  pid: number;
  deviceId: string;
  sessionId: string;
  swVersion: string;
}

export interface OtaVersionInfo {
  /** Nothing means that there is no update. */
  newVersion?: string | null;
  description?: string;
  url?: string;
  fileSize?: number;
}

export interface WeatherRecord {
  city: { pname?: string; secondaryname?: string; name?: string };
  weather: unknown;
  forecast24hours: unknown[];
}

export interface WeatherQuery extends SessionParams {
  longitude: string | number;
  latitude: string | number;
  /** The app's language id. */
  localization: string;
  /** YYYY-MM-DD. */
  dateTime: string;
}

export interface WatchInfoParams extends SessionParams {
  deviceId: string;
  sn: string;
  protocol: string;
  color?: string;
}

interface WatchParams extends SessionParams {
  mac: string;
}

interface WatchPlaceParams extends WatchParams {
  placeId: string | number;
}

/** The account's watches, and what the cloud does for them. */
export class VmDeviceAcess {
  /** What a watch must sign to prove that it is one of the maker's. */
  _onGetDeviceSign(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._getDeviceSign(), request), onSuccess, onFailure);
  }

  /** Has the cloud check what the watch has signed. */
  _onCheckR2AndR2Sign(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(
      HttpPost(UrlUtils._getConfirmationUrl(), omitSessionFields(params), request),
      onSuccess,
      onFailure,
    );
  }

  _onGetDeviceKeyByHttp(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._getMacK1Value(), request), onSuccess, onFailure);
  }

  _onGetAddDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getAddDeviceUrl(params.placeId, params.mac);
    runCallbacks(HttpPost(path, undefined, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  _onGetDeleteDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getDeleteDeviceUrl(params.placeId, params.mac);
    runCallbacks(HttpDelete(path, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  /** Has the cloud check what stands in a watch's QR code. */
  _onCheckQrcode(
    params: WatchParams & { pid: string | number; signature: string; userId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._checkQrcode(params.mac, params.pid, params.signature, params.userId);
    runCallbacks(HttpPost(path, undefined, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  _onGetDeviceListUrl(
    params: SessionParams & { placeId: string | number },
    onSuccess?: OnResponse<AccountWatch[] | undefined>,
    onFailure?: OnFailure,
  ): void {
    const request = {
      headers: getHeadersWithClient(params),
      params: { placeId: params.placeId, ...WatchType },
    };
    runCallbacks(HttpGet(UrlUtils._getDeviceListUrl(), request), onSuccess, onFailure);
  }

  _onCheckOtaAvailable(
    params: SessionParams,
    watches: OtaQuery[],
    onSuccess?: OnResponse<OtaVersionInfo[]>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getHeadersWithClient(params) };
    runCallbacks(HttpPost(UrlUtils._checkOtaAvailable(), watches, request), onSuccess, onFailure);
  }

  _setTimeZone(
    params: SessionParams & { timeZones: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getHeadersWithClient(params), params: { timezone: params.timeZones } };
    runCallbacks(HttpPost(UrlUtils._timeZone(), undefined, request), onSuccess, onFailure);
  }

  /** What was last reported of a watch. */
  _queryVersionAgreementUrl(
    params: SessionParams & { deviceId: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._queryVersionAgreementUrl(), request), onSuccess, onFailure);
  }

  /** Reports a newly read serial number. */
  _setVersionAgreementUrl(params: WatchInfoParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { userId, deviceId, sn, protocol, color } = params;
    const headers = {
      ...FORM_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getTokenHeaders(params),
    };
    const request = { headers, params: { userId, deviceId, sn, protocol, color } };
    runCallbacks(HttpPost(UrlUtils._setVersionAgreementUrl(), undefined, request), onSuccess, onFailure);
  }

  /** The MAC address and the serial number come enciphered. */
  _setWatchDeviceInfo(
    params: WatchInfoParams & { pid: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { deviceId, sn, protocol, color, pid } = params;
    const headers = {
      ...JSON_HEADER,
      ...KEY_ID_HEADER,
      ...getTokenHeader(params),
      ...createRequestIdHeader(),
      ...getClientHeader(params),
    };
    const body = { deviceId, sn, protocol, color, pid };
    runCallbacks(HttpPost(UrlUtils._setWatchDeviceInfo(), body, { headers }), onSuccess, onFailure);
  }

  /** Reports a firmware update that went through. */
  _recordOtaNumber(
    params: SessionParams & { pid: string | number; sn: string; deviceId: string; swVersion: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { pid, sn, deviceId, swVersion } = params;
    const body = { pid, sn, deviceId, swVersion };
    runCallbacks(
      HttpPost(UrlUtils._recordOtaNum(), body, { headers: getStandardHeaders(params) }),
      onSuccess,
      onFailure,
    );
  }

  /** Lets the cloud push messages to this phone. */
  _onDevicePush(
    params: SessionParams & { platform: 'android' | 'IOS'; deviceToken: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { userId, platform, clientId } = params;
    const headers = {
      ...getHeadersWithClient(params),
      'X-VM-Platform': phone.os === 'android' ? 'android' : 'IOS',
    };
    const request = encryptValue(params.deviceToken).then((cipherText) => {
      const deviceToken = { deviceToken: cipherText, pushPlatform: 'umeng' };
      const body = { userId, platform, keyId: X_VM_TOKEN_ID, clientId, deviceToken, language: 'zh-CN' };
      return HttpPut(UrlUtils._getDevicePush(), body, { headers });
    });
    runCallbacks(request, onSuccess, onFailure);
  }

  _onGetWeather(params: WeatherQuery, onSuccess?: OnResponse<WeatherRecord>, onFailure?: OnFailure): void {
    const { longitude, latitude, localization, dateTime } = params;
    const query = { longitude, latitude, localization, dateTime };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getWeather(), request), onSuccess, onFailure);
  }

  /** Whose a watch is: 0 nobody's, 1 this account's, 2 another's. */
  _isDeviceBound(params: WatchParams, onSuccess?: OnResponse<number>, onFailure?: OnFailure): void {
    const { userId, mac, jwtToken } = params;
    const headers = getStandardHeaders({ jwtToken, vmtoken: jwtToken });
    const request = { headers, params: { userId, deviceId: mac } };
    runCallbacks(HttpGet(UrlUtils._isDeviceBound(), request), onSuccess, onFailure);
  }

  /** Gives a watch to the account. Its key proves that it is at hand. */
  _onWatchAddDeviceUrl(
    params: WatchParams & { pid: string | number; watchKey: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { mac, pid, watchKey } = params;
    const body = { mac, pid, signature: EncrypUtils._onGetVmDeviceSignature(mac, watchKey) };
    const request = { headers: getHeadersWithClient(params) };
    runCallbacks(HttpPost(UrlUtils._getWatchAddDeviceUrl(), body, request), onSuccess, onFailure);
  }

  _onWatchDeleteDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { placeId, mac } = params;
    const request = { headers: getHeadersWithClient(params), params: { placeId, deviceId: mac } };
    runCallbacks(HttpDelete(UrlUtils._getWatchDeleteDeviceUrl(), request), onSuccess, onFailure);
  }

  /** What the cloud knows of the faces on a watch. */
  _onGetDialBatch(
    params: SessionParams & { ids: string | readonly (string | number)[] },
    onSuccess?: OnResponse<FaceRecord[]>,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...FORM_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getTokenHeader(params),
    };
    const request = { headers, params: { ids: String(params.ids) } };
    runCallbacks(HttpGet(UrlUtils._getDialBatchUrl(), request), onSuccess, onFailure);
  }
}
