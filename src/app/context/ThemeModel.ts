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
  /** True while the theme goes with the phone's colour scheme. */
  readonly followSystem: boolean;
  /** Changes whenever the contents of the shared theme records have changed. */
  readonly updateSeed: number;
}

/** Where the user's choice is kept. */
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

export const initialTheme: ThemeState = {
  themeId: ThemeType.light,
  theme: ThemeRegistry.light,
  followSystem: phone.version >= (phone.kind === 'ios' ? 13 : 28),
  updateSeed: 0,
};

/** Decides which theme the app shows: the user's choice, or the one that suits the phone. */
export class ThemeModel extends ScreenModel<ThemeState> {
  /** Counted so that an answer of the store that is older than a choice can't undo it. */
  private themeChoices = 0;
  private accentChoices = 0;

  constructor(
    private readonly settings: ThemeStore,
    private readonly system: Pick<Phone, 'colorScheme' | 'onColorSchemeChange'> = phone,
  ) {
    super(initialTheme);
  }

  override onMount(): void {
    void this._loadThemeSetting();
    const schemeChanges = this.system.onColorSchemeChange(this._loadThemeSetting);
    this.addCleanup(() => schemeChanges.remove());
    onReturnToApp(this, () => void this._loadThemeSetting());
    this.listen('ChangeTheme', ({ theme }) => {
      if (theme === ThemeType.custom) this._setFollowSystem(true);
      else this._setTheme(theme);
    });
  }

  _loadThemeSetting = async (): Promise<void> => {
    const { themeChoices, accentChoices } = this;
    const setting = await this.settings.getAppInfoCache().catch(() => undefined);
    if (setting && accentChoices === this.accentChoices) paintAccent(setting.themeConfigOverride);
    if (themeChoices !== this.themeChoices) return;
    if (!setting) {
      this.suitPhone();
      return;
    }
    if (setting.themeFollowSystem) this.followPhone();
    else this.show(setting.themeId ?? ThemeType.light, false);
  };

  _setTheme = (themeId: string): void => {
    this.themeChoices++;
    this.show(themeId, false);
  };

  _setFollowSystem = (followSystem: boolean): void => {
    this.themeChoices++;
    if (followSystem) {
      this.followPhone();
    } else {
      this.setState({ followSystem });
      this.settings.saveThemeFollowSystem(followSystem);
    }
  };

  _setThemeConfigOverride = (override: ThemeConfigOverride): void => {
    this.accentChoices++;
    paintAccent(override);
    this.setState({ updateSeed: Math.random() * Number.MAX_VALUE });
    this.settings.saveThemeConfigOverride(override);
  };

  /** On a new installation nobody has chosen yet, and nothing is worth storing. */
  private suitPhone(): void {
    const themeId = this.system.colorScheme();
    if (themeId && this.state.followSystem) this.setState({ themeId, theme: ThemeRegistry[themeId] });
  }

  private followPhone(): void {
    const scheme = this.system.colorScheme();
    if (scheme) this.show(scheme, true);
  }

  private show(wishedId: string, followSystem: boolean): void {
    const themeId = isThemeId(wishedId) ? wishedId : ThemeType.light;
    this.setState({ themeId, theme: ThemeRegistry[themeId], followSystem });
    this.settings.saveTheme(themeId);
    this.settings.saveThemeFollowSystem(followSystem);
  }
}

function isThemeId(themeId: string): themeId is ThemeType {
  return Object.hasOwn(ThemeRegistry, themeId);
}

function paintAccent(override: ThemeConfigOverride | undefined): void {
  if (!override?.accentColor) return;
  ThemeRegistry.light.colorTheme.accentColor = override.accentColor;
  ThemeRegistry.dark.colorTheme.accentColor = override.accentColor;
}
