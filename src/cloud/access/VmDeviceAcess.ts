import type { AccountWatch } from '../../platform/DataCache';
import { phone } from '../../platform/phone';
import { EncrypUtils } from '../EncrypUtils';
import { HttpDelete, HttpGet, HttpPost, HttpPut } from '../http';
import UrlUtils, { X_VM_TOKEN_ID } from '../UrlUtils';
import { WatchType } from '../watchType';
import {
  answer,
  bothTokens,
  client,
  encryptValue,
  FORM_TYPE,
  JSON_TYPE,
  keyId,
  type OnFailure,
  type OnResponse,
  ownFields,
  requestId,
  type SessionParams,
  sessionToken,
  standard,
  standardWithClient,
} from './requestHelpers';
import type { FaceRecord } from './VmDialAccess';

export interface OtaQuestion {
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

export interface WatchInfo extends SessionParams {
  deviceId: string;
  sn: string;
  protocol: string;
  color?: string;
}

interface OfWatch extends SessionParams {
  mac: string;
}

interface WatchInPlace extends OfWatch {
  placeId: string | number;
}

/** The account's watches, and what the cloud does for them. */
export class VmDeviceAcess {
  /** What a watch must sign to prove that it is one of the maker's. */
  _onGetDeviceSign(params: OfWatch, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: standard(params), params: ownFields(params) };
    answer(HttpGet(UrlUtils._getDeviceSign(), request), onSuccess, onFailure);
  }

