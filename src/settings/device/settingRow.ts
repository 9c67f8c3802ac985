import type { ScreenNavigation } from '../../app/navigation/types';
import type { ThemeImageKey } from '../../app/theme/imageTheme';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isWatchConnected } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';

type Navigation = Pick<ScreenNavigation, 'navigate'>;

/** What a row opens its page with: a watch, and whose it is. Some pages want the user's id, some the whole login. */
export interface RowContext {
  navigation: Navigation;
  userParams: { mac: string; pid: string; userId: string };
  loginParams: { mac: string; pid: string; loginInfo: LoginInfo };
  /** Whether the list still is that of this watch; without it, it always is. */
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

/** One setting of a watch in a list of them. */
export interface SettingRow<Context extends RowContext = RowContext> {
  type: string;
  icon: ThemeImageKey;
  title: TranslationKey;
  /** It only opens for a watch that is connected. */
  needsConnection?: true;
  open: (context: Context, showMessage: (text: TranslationKey) => void) => unknown;
}

/** The row that waits for its watch. */
let pendingRow: { type: string; mac: string; navigation: Navigation } | undefined;

/**
 * Opens a setting, or tells the user why not. A slow watch is asked once, however often its row is tapped. Who has
 * turned to another row, watch or page meanwhile hears no more of it.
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
    log(`did not open: ${(error as Error).message}`);
    showMessage('device_gallery_error');
  }
  blurSubscription.remove();
  clearPendingRow();
}
