import type { ScreenNavigation } from '../../app/navigation/types';
import type { ThemeImageKey } from '../../app/theme/imageTheme';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isWatchConnected } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';

type Navigation = Pick<ScreenNavigation, 'navigate'>;

/** The navigation and the params with which a row opens its screen. Each screen gets one of the two sets of params. */
export interface RowContext {
  navigation: Navigation;
  userParams: { mac: string; pid: string; userId: string };
  loginParams: { mac: string; pid: string; loginInfo: LoginInfo };
  /** Whether the list still shows this watch. If left out, it always does. */
  isWatchShown?: () => boolean;
}

export function createRowContext<RowNavigation extends Navigation>(
  navigation: RowNavigation,
  { mac, pid }: { mac: string; pid: string },
  loginInfo: LoginInfo,
): RowContext & { navigation: RowNavigation } {
  const userId = String(loginInfo.userVO.userId);
  return { navigation, userParams: { mac, pid, userId }, loginParams: { mac, pid, loginInfo } };
}

export interface SettingRow<Context extends RowContext = RowContext> {
  type: string;
  icon: ThemeImageKey;
  title: TranslationKey;
  /** The setting can only be opened while the watch is connected. */
  needsConnection?: true;
  open: (context: Context, showMessage: (text: TranslationKey) => void) => unknown;
}

/** The row that the user has tapped and whose watch hasn't responded yet. */
let pendingRow: { type: string; mac: string; navigation: Navigation } | undefined;

/**
 * Opens a setting, or shows why it can't be opened. Further taps on the row are ignored until the watch has responded.
 * If the user selects another row, watch or screen in the meantime, nothing is opened or shown.
 */
export async function openSetting<Context extends RowContext>(
  { type, needsConnection, open }: SettingRow<Context>,
  context: Context & { navigation: Pick<ScreenNavigation, 'addListener'> },
): Promise<void> {
  const { navigation, isWatchShown = () => true, userParams } = context;
  const { mac } = userParams;
  if (pendingRow?.type === type && pendingRow.mac === mac && pendingRow.navigation === navigation) return;
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  const openedRow = { type, mac, navigation };
  pendingRow = openedRow;
  const isStillWanted = () => pendingRow === openedRow && isWatchShown();
  const clearPendingRow = () => {
    if (pendingRow === openedRow) pendingRow = undefined;
  };
  const blurSubscription = navigation.addListener('didBlur', clearPendingRow);
  const showMessage = (text: TranslationKey) => {
    if (isStillWanted()) toastShort(Strings(text));
  };
  const navigate: Navigation['navigate'] = (...args) => {
    if (isStillWanted()) navigation.navigate(...args);
  };
  try {
    if (needsConnection && !(await isWatchConnected(mac))) showMessage('connect_device_tip');
    else if (isStillWanted()) await open({ ...context, navigation: { navigate } }, showMessage);
  } catch (error) {
    log(`could not be opened: ${(error as Error).message}`);
    showMessage('device_gallery_error');
  }
  blurSubscription.remove();
  clearPendingRow();
}
