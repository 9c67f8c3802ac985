import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { NoticeNames } from '../../device/enumerations';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import {
  loadNotificationSettings,
  type NotificationSettings,
  requestSmsPermissions,
} from '../../device/notificationSettings';
import { Strings } from '../../i18n/lookup';
import { runIgnoringErrors } from '../../platform/native/createManager';
import { Iot } from '../../platform/native/Iot';
import { onReturnToApp } from '../../platform/onReturnToApp';
import { ScreenModel } from '../../platform/ScreenModel';
import type { InstalledAppInfo } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import {
  alwaysInstalledSources,
  type BuiltInSource,
  builtInSources,
  changeAndSaveSettings,
  isForwardingEnabled,
  newApps,
  requestInstalledApps,
  setForwardingEnabled,
} from './forwardedApps';

export { MSGTOGGLE } from '../../platform/storageKeys';

export interface NotifyMsgParams {
  mac: string;
  pid: string;
  userId: string;
}

declare module '../../app/navigation/types' {
  interface Routes {
    notifyMsgScreen: NotifyMsgParams;
  }
}

export interface NotifyMsgState {
  loading: boolean;
  /** Whether notifications are forwarded at all. */
  totalToggle: boolean;
  /** Whether notifications are forwarded only while the phone is locked. */
  screenOnOff: boolean;
  renderMsgList: readonly { source: BuiltInSource; switchValue: boolean }[];
}

/** Android: selects which notifications are sent to the watch. */
export class NotifyMsgScreen extends ScreenModel<NotifyMsgState> {
  /**
   * The user's notification settings. Undefined until they are loaded. Nothing can be changed before, because that
   * would overwrite them.
   */
  private msgToggle: NotificationSettings | undefined;
  /** Undefined if the phone doesn't return its apps. */
  private allApps: InstalledAppInfo[] | undefined;

  constructor(private readonly navigation: ScreenNavigation<NotifyMsgParams>) {
    super({ loading: true, totalToggle: false, screenOnOff: false, renderMsgList: [] });
  }

  override onMount(): void {
    const focusSubscription = this.navigation.addListener('didFocus', () => this._onScreenFocus());
    this.addCleanup(() => focusSubscription.remove());
    this._onOpenNotification().catch(() => {});
    void this._onGetApps();
  }

  /** Changes one of the two switches that apply to all apps. */
  _onSwitchValue = (name: 'totalToggle' | 'screenOnOff', value: boolean): void => {
    const settings = this.msgToggle;
    if (!settings) {
      void this._onGetMsgValue();
      return;
    }
    if (name === 'totalToggle' && value) requestSmsPermissions();
    this.changeSettings(settings, value, (isOn) => {
      settings[name] = isOn;
      this.setState(name === 'totalToggle' ? { totalToggle: isOn } : { screenOnOff: isOn });
    });
  };

  /** Switches the notifications of one source on or off. */
  _onChangeNoticeSwitchValue = (source: BuiltInSource, value: boolean): void => {
    const settings = this.msgToggle;
    if (!settings) return;
    if (source === 'sms' && value) requestSmsPermissions();
    this.changeSettings(settings, value, (isOn) => {
      setForwardingEnabled(settings, NoticeNames[source], isOn);
      this.setState({
        renderMsgList: this.state.renderMsgList.map((row) =>
          row.source === source ? { source, switchValue: isOn } : row,
        ),
      });
    });
  };

  openMoreApps = (): void => {
    const { mac, pid, userId } = this.navigation.params;
    const { msgToggle, allApps } = this;
    if (msgToggle) this.navigation.navigate('moreNotifyMessage', { mac, pid, userId, msgToggle, allApps });
  };

  private changeSettings(
    settings: NotificationSettings,
    value: boolean,
    applyChange: (isOn: boolean) => void,
  ): void {
    void changeAndSaveSettings(this.navigation.params.mac, settings, value, applyChange);
  }

  /** Opens the system settings if the app has no access to notifications. Without it, the app can't forward any. */
  private async _onOpenNotification(): Promise<void> {
    const { mac } = this.navigation.params;
    if ((await Iot.devicesManager.isNotificationOpenning(mac)) === true) return;
    onReturnToApp(this, () => void this.checkNotificationAccess());
    await Iot.devicesManager.openNotification(mac);
  }

  /** Closes the screen if the user has not given access to notifications. */
  private async checkNotificationAccess(): Promise<void> {
    const { mac } = this.navigation.params;
    const isGranted = await Iot.devicesManager.isNotificationOpenning(mac).catch(() => undefined);
    if (this.isUnmounted || isGranted === undefined) return;
    if (isGranted === true) {
      runIgnoringErrors(() => Iot.appManager.startGetMusic());
      return;
    }
    toastShort(Strings('noticeTip'));
    this.navigation.pop();
  }

  /** Loads the installed apps, then the settings. */
  private async _onGetApps(): Promise<void> {
    this.allApps = await requestInstalledApps().catch(() => undefined);
    if (this.isUnmounted) return;
    if (!this.allApps) toastShort(Strings('device_gallery_error'));
    await this._onGetMsgValue();
    this.setState({ loading: false });
  }

  /** Loads the stored settings, or uses the default ones. */
  private async _onGetMsgValue(): Promise<void> {
    try {
      const storedSettings = await withTimeout(DEFAULT_TIMEOUT_MS, loadNotificationSettings());
      const defaultSettings = {
        totalToggle: true,
        screenOnOff: false,
        packageName: this.getDefaultPackageNames(),
      };
      this.msgToggle = storedSettings?.packageName
        ? { ...defaultSettings, ...storedSettings }
        : defaultSettings;
    } catch {
      if (!this.isUnmounted) toastShort(Strings('device_gallery_error'));
      return;
    }
    const { totalToggle, screenOnOff } = this.msgToggle;
    if (totalToggle || isForwardingEnabled(this.msgToggle, NoticeNames.sms)) requestSmsPermissions();
    const sources = builtInSources.filter(
      (source) => isSecondWatchModel(this.navigation.params.pid) || !newApps.includes(source),
    );
    this.setState({
      totalToggle,
      screenOnOff,
      renderMsgList: sources.map((source) => ({
        source,
        switchValue: this.isSourceOn(source),
      })),
    });
  }

  /** Returns the package names of the built-in sources that are installed. Text messages come last. */
  private getDefaultPackageNames(): string[] {
    const installedSources = builtInSources.filter((source) => source !== 'sms' && this.isInstalled(source));
    return [...installedSources, 'sms' as const].map((source) => NoticeNames[source]);
  }

  private isSourceOn(source: BuiltInSource): boolean {
    return isForwardingEnabled(this.msgToggle ?? {}, NoticeNames[source]) && this.isInstalled(source);
  }

  private isInstalled(source: BuiltInSource): boolean {
    if (alwaysInstalledSources.includes(source) || !this.allApps) return true;
    return this.allApps.some(({ packageName }) => packageName.toLowerCase() === NoticeNames[source]);
  }

  /** Updates the switches that the screen for other apps may have changed. */
  private _onScreenFocus(): void {
    const { renderMsgList } = this.state;
    this.setState({
      renderMsgList: renderMsgList.map((row) =>
        newApps.includes(row.source) ? { ...row, switchValue: this.isSourceOn(row.source) } : row,
      ),
    });
  }
}
