import type { ScreenNavigation } from '../../app/navigation/types';
import type { PictureSlot } from '../../app/theme/imageTheme';
import type { LoginInfo } from '../../cloud/loginInfo';
import { isWatchThere } from '../../device/isWatchThere';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { announce } from '../../platform/announce';
import { ConsoleLog } from '../../platform/ConsoleLog';

/** What a row opens its page with: a watch, and whose it is. Some pages want the user's id, some the whole login. */
export interface RowTap {
  navigation: ScreenNavigation;
  withUser: { mac: string; pid: string; userId: string };
  withLogin: { mac: string; pid: string; loginInfo: LoginInfo };
}

export function rowTap(
  navigation: ScreenNavigation,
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

/** Opens a setting, or tells the user why not. */
export async function openRow<Tap extends RowTap>(
  { type, needsWatch, open }: SettingRow<Tap>,
  tap: Tap,
): Promise<void> {
  const log = (message: string) => ConsoleLog._onConsoleLog('SettingRow', `${type} ${message}`);
  log('was tapped');
  if (needsWatch && !(await isWatchThere(tap.withUser.mac))) return;
  try {
    await open(tap);
  } catch (error) {
    log(`did not open: ${(error as Error).message}`);
    announce(Strings('device_gallery_error'));
  }
}
