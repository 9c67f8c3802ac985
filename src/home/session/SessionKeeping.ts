/*
 * Checks with the cloud whether the session still holds, and opens the push link for the logged-in
 * user. Failures are sorted by their code: some renew the tokens, some end the session, and the
 * others are only logged. Every way out goes through one `Logout`, either with a reason after the
 * cloud has been asked to end the session, or directly to the login screen without one. Cloud
 * answers can arrive after the home has closed, so the callbacks that end the session check
 * `isUnmounted` first.
 */
import { refreshSession } from '../../app/navigation/refreshSession';
import { CommonUtils } from '../../cloud/CommonUtils';
import { isSessionEnded, needsNewTokens } from '../../cloud/endSession';
import { ProductInfoManager } from '../../cloud/ProductInfoManager';
import { needSessionWhile } from '../../cloud/signInAgain';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { isActivityRunning } from '../../device/activities';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import type { MqttInitConfig } from '../../platform/native/RNIotMqttManager';
import { phone } from '../../platform/phone';
import type { HomeCore } from '../HomeCore';
import type { SessionEnd } from '../HomeParts';
import { Logout } from './Logout';

/** Only one phone at a time is signed in to an account: this keeps the session, and notices when it is over. */
export class SessionKeeping {
  private readonly cloud = new VmWatchFetchAccess();
  /**
   * It remembers the reasons already shown and the pending retry, so all logouts must share this
   * instance. A new one would show the same reason again.
   */
  private readonly logout: Logout;

  constructor(private readonly home: HomeCore) {
    this.logout = new Logout(home);
    needSessionWhile(() => isActivityRunning('workout'));
  }

  /** The phone doesn't know any more who is signed in. */
  endUnknown(): void {
    if (!this.home.isUnmounted) this.logout._onPopToLoginScreen();
  }

  /** Renews tokens older than `days`; 0 renews at once. */
  _isCheckToken(days?: number): void {
    refreshSession(this.home.navigation, days);
  }

  /**
   * Does nothing before the login data is there. An answer other than exactly `false`, such as
   * undefined, leaves the session alone.
   */
  _onCheckClientIdIsNew(): void {
    const { loginInfo, state } = this.home;
    if (!loginInfo) return;
    const session = DataCache.getInstance().autoLoginCache;
    // The request needs a client ID. A cached one takes precedence over that of the home.
    session.clientId ||= state.clientId;
    this.cloud._onCheckClientIdUrl(
      {
        jwtToken: session.jwtToken,
        clientId: session.clientId,
        userId: String(loginInfo.userVO.userId),
        pid: Number(state.pid),
      },
      ({ data }) => {
        this.home.log(`the account is active on this phone: ${data}`);
        // If the home closed while the request was pending, a logout now could hit the next user.
        if (data === false && !this.home.isUnmounted) this._onLogoutFuc({ loginOut: true });
      },
      ({ code }) => {
        this.home.log(`whether the account is active on this phone is unknown: ${code}`);
        if (needsNewTokens(code)) this._isCheckToken(0);
      },
    );
  }

  _onMqttInit(): void {
    if (!this.home.loginInfo) return;
    const { appMqUrl, placeId, token, groupId, userId } = this.home.loginInfo.userVO;
    // `placeId` is also the user name, and `token` the password. An undefined `groupId` disappears
    // from the JSON string.
    const config: MqttInitConfig = {
      clientId: this.home.state.clientId,
      mqttUrl: appMqUrl,
      userName: placeId,
      psdToken: token,
      groupId,
      placeId,
      userId: String(userId),
    };
    Iot.mqttManager.initMqttSDK(JSON.stringify(config)).catch(() => this.home.log('no push link'));
  }

  _onDevicePush(userId: number, deviceToken: string): void {
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    const platform = phone.kind === 'android' ? 'android' : 'IOS';
    this.cloud._onDevicePush(
      { userId, platform, clientId, deviceToken, jwtToken, vmtoken },
      () => this.home.log('the cloud can push to this phone'),
      ({ code }) => this.home.log(`the cloud cannot push to this phone: ${code}`),
    );
  }

  /**
   * Only a failure that `isSessionEnded` accepts for the catalogue leads to the login screen, for
   * example 1004 but not 500. No logout request is sent, and without a reason the login type is
   * kept.
   */
  _onCheckProductInfo(): void {
    void ProductInfoManager._checkLocalProductInfoData(
      () => this.home.log('the product catalogue is fresh'),
      (code) => {
        this.home.log(`the product catalogue was not refreshed: ${code}`);
        if (!isSessionEnded('catalogue', code) || this.home.isUnmounted) return;
        // A watch may still be in the middle of being added. Whether cancelling works doesn't
        // matter for the logout, so a failure is ignored.
        Iot.devicesManager.cancelAddTask(this.home.getCardDataDeviceId).catch(() => {});
        this.logout._onPopToLoginScreen();
      },
    );
  }

  /** Reading a remembered account that is still in the clear stores it enciphered. */
  _onAesAccountInfo(): void {
    // The account itself isn't needed here, so both callbacks are empty.
    CommonUtils._onGetAccountInfo(
      () => {},
      () => {},
    );
  }

  _onLogoutFuc(reason: SessionEnd): void {
    this.logout._onLogoutFuc(reason);
  }
}
