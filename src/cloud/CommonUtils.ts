import { DataCache } from '../platform/DataCache';
import { _onAESDecrypt, _onAESEncrypt } from '../platform/fieldCipher';
import { Iot } from '../platform/native/Iot';
import { phone } from '../platform/phone';
import {
  _delSpecialText,
  _onCapitalizeWords,
  _onMillennialsChangeNumber,
  _onNumberWithCommas,
  _toUpperCaseFirst,
  capitalizeFirstLetter,
} from '../platform/texts';
import { _onGetAccountInfo, _onSetAesAccountInfo } from './accountStore';
import { _uploadDeviceMsg } from './activationReports';
import { loginSuccessSaveUserInfo } from './saveLoginInfo';
import { _onGetRefreshToken } from './tokenRefresh';

/** Gives the account screens and the main tabs access to functions for the session, for texts and for personal data. */
export class CommonUtils {
  static _delSpecialText = _delSpecialText;
  static capitalizeFirstLetter = capitalizeFirstLetter;
  static _onNumberWithCommas = _onNumberWithCommas;
  static _onMillennialsChangeNumber = _onMillennialsChangeNumber;
  static _onCapitalizeWords = _onCapitalizeWords;

  static _onAESEncrypt = _onAESEncrypt;
  static _onAESDecrypt = _onAESDecrypt;

  static _onGetRefreshToken = _onGetRefreshToken;
  static loginSuccessSaveUserInfo = loginSuccessSaveUserInfo;
  static _onSetAesAccountInfo = _onSetAesAccountInfo;
  static _onGetAccountInfo = _onGetAccountInfo;
  static _uploadDeviceMsg = _uploadDeviceMsg;

  /** On Android, renews the token of the Strava connection if it belongs to this user. */
  static _refreshStravaToken(): void {
    if (phone.os === 'android' && DataCache.getInstance().ownsStravaConnection)
      Iot.appManager.refreshStravaToken().catch(() => {});
  }

  _toUpperCaseFirst = _toUpperCaseFirst;
}
