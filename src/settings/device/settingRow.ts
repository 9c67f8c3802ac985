import type { ScreenNavigation } from '../../app/navigation/types';
import type { ThemeImageKey } from '../../app/theme/imageTheme';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { checkWatchConnection } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';

type Navigation = Pick<ScreenNavigation, 'navigate'>;

/** The navigation and the params with which a row opens its screen. Each screen gets one of the two sets of params. */
export interface RowContext {
  navigation: Navigation;
  paramsWithUserId: { mac: string; pid: string; userId: string };
  paramsWithLoginInfo: { mac: string; pid: string; loginInfo: LoginInfo };
}

export function createRowContext<RowNavigation extends Navigation>(
  navigation: RowNavigation,
  { mac, pid }: { mac: string; pid: string },
  loginInfo: LoginInfo,
): RowContext & { navigation: RowNavigation } {
  const userId = String(loginInfo.userVO.userId);
  return { navigation, paramsWithUserId: { mac, pid, userId }, paramsWithLoginInfo: { mac, pid, loginInfo } };
}

export interface SettingRow<Context extends RowContext = RowContext> {
  type: string;
  icon: ThemeImageKey;
  title: TranslationKey;
  /** The setting can only be opened while the watch is connected. */
  needsConnection?: true;
  open: (context: Context) => unknown;
}

const MIN_TAP_INTERVAL_MS = 400;

/** Opens a setting, or shows why it can't be opened. The second tap of a double tap does nothing. */
export async function openSetting<Context extends RowContext>(
  { type, needsConnection, open }: SettingRow<Context>,
  context: Context,
): Promise<void> {
  if (!TouchFilter.filter(MIN_TAP_INTERVAL_MS, 'SettingRow')) return;
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  try {
    if (!needsConnection || (await checkWatchConnection(context.paramsWithUserId.mac))) await open(context);
  } catch (error) {
    log(`could not be opened: ${(error as Error).message}`);
    toastShort(Strings('device_gallery_error'));
  }
}
