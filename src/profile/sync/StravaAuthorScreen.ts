import { showError } from '../../app/widgets/showError';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { encryptValue } from '../../cloud/access/requestHelpers';
import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { Strings } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { decryptValue } from '../../platform/fieldCipher';
import { Iot } from '../../platform/native/Iot';
import { ScreenModel } from '../../platform/ScreenModel';
import { systemServices } from '../../platform/systemServices';

declare module '../../app/navigation/types' {
  interface Routes {
    stravaAuthorScreen: object;
  }
}

/** Stored on the phone and in the cloud instead of a code if Strava isn't connected. */
const NO_CODE = 'null';

interface StravaState {
  /** Whether the Strava account is connected. */
  stravaAuth: boolean;
  isBusy: boolean;
}

/**
 * Connects the user's Strava account. The phone gets an authorization code from Strava, and the cloud uses it to upload
 * workouts there.
 */
export class StravaAuthorScreen extends ScreenModel<StravaState> {
  private readonly session = getCurrentSession();

  constructor() {
    super({ stravaAuth: false, isBusy: false });
  }

  override onMount(): void {
    void this.loadConnectionState();
  }

  private async loadConnectionState(): Promise<void> {
    const encryptedCode = await Iot.appManager.getStravaCode().catch(() => null);
    const code = await decryptValue(encryptedCode ?? undefined);
    const isConnected = code !== undefined && code !== NO_CODE;
    this._onShowRevokeOrAuth(isConnected && DataCache.getInstance().ownsStravaConnection);
  }

  /** Shows the button to disconnect or to connect Strava. */
  private _onShowRevokeOrAuth(stravaAuth: boolean): void {
    this.log(stravaAuth ? 'connected' : 'not connected');
    this.setState({ stravaAuth });
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('StravaAuthorScreen', message);
  }

  /** Connects or disconnects Strava. The second tap of a double tap would undo this, so it's ignored. */
  readonly toggleConnection = async (): Promise<void> => {
    if (this.state.isBusy || !TouchFilter.filter()) return;
    this.setState({ isBusy: true });
    if (await systemServices.isOnline().catch(() => false)) {
      const isConnected = await (this.state.stravaAuth ? this._onStravaRevoke() : this._onStravaAuth());
      this._onShowRevokeOrAuth(isConnected);
    } else {
      toastShort(Strings('no_network'));
    }
    this.setState({ isBusy: false });
  };

  /** Connects Strava. Returns whether it is connected now. */
  private async _onStravaAuth(): Promise<boolean> {
    const stravaCode = await Iot.appManager.stravaAuth().catch(() => null);
    if (!stravaCode) return false;
    try {
      await this.sendStravaCode(stravaCode);
      if (!this.session.hasEnded) DataCache.getInstance().assignStravaConnection();
      return true;
    } catch (failure) {
      showError(failure);
      await this.deleteStravaCode();
      return false;
    }
  }

  /**
   * Disconnects Strava. Returns true if this fails, because Strava stays connected until the cloud has deleted the
   * authorization code.
   */
  private async _onStravaRevoke(): Promise<boolean> {
    try {
      await this.sendStravaCode(await encryptValue(NO_CODE));
    } catch (failure) {
      showError(failure);
      return true;
    }
    await this.deleteStravaCode();
    return false;
  }

  private async sendStravaCode(stravaCode: string): Promise<void> {
    await callCloudAs(this.session, new VmWatchFetchAccess()._onSaveStravaCode, { stravaCode });
  }

  private async deleteStravaCode(): Promise<void> {
    await Iot.appManager.deleteStravaCode().catch(() => this.log('deleting the code from the phone failed'));
  }
}