  /** Has the cloud check what the watch has signed. */
  _onCheckR2AndR2Sign(params: OfWatch, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: standard(params) };
    answer(HttpPost(UrlUtils._getConfirmationUrl(), ownFields(params), request), onSuccess, onFailure);
  }

  _onGetDeviceKeyByHttp(params: OfWatch, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const request = { headers: standard(params), params: ownFields(params) };
    answer(HttpGet(UrlUtils._getMacK1Value(), request), onSuccess, onFailure);
  }

  _onGetAddDeviceUrl(params: WatchInPlace, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getAddDeviceUrl(params.placeId, params.mac);
    answer(HttpPost(path, undefined, { headers: standard(params) }), onSuccess, onFailure);
  }

  _onGetDeleteDeviceUrl(params: WatchInPlace, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const path = UrlUtils._getDeleteDeviceUrl(params.placeId, params.mac);
    answer(HttpDelete(path, { headers: standard(params) }), onSuccess, onFailure);
  }

  /** Has the cloud check what stands in a watch's QR code. */
  _onCheckQrcode(
    params: OfWatch & { pid: string | number; signature: string; userId: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const path = UrlUtils._checkQrcode(params.mac, params.pid, params.signature, params.userId);
    answer(HttpPost(path, undefined, { headers: standard(params) }), onSuccess, onFailure);
  }

  _onGetDeviceListUrl(
    params: SessionParams & { placeId: string | number },
    onSuccess?: OnResponse<AccountWatch[] | undefined>,
    onFailure?: OnFailure,
  ): void {
    const request = {
      headers: standardWithClient(params),
      params: { placeId: params.placeId, ...WatchType },
    };
    answer(HttpGet(UrlUtils._getDeviceListUrl(), request), onSuccess, onFailure);
  }

  _onCheckOtaAvailable(
    params: SessionParams,
    watches: OtaQuestion[],
    onSuccess?: OnResponse<OtaVersionInfo[]>,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standardWithClient(params) };
    answer(HttpPost(UrlUtils._checkOtaAvailable(), watches, request), onSuccess, onFailure);
  }

  _setTimeZone(
    params: SessionParams & { timeZones: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standardWithClient(params), params: { timezone: params.timeZones } };
    answer(HttpPost(UrlUtils._timeZone(), undefined, request), onSuccess, onFailure);
  }

  /** What was last reported of a watch. */
  _queryVersionAgreementUrl(
    params: SessionParams & { deviceId: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const request = { headers: standard(params), params: ownFields(params) };
    answer(HttpGet(UrlUtils._queryVersionAgreementUrl(), request), onSuccess, onFailure);
  }

  /** Reports a newly read serial number. */
  _setVersionAgreementUrl(params: WatchInfo, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { userId, deviceId, sn, protocol, color } = params;
    const headers = { ...FORM_TYPE, ...requestId(), ...keyId, ...bothTokens(params) };
    const request = { headers, params: { userId, deviceId, sn, protocol, color } };
    answer(HttpPost(UrlUtils._setVersionAgreementUrl(), undefined, request), onSuccess, onFailure);
  }

  /** The MAC address and the serial number come enciphered. */
  _setWatchDeviceInfo(
    params: WatchInfo & { pid: string | number },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { deviceId, sn, protocol, color, pid } = params;
    const headers = { ...JSON_TYPE, ...keyId, ...sessionToken(params), ...requestId(), ...client(params) };
    const body = { deviceId, sn, protocol, color, pid };
    answer(HttpPost(UrlUtils._setWatchDeviceInfo(), body, { headers }), onSuccess, onFailure);
  }

  /** Reports a firmware update that went through. */
  _recordOtaNumber(
    params: SessionParams & { pid: string | number; sn: string; deviceId: string; swVersion: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { pid, sn, deviceId, swVersion } = params;
    const body = { pid, sn, deviceId, swVersion };
    answer(HttpPost(UrlUtils._recordOtaNum(), body, { headers: standard(params) }), onSuccess, onFailure);
  }

  /** Lets the cloud push messages to this phone. */
  _onDevicePush(
    params: SessionParams & { platform: 'android' | 'IOS'; deviceToken: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { userId, platform, clientId } = params;
    const headers = {
      ...standardWithClient(params),
      'X-VM-Platform': phone.kind === 'android' ? 'android' : 'IOS',
    };
    const request = encryptValue(params.deviceToken).then((cipherText) => {
      const deviceToken = { deviceToken: cipherText, pushPlatform: 'umeng' };
      const body = { userId, platform, keyId: X_VM_TOKEN_ID, clientId, deviceToken, language: 'zh-CN' };
      return HttpPut(UrlUtils._getDevicePush(), body, { headers });
    });
    answer(request, onSuccess, onFailure);
  }

  _onGetWeather(params: WeatherQuery, onSuccess?: OnResponse<WeatherRecord>, onFailure?: OnFailure): void {
    const { longitude, latitude, localization, dateTime } = params;
    const query = { longitude, latitude, localization, dateTime };
    const request = { headers: standard(params), params: query };
    answer(HttpGet(UrlUtils._getWeather(), request), onSuccess, onFailure);
  }

  /** Whose a watch is: 0 nobody's, 1 this account's, 2 another's. */
  _isDeviceBound(params: OfWatch, onSuccess?: OnResponse<number>, onFailure?: OnFailure): void {
    const { userId, mac, jwtToken } = params;
    const headers = standard({ jwtToken, vmtoken: jwtToken });
    const request = { headers, params: { userId, deviceId: mac } };
    answer(HttpGet(UrlUtils._isDeviceBound(), request), onSuccess, onFailure);
  }

  /** Gives a watch to the account. Its key proves that it is at hand. */
  _onWatchAddDeviceUrl(
    params: OfWatch & { pid: string | number; watchKey: string },
    onSuccess?: OnResponse,
    onFailure?: OnFailure,
  ): void {
    const { mac, pid, watchKey } = params;
    const body = { mac, pid, signature: EncrypUtils._onGetVmDeviceSignature(mac, watchKey) };
    const request = { headers: standardWithClient(params) };
    answer(HttpPost(UrlUtils._getWatchAddDeviceUrl(), body, request), onSuccess, onFailure);
  }

  _onWatchDeleteDeviceUrl(params: WatchInPlace, onSuccess?: OnResponse, onFailure?: OnFailure): void {
    const { placeId, mac } = params;
    const request = { headers: standardWithClient(params), params: { placeId, deviceId: mac } };
    answer(HttpDelete(UrlUtils._getWatchDeleteDeviceUrl(), request), onSuccess, onFailure);
  }

  /** What the cloud knows of the faces on a watch. */
  _onGetDialBatch(
    params: SessionParams & { ids: string | readonly (string | number)[] },
    onSuccess?: OnResponse<FaceRecord[]>,
    onFailure?: OnFailure,
  ): void {
    const headers = { ...FORM_TYPE, ...requestId(), ...keyId, ...sessionToken(params) };
    const request = { headers, params: { ids: String(params.ids) } };
    answer(HttpGet(UrlUtils._getDialBatchUrl(), request), onSuccess, onFailure);
  }
}
