import type { ScreenNavigation } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { NoticeNames } from '../../device/enumerations';
import type { NotificationSettings } from '../../device/notificationSettings';
import { Strings } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ScreenModel } from '../../platform/ScreenModel';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import {
  builtInSources,
  changeAndSaveSettings,
  isForwardingEnabled,
  newApps,
  requestInstalledApps,
  setForwardingEnabled,
} from './forwardedApps';

export interface MoreNotifyMessageParams {
  mac: string;
  pid: string;
  userId: string;
  /** Settings that this screen shares with the previous one. They are changed in place. */
  msgToggle: NotificationSettings;
  allApps?: readonly InstalledAppInfo[];
}

declare module '../../app/navigation/types' {
  interface Routes {
    moreNotifyMessage: MoreNotifyMessageParams;
  }
}

export interface OtherApp {
  packageName: string;
  titleName: string;
  /** URI of the app's icon, if it has one. */
  icon?: string;
  switchValue: boolean;
}

export interface MoreNotifyMessageState {
  loading: boolean;
  msgRenderConfigs: readonly OtherApp[];
}

/** Apps that have a row on the previous screen for every watch model. */
const appsOnPreviousScreen: readonly string[] = builtInSources
  .filter((source) => !newApps.includes(source))
  .map((source) => NoticeNames[source]);

/** Android: selects which other apps may send notifications to the watch. */
export class MoreNotifyMessageScreen extends ScreenModel<MoreNotifyMessageState> {
  constructor(private readonly navigation: ScreenNavigation<MoreNotifyMessageParams>) {
    super({ loading: false, msgRenderConfigs: [] });
  }

  override onMount(): void {
    const { allApps = [] } = this.navigation.params;
    // If the list contains only this app, it isn't complete.
    const isAppListComplete = allApps.some(({ packageName }) => packageName !== NoticeNames.watchmanager);
    log(`${allApps.length} apps are known${isAppListComplete ? '' : ', loading them again'}`);
    if (isAppListComplete) this._onGetOtherApps(allApps);
    else void this._onGetApps();
  }

  /** Switches the notifications of an app on or off. `id` is its package name. */
  _onChangeNotificationItemValue = (id: string, value: boolean): void => {
    const { mac, msgToggle } = this.navigation.params;
    void changeAndSaveSettings(mac, msgToggle, value, (isOn) => {
      setForwardingEnabled(msgToggle, id, isOn);
      this.setState({
        msgRenderConfigs: this.state.msgRenderConfigs.map((row) =>
          row.packageName === id ? { ...row, switchValue: isOn } : row,
        ),
      });
    });
    if (msgToggle.totalToggle) systemServices.requestPermissions(['READ_SMS']).catch(() => {});
  };

  /** Loads the installed apps. */
  private async _onGetApps(): Promise<void> {
    this.setState({ loading: true });
    try {
      this._onGetOtherApps(await requestInstalledApps());
    } catch {
      if (!this.isUnmounted) toastShort(Strings('device_gallery_error'));
    }
    this.setState({ loading: false });
  }

  /** Shows the apps that have no row on the previous screen, sorted by name. */
  private _onGetOtherApps(apps: readonly InstalledAppInfo[]): void {
    const { msgToggle } = this.navigation.params;
    const collator = new Intl.Collator();
    const otherApps = apps
      .filter(({ packageName }) => !appsOnPreviousScreen.includes(packageName))
      .sort((first, second) => collator.compare(first.appName, second.appName));
    this.setState({
      msgRenderConfigs: otherApps.map(({ packageName, appName, icon }) => ({
        packageName: packageName.toLowerCase(),
        titleName: appName,
        icon: icon ? `data:image/png;base64,${icon}` : undefined,
        switchValue: isForwardingEnabled(msgToggle, packageName),
      })),
    });
  }
}

const log = (message: string) => ConsoleLog._onConsoleLog('MoreNotifyMessageScreen', message);
