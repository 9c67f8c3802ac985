import { openLogin } from '../../app/navigation/refreshSession';
import { endSession, isSessionEnded } from '../../cloud/endSession';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { _onSignOut } from '../../platform/signIn';
import type { HomeCore } from '../HomeCore';
import type { SessionEnd } from '../HomeParts';

/** The sign-in page must stand before it can be told why it shows. */
const ANNOUNCEMENT_DELAY = 200;
const RETRY_DELAY = 60_000;

/** Ends a session that the account has on another phone by now, or whose password has changed. */
export class Logout {
  /** The reasons that the user knows: a slow cloud may bring the next notice long after they have read them. */
  private readonly told = new Set<string>();
  private cancelRetry = () => {};

  constructor(private readonly home: HomeCore) {}

  /** A session that the cloud fails to end goes on for a while. Nobody renews it, and the notice may come only once. */
  _onLogoutFuc(reason: SessionEnd): void {
    getCurrentSession().revoke();
    this.cancelRetry();
    const { clientId, jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
    const end = () => this._onPopToLoginScreen(reason);
    new VmWatchFetchAccess()._onUserLogOut({ clientId, jwtToken, vmtoken }, end, ({ code }) => {
      this.home.log(`the cloud refused the logout: ${code}`);
      if (isSessionEnded('logout', code)) end();
      else this.cancelRetry = this.home.runAfter(RETRY_DELAY, () => this._onLogoutFuc(reason));
    });
  }

  /**
   * Lets go of the watches and shows the sign-in page, which tells the reason if there is one. The same end
   * can be noticed in several ways: only the first one releases anything, since the next user may be in.
   */
  _onPopToLoginScreen(reason?: SessionEnd): void {
    const { home } = this;
    if (!home.isUnmounted) {
      Iot.devicesManager
        .cancelSppUpdate('', home.getCardDataDeviceId)
        .catch(() => home.log('no firmware transfer was cancelled'));
      _onSignOut().catch(() => home.log('the Google account stays signed in'));
      endSession({ forgetLoginType: reason !== undefined });
      home.log('disConnectAllDevice');
      openLogin(home.navigation);
    }
    const name = Object.keys(reason ?? {}).join();
    if (!reason || this.told.has(name)) return;
    this.told.add(name);
    // The home tab is closed by then, and its own timers with it.
    home.clock.setTimeout(() => appEvents.emit('LoginOutEvent', reason), ANNOUNCEMENT_DELAY);
  }
}
