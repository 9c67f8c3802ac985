import { ThemeType } from '../../app/theme/enumerations';
import { DataCache } from '../../platform/DataCache';
import { appEvents } from '../../platform/events';
import { ScreenModel } from '../../platform/ScreenModel';

declare module '../../app/navigation/types' {
  interface Routes {
    displaySettingScreen: object;
  }
}

/** Lets the user select a theme. The screen only emits an event, whose listener applies and saves the theme. */
export class DisplaySettingScreen extends ScreenModel<{ theme: ThemeType | undefined }> {
  constructor() {
    super({ theme: undefined });
  }

  override onMount(): void {
    void this._onInitCurrentThemeData();
  }

  /** Selects the saved theme. */
  private async _onInitCurrentThemeData(): Promise<void> {
    const appInfo = await DataCache.getInstance()
      .getAppInfoCache()
      .catch(() => undefined);
    const followsSystem = appInfo?.themeFollowSystem ?? true;
    this.setState({ theme: followsSystem ? ThemeType.custom : (appInfo?.themeId as ThemeType) });
  }

  /** Called when the user selects a theme. */
  readonly _onDisplayItemClick = (theme: ThemeType): void => {
    if (theme === this.state.theme) return;
    this.setState({ theme });
    appEvents.emit('ChangeTheme', { theme });
  };
}
