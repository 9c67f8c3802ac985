import { openLogin } from '../../app/navigation/refreshSession';
import { endSession, isSessionEnded } from '../../cloud/endSession';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { _onSignOut } from '../../platform/externalSignIn';
import { Iot } from '../../platform/native/Iot';
import type { HomeScreenBase } from '../HomeScreenBase';
import type { LogoutReason } from '../HomeServices';

/** The sign-in page must stand before it can be told why it shows. */
const REASON_DELAY_MS = 200;
const RETRY_DELAY_MS = 60_000;

/** Ends a session that the account has on another phone by now, or whose password has changed. */
export class Logout {
  /** The reasons that the user knows: a slow cloud may bring the next notice long after they have read them. */
  private readonly shownReasons = new Set<string>();
  private cancelRetry = () => {};

  constructor(private readonly homeScreen: HomeScreenBase) {}

  /** A session that the cloud fails to end goes on for a while. Nobody renews it, and the notice may come only once. */
  _onLogoutFuc(reason: LogoutReason): void {
    getCurrentSession().revoke();
    this.cancelRetry();
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    const finishLogout = () => this._onPopToLoginScreen(reason);
    new VmWatchFetchAccess()._onUserLogOut({ clientId, jwtToken, vmtoken }, finishLogout, ({ code }) => {
      this.homeScreen.log(`the cloud refused the logout: ${code}`);
      if (isSessionEnded('logout', code)) finishLogout();
      else this.cancelRetry = this.homeScreen.runAfter(RETRY_DELAY_MS, () => this._onLogoutFuc(reason));
    });
  }

  /**
   * Lets go of the watches and shows the sign-in page, which tells the reason if there is one. The same end
   * can be noticed in several ways: only the first one releases anything, since the next user may be in.
   */
  _onPopToLoginScreen(reason?: LogoutReason): void {
    const { homeScreen } = this;
    if (!homeScreen.isUnmounted) {
      Iot.devicesManager
        .cancelSppUpdate('', homeScreen.getCardDataDeviceId)
        .catch(() => homeScreen.log('no firmware transfer was cancelled'));
      _onSignOut().catch(() => homeScreen.log('the Google account stays signed in'));
      endSession({ forgetLoginType: reason !== undefined });
      homeScreen.log('disConnectAllDevice');
      openLogin(homeScreen.navigation);
    }
    const reasonName = Object.keys(reason ?? {}).join();
    if (!reason || this.shownReasons.has(reasonName)) return;
    this.shownReasons.add(reasonName);
    // The home tab is closed by then, and its own timers with it.
    homeScreen.clock.setTimeout(() => appEvents.emit('LoginOutEvent', reason), REASON_DELAY_MS);
  }
}
