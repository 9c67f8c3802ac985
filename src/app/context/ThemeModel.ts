import { onReturnToApp } from '../../platform/onReturnToApp';
import { type Phone, phone } from '../../platform/phone';
import { ScreenModel } from '../../platform/ScreenModel';
import { ThemeType } from '../theme/enumerations';
import { ThemeRegistry } from '../theme/registry';
import type { Theme } from '../theme/theme';

export interface ThemeConfigOverride {
  accentColor: string;
}

export interface ThemeState {
  readonly themeId: ThemeType;
  readonly theme: Theme;
  /** Whether the theme follows the phone's colour scheme. */
  readonly followSystem: boolean;
  /** A random number that changes together with the accent colour, so that screens render again. */
  readonly updateSeed: number;
}

/** Stores the user's theme settings. */
export interface ThemeStore {
  getAppInfoCache(): Promise<{
    themeId?: string;
    themeFollowSystem?: boolean;
    themeConfigOverride?: ThemeConfigOverride;
  }>;
  saveTheme(themeId: string): void;
  saveThemeFollowSystem(followSystem: boolean): void;
  saveThemeConfigOverride(override: ThemeConfigOverride): void;
}

export const initialThemeState: ThemeState = {
  themeId: ThemeType.light,
  theme: ThemeRegistry.light,
  followSystem: phone.osVersion >= (phone.os === 'ios' ? 13 : 28),
  updateSeed: 0,
};

/** Selects the theme of the app: the user's choice, or the one that matches the phone. */
export class ThemeModel extends ScreenModel<ThemeState> {
  /** Counts the changes, so that a read of the store that started before a change can't undo it. */
  private themeChangeCount = 0;
  private accentChangeCount = 0;

  constructor(
    private readonly themeStore: ThemeStore,
    private readonly systemTheme: Pick<Phone, 'getColorScheme' | 'onColorSchemeChange'> = phone,
  ) {
    super(initialThemeState);
  }

  override onMount(): void {
    void this._loadThemeSetting();
    const subscription = this.systemTheme.onColorSchemeChange(this._loadThemeSetting);
    this.addCleanup(() => subscription.remove());
    onReturnToApp(this, () => void this._loadThemeSetting());
    this.listen('ChangeTheme', ({ theme }) => {
      if (theme === ThemeType.custom) this._setFollowSystem(true);
      else this._setTheme(theme);
    });
  }

  /** Reads the stored theme settings and applies them. */
  _loadThemeSetting = async (): Promise<void> => {
    const { themeChangeCount, accentChangeCount } = this;
    const storedSettings = await this.themeStore.getAppInfoCache().catch(() => undefined);
    if (storedSettings && accentChangeCount === this.accentChangeCount)
      applyAccentColor(storedSettings.themeConfigOverride);
    if (themeChangeCount !== this.themeChangeCount) return;
    if (!storedSettings) {
      this.showSystemTheme();
      return;
    }
    if (storedSettings.themeFollowSystem) this.followSystemTheme();
    else this.applyTheme(storedSettings.themeId ?? ThemeType.light, false);
  };

  /** Selects a theme, which then no longer follows the phone. */
  _setTheme = (themeId: string): void => {
    this.themeChangeCount++;
    this.applyTheme(themeId, false);
  };

  /** Sets whether the theme follows the phone's colour scheme. */
  _setFollowSystem = (followSystem: boolean): void => {
    this.themeChangeCount++;
    if (followSystem) {
      this.followSystemTheme();
    } else {
      this.setState({ followSystem });
      this.themeStore.saveThemeFollowSystem(followSystem);
    }
  };

  /** Changes the accent colour of the light and the dark theme. */
  _setThemeConfigOverride = (override: ThemeConfigOverride): void => {
    this.accentChangeCount++;
    applyAccentColor(override);
    this.setState({ updateSeed: Math.random() * Number.MAX_VALUE });
    this.themeStore.saveThemeConfigOverride(override);
  };

  /** Shows the phone's theme without storing it, because the user hasn't selected a theme yet. */
  private showSystemTheme(): void {
    const themeId = this.systemTheme.getColorScheme();
    if (themeId && this.state.followSystem) this.setState({ themeId, theme: ThemeRegistry[themeId] });
  }

  private followSystemTheme(): void {
    const themeId = this.systemTheme.getColorScheme();
    if (themeId) this.applyTheme(themeId, true);
  }

  private applyTheme(requestedThemeId: string, followSystem: boolean): void {
    const themeId = isThemeId(requestedThemeId) ? requestedThemeId : ThemeType.light;
    this.setState({ themeId, theme: ThemeRegistry[themeId], followSystem });
    this.themeStore.saveTheme(themeId);
    this.themeStore.saveThemeFollowSystem(followSystem);
  }
}

function isThemeId(themeId: string): themeId is ThemeType {
  return Object.hasOwn(ThemeRegistry, themeId);
}

function applyAccentColor(override: ThemeConfigOverride | undefined): void {
  if (!override?.accentColor) return;
  ThemeRegistry.light.colorTheme.accentColor = override.accentColor;
  ThemeRegistry.dark.colorTheme.accentColor = override.accentColor;
}
