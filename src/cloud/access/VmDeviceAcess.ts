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
  getClientIdHeader,
  getHeadersWithClientId,
  getJwtTokenHeader,
  getStandardHeaders,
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
  /** Missing if there is no update. */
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
  /** ID of the app's language. */
  localization: string;
  /** Format: YYYY-MM-DD. */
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

/** Requests about the watches of the account, and for the watches, e.g. weather and firmware. */
export class VmDeviceAcess {
  /** Requests the data that a watch has to sign to prove that it's from the manufacturer. */
  _onGetDeviceSign(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._getDeviceSign(), request), onSuccess, onFailure);
  }

  /** Lets the cloud verify the signature of the watch. */
  _onCheckR2AndR2Sign(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params) };
    runCallbacks(
      HttpPost(UrlUtils._getConfirmationUrl(), omitSessionFields(params), request),
      onSuccess,
      onFailure,
    );
  }

  /** Requests the Bluetooth key of a watch. */
  _onGetDeviceKeyByHttp(params: WatchParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._getMacK1Value(), request), onSuccess, onFailure);
  }

  /**
   * Adds a watch to the account without a signature. The app doesn't use this request, because the native modules add
   * watches themselves.
   */
  _onGetAddDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getAddDeviceUrl(params.placeId, params.mac);
    runCallbacks(HttpPost(path, undefined, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  /** Removes a watch from the account. The app uses `_onWatchDeleteDeviceUrl` instead. */
  _onGetDeleteDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getDeleteDeviceUrl(params.placeId, params.mac);
    runCallbacks(HttpDelete(path, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  /** Lets the cloud verify the QR code of a watch. */
  _onCheckQrcode(
    params: WatchParams & { pid: string | number; signature: string; userId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._checkQrcode(params.mac, params.pid, params.signature, params.userId);
    runCallbacks(HttpPost(path, undefined, { headers: getStandardHeaders(params) }), onSuccess, onFailure);
  }

  /** Requests the watches of the account. */
  _onGetDeviceListUrl(
    params: SessionParams & { placeId: string | number },
    onSuccess?: OnResponse<AccountWatch[] | undefined>,
    onFailure?: OnFailure,
  ): void {
    const request = {
      headers: getHeadersWithClientId(params),
      params: { placeId: params.placeId, ...WatchType },
    };
    runCallbacks(HttpGet(UrlUtils._getDeviceListUrl(), request), onSuccess, onFailure);
  }

  /** Requests the latest firmware versions for the given watches. */
  _onCheckOtaAvailable(
    params: SessionParams,
    watches: OtaQuery[],
    onSuccess?: OnResponse<OtaVersionInfo[]>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getHeadersWithClientId(params) };
    runCallbacks(HttpPost(UrlUtils._checkOtaAvailable(), watches, request), onSuccess, onFailure);
  }

  /** Reports the user's time zone. */
  _setTimeZone(
    params: SessionParams & { timeZones: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getHeadersWithClientId(params), params: { timezone: params.timeZones } };
    runCallbacks(HttpPost(UrlUtils._timeZone(), undefined, request), onSuccess, onFailure);
  }

  /** Requests the serial number and the protocol version that were last reported for a watch. */
  _queryVersionAgreementUrl(
    params: SessionParams & { deviceId: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: getStandardHeaders(params), params: omitSessionFields(params) };
    runCallbacks(HttpGet(UrlUtils._queryVersionAgreementUrl(), request), onSuccess, onFailure);
  }

  /** Reports the serial number and the protocol version of a watch. */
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

  /** Reports the data of a watch. The caller encrypts the MAC address and the serial number. */
  _setWatchDeviceInfo(
    params: WatchInfoParams & { pid: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { deviceId, sn, protocol, color, pid } = params;
    const headers = {
      ...JSON_HEADER,
      ...KEY_ID_HEADER,
      ...getJwtTokenHeader(params),
      ...createRequestIdHeader(),
      ...getClientIdHeader(params),
    };
    const body = { deviceId, sn, protocol, color, pid };
    runCallbacks(HttpPost(UrlUtils._setWatchDeviceInfo(), body, { headers }), onSuccess, onFailure);
  }

  /** Reports a successful firmware update. */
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

  /** Registers this phone for push messages from the cloud. */
  _onDevicePush(
    params: SessionParams & { platform: 'android' | 'IOS'; deviceToken: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { userId, platform, clientId } = params;
    const headers = {
      ...getHeadersWithClientId(params),
      'X-VM-Platform': phone.os === 'android' ? 'android' : 'IOS',
    };
    const responsePromise = encryptValue(params.deviceToken).then((cipherText) => {
      const deviceToken = { deviceToken: cipherText, pushPlatform: 'umeng' };
      const body = { userId, platform, keyId: X_VM_TOKEN_ID, clientId, deviceToken, language: 'zh-CN' };
      return HttpPut(UrlUtils._getDevicePush(), body, { headers });
    });
    runCallbacks(responsePromise, onSuccess, onFailure);
  }

  /** Requests the current weather and the forecast for the watch. */
  _onGetWeather(params: WeatherQuery, onSuccess?: OnResponse<WeatherRecord>, onFailure?: OnFailure): void {
    const { longitude, latitude, localization, dateTime } = params;
    const query = { longitude, latitude, localization, dateTime };
    const request = { headers: getStandardHeaders(params), params: query };
    runCallbacks(HttpGet(UrlUtils._getWeather(), request), onSuccess, onFailure);
  }

  /** Requests who owns a watch. 0: nobody, 1: this user, 2: another user. */
  _isDeviceBound(params: WatchParams, onSuccess?: OnResponse<number>, onFailure?: OnFailure): void {
    const { userId, mac, jwtToken } = params;
    const headers = getStandardHeaders({ jwtToken, vmtoken: jwtToken });
    const request = { headers, params: { userId, deviceId: mac } };
    runCallbacks(HttpGet(UrlUtils._isDeviceBound(), request), onSuccess, onFailure);
  }

  /**
   * Adds a watch to the account. The signature proves that the phone has the key of the watch. The native modules send
   * this request themselves when they bind a watch.
   */
  _onWatchAddDeviceUrl(
    params: WatchParams & { pid: string | number; watchKey: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { mac, pid, watchKey } = params;
    const body = { mac, pid, signature: EncrypUtils._onGetVmDeviceSignature(mac, watchKey) };
    const request = { headers: getHeadersWithClientId(params) };
    runCallbacks(HttpPost(UrlUtils._getWatchAddDeviceUrl(), body, request), onSuccess, onFailure);
  }

  /** Removes a watch from the account. */
  _onWatchDeleteDeviceUrl(params: WatchPlaceParams, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { placeId, mac } = params;
    const request = { headers: getHeadersWithClientId(params), params: { placeId, deviceId: mac } };
    runCallbacks(HttpDelete(UrlUtils._getWatchDeleteDeviceUrl(), request), onSuccess, onFailure);
  }

  /** Requests the data of the watch faces with the given IDs. */
  _onGetDialBatch(
    params: SessionParams & { ids: string | readonly (string | number)[] },
    onSuccess?: OnResponse<FaceRecord[]>,
    onFailure?: OnFailure,
  ): void {
    const headers = {
      ...FORM_HEADER,
      ...createRequestIdHeader(),
      ...KEY_ID_HEADER,
      ...getJwtTokenHeader(params),
    };
    const request = { headers, params: { ids: String(params.ids) } };
    runCallbacks(HttpGet(UrlUtils._getDialBatchUrl(), request), onSuccess, onFailure);
  }
}
