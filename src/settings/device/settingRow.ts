import type { ScreenNavigation } from '../../app/navigation/types';
import type { PictureSlot } from '../../app/theme/imageTheme';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isReachable } from '../../device/checkWatchConnection';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';

type Navigation = Pick<ScreenNavigation, 'navigate'>;

/** What a row opens its page with: a watch, and whose it is. Some pages want the user's id, some the whole login. */
export interface RowTap {
  navigation: Navigation;
  withUser: { mac: string; pid: string; userId: string };
  withLogin: { mac: string; pid: string; loginInfo: LoginInfo };
  /** Whether the list still is that of this watch; without it, it always is. */
  isShown?: () => boolean;
}

export function rowTap<From extends Navigation>(
  navigation: From,
  { mac, pid }: { mac: string; pid: string },
  loginInfo: LoginInfo,
): RowTap & { navigation: From } {
  const userId = String(loginInfo.userVO.userId);
  return { navigation, withUser: { mac, pid, userId }, withLogin: { mac, pid, loginInfo } };
}

/** One setting of a watch in a list of them. */
export interface SettingRow<Tap extends RowTap = RowTap> {
  type: string;
  icon: PictureSlot;
  title: TranslationKey;
  /** It only opens for a watch that is connected. */
  needsWatch?: true;
  open: (tap: Tap, tell: (text: TranslationKey) => void) => unknown;
}

/** The row that waits for its watch. */
let waiting: { type: string; mac: string; navigation: Navigation } | undefined;

/**
 * Opens a setting, or tells the user why not. A slow watch is asked once, however often its row is tapped. Who has
 * turned to another row, watch or page meanwhile hears no more of it.
 */
export async function openRow<Tap extends RowTap>(
  { type, needsWatch, open }: SettingRow<Tap>,
  tap: Tap & { navigation: Pick<ScreenNavigation, 'addListener'> },
): Promise<void> {
  const { navigation, isShown = () => true, withUser } = tap;
  const { mac } = withUser;
  if (waiting?.type === type && waiting.mac === mac && waiting.navigation === navigation) return;
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  const own = { type, mac, navigation };
  waiting = own;
  const isWanted = () => waiting === own && isShown();
  const end = () => {
    if (waiting === own) waiting = undefined;
  };
  const blur = navigation.addListener('didBlur', end);
  const tell = (text: TranslationKey) => {
    if (isWanted()) toastShort(Strings(text));
  };
  const navigate: Navigation['navigate'] = (...page) => {
    if (isWanted()) navigation.navigate(...page);
  };
  try {
    if (needsWatch && !(await isReachable(mac))) tell('connect_device_tip');
    else if (isWanted()) await open({ ...tap, navigation: { navigate } }, tell);
  } catch (error) {
    log(`did not open: ${(error as Error).message}`);
    tell('device_gallery_error');
  }
  blur.remove();
  end();
}
