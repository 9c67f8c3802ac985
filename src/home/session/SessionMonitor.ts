import { refreshSession } from '../../app/navigation/refreshSession';
import { CommonUtils } from '../../cloud/CommonUtils';
import { isSessionEnded, needsNewTokens } from '../../cloud/endSession';
import { ProductInfoManager } from '../../cloud/ProductInfoManager';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { MqttInitConfig } from '../../platform/native/RNIotMqttManager';
import { phone } from '../../platform/phone';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { LogoutReason } from '../HomeServices';
import { Logout } from './Logout';

/** Renews the session, and notices when it has ended. An account can only be used on one phone at a time. */
export class SessionMonitor {
  private readonly cloud = new VmWatchFetchAccess();
  private readonly logout: Logout;

  constructor(private readonly homeScreen: HomeScreenBase) {
    this.logout = new Logout(homeScreen);
  }

  /** Opens the login, because the phone no longer knows who is logged in. */
  endSessionWithoutUser(): void {
    this.logout._onPopToLoginScreen();
  }

  /** Renews the tokens if they are older than `maxTokenAgeDays`. 0 renews them at once. */
  _isCheckToken(maxTokenAgeDays?: number): void {
    refreshSession(this.homeScreen.navigation, maxTokenAgeDays);
  }

  /** Checks whether the account is still active on this phone. If not, logs the user out. */
  _onCheckClientIdIsNew(): void {
    const { loginInfo, state } = this.homeScreen;
    if (!loginInfo) return;
    const tokens = DataCache.getInstance().autoLoginCache;
    tokens.clientId ||= state.clientId;
    this.cloud._onCheckClientIdUrl(
      {
        jwtToken: tokens.jwtToken,
        clientId: tokens.clientId,
        userId: String(loginInfo.userVO.userId),
        pid: Number(state.pid),
      },
      ({ data }) => {
        this.homeScreen.log(`the account is active on this phone: ${data}`);
        // A response without data also means that another phone is the active one.
        if (!data && !this.homeScreen.isUnmounted) this._onLogoutFuc({ loginOut: true });
      },
      ({ code }) => {
        this.homeScreen.log(`it could not be checked whether the account is active on this phone: ${code}`);
        if (needsNewTokens(code)) this._isCheckToken(0);
      },
    );
  }

  /** Opens the push connection. */
  _onMqttInit(): void {
    if (!this.homeScreen.loginInfo) return;
    const { appMqUrl, placeId, token, groupId, userId } = this.homeScreen.loginInfo.userVO;
    const config: MqttInitConfig = {
      clientId: this.homeScreen.state.clientId,
      mqttUrl: appMqUrl,
      userName: placeId,
      psdToken: token,
      groupId,
      placeId,
      userId: String(userId),
    };
    Iot.mqttManager
      .initMqttSDK(JSON.stringify(config))
      .catch(() => this.homeScreen.log('the push connection was not opened'));
  }

  /** Registers the phone's push token in the cloud. */
  _onDevicePush(userId: number, deviceToken: string): void {
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    const platform = phone.os === 'android' ? 'android' : 'IOS';
    this.cloud._onDevicePush(
      { userId, platform, clientId, deviceToken, jwtToken, vmtoken },
      () => this.homeScreen.log('the push token was registered'),
      ({ code }) => this.homeScreen.log(`the push token was not registered: ${code}`),
    );
  }

  /** Updates the product catalogue. If the cloud reports that the session has ended, opens the login. */
  _onCheckProductInfo(): void {
    void ProductInfoManager._checkLocalProductInfoData(
      () => this.homeScreen.log('the product catalogue is up to date'),
      (code) => {
        this.homeScreen.log(`the product catalogue was not updated: ${code}`);
        if (!isSessionEnded('catalogue', code) || this.homeScreen.isUnmounted) return;
        Iot.devicesManager.cancelAddTask(this.homeScreen.getCardDataDeviceId).catch(() => {});
        this.logout._onPopToLoginScreen();
      },
    );
  }

  /** Encrypts a remembered account that is still stored as plain text. Reading it is enough for that. */
  _onAesAccountInfo(): void {
    CommonUtils._onGetAccountInfo(
      () => {},
      () => {},
    );
  }

  /** Logs the user out. */
  _onLogoutFuc(reason: LogoutReason): void {
    this.logout._onLogoutFuc(reason);
  }
}
