import { openLogin } from '../../app/navigation/refreshSession';
import { endSession, isSessionEnded } from '../../cloud/endSession';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { systemClock } from '../../platform/clock';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { _onSignOut } from '../../platform/externalSignIn';
import { Iot } from '../../platform/native/Iot';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { LogoutReason } from '../HomeServices';

/** The login screen must be open before it can show the reason. */
const SHOW_REASON_DELAY_MS = 200;
const RETRY_DELAY_MS = 60_000;

/** Logs the user out after a login on another phone, or after a change of the password. */
export class Logout {
  /** The reasons that the login screen has shown, as JSON. */
  private readonly shownReasons = new Set<string>();
  private cancelRetry = () => {};

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /**
   * Logs the user out. If the cloud can't end the session now, the logout is repeated later, because the cloud may
   * report only once that the user has logged in elsewhere. Until then, the session isn't renewed.
   */
  _onLogoutFuc(reason: LogoutReason): void {
    getCurrentSession().revoke();
    this.cancelRetry();
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    const finishLogout = () => this._onPopToLoginScreen(reason);
    new VmWatchFetchAccess()._onUserLogOut({ clientId, jwtToken, vmtoken }, finishLogout, ({ code }) => {
      this.homeScreen.log(`the logout failed: ${code}`);
      if (isSessionEnded('logout', code)) finishLogout();
      else
        this.cancelRetry = this.homeScreen.runInForegroundAfter(RETRY_DELAY_MS, () =>
          this._onLogoutFuc(reason),
        );
    });
  }

  /**
   * Disconnects the watches and opens the login screen, which shows the reason, if there is one. The same logout may be
   * reported several times. The reason is shown only once, and the watches are disconnected only the first time,
   * because the next user may be logged in already.
   */
  _onPopToLoginScreen(reason?: LogoutReason): void {
    const { homeScreen } = this;
    if (!homeScreen.isUnmounted) {
      Iot.devicesManager
        .cancelSppUpdate('', homeScreen.getCardDataDeviceId)
        .catch(() => homeScreen.log('no firmware transfer was cancelled'));
      _onSignOut().catch(() => homeScreen.log('the Google account was not logged out'));
      endSession({ forgetLoginType: reason !== undefined });
      homeScreen.log('disConnectAllDevice');
      openLogin(homeScreen.navigation);
    }
    if (!reason || this.shownReasons.has(JSON.stringify(reason))) return;
    this.shownReasons.add(JSON.stringify(reason));
    // Don't use `runAfter`, because the home tab is closed by then, and its timers have ended. Don't use its clock
    // either: in the background, the login screen may need longer to open, and would miss the event. Android pauses the
    // timers of `systemClock` there.
    systemClock.setTimeout(() => appEvents.emit('LoginOutEvent', reason), SHOW_REASON_DELAY_MS);
  }
}
