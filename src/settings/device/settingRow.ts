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
  paramsWithUserId: { mac: string; pid: string; userId: string };
  paramsWithLoginInfo: { mac: string; pid: string; loginInfo: LoginInfo };
  /** Whether the list still shows this watch. If left out, it always does. */
  isWatchShown?: () => boolean;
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
  open: (context: Context, showMessage: (messageKey: TranslationKey) => void) => unknown;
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
  const { navigation, isWatchShown = () => true, paramsWithUserId } = context;
  const { mac } = paramsWithUserId;
  const isAlreadyPending =
    pendingRow?.type === type && pendingRow.mac === mac && pendingRow.navigation === navigation;
  if (isAlreadyPending) return;
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  const tappedRow = { type, mac, navigation };
  pendingRow = tappedRow;
  const clearPendingRow = () => {
    if (pendingRow === tappedRow) pendingRow = undefined;
  };
  const blurSubscription = navigation.addListener('didBlur', clearPendingRow);

  const shouldContinue = () => pendingRow === tappedRow && isWatchShown();
  // These two do nothing if the user has selected something else in the meantime.
  const showMessage = (messageKey: TranslationKey) => {
    if (shouldContinue()) toastShort(Strings(messageKey));
  };
  const navigate: Navigation['navigate'] = (...args) => {
    if (shouldContinue()) navigation.navigate(...args);
  };

  try {
    if (needsConnection && !(await isWatchConnected(mac))) showMessage('connect_device_tip');
    else if (shouldContinue()) await open({ ...context, navigation: { navigate } }, showMessage);
  } catch (error) {
    log(`could not be opened: ${(error as Error).message}`);
    showMessage('device_gallery_error');
  }
  blurSubscription.remove();
  clearPendingRow();
}
