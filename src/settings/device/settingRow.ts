import type { ScreenNavigation } from '../../app/navigation/types';
import type { PictureSlot } from '../../app/theme/imageTheme';
import { toastShort } from '../../app/widgets/toast';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isWatchThere } from '../../device/isWatchThere';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { ConsoleLog } from '../../platform/ConsoleLog';

type Navigation = Pick<ScreenNavigation, 'navigate'>;

/** What a row opens its page with: a watch, and whose it is. Some pages want the user's id, some the whole login. */
export interface RowTap {
  navigation: Navigation;
  withUser: { mac: string; pid: string; userId: string };
  withLogin: { mac: string; pid: string; loginInfo: LoginInfo };
}

export function rowTap(
  navigation: Navigation,
  { mac, pid }: { mac: string; pid: string },
  loginInfo: LoginInfo,
): RowTap {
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
  open: (tap: Tap) => unknown;
}

/** Who taps another row while the first one waits for the watch wants the other. */
let lastTap: RowTap | undefined;

/** Opens a setting, or tells the user why not. */
export async function openRow<Tap extends RowTap>(
  { type, needsWatch, open }: SettingRow<Tap>,
  tap: Tap,
): Promise<void> {
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  lastTap = tap;
  const isWanted = () => lastTap === tap;
  const navigate: Navigation['navigate'] = (...page) => {
    if (isWanted()) tap.navigation.navigate(...page);
  };
  if (needsWatch && !(await isWatchThere(tap.withUser.mac))) return;
  if (!isWanted()) return;
  try {
    await open({ ...tap, navigation: { navigate } });
  } catch (error) {
    log(`did not open: ${(error as Error).message}`);
    if (isWanted()) toastShort(Strings('device_gallery_error'));
  }
}
