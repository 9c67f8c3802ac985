import type { ScreenNavigation } from '../../../app/navigation/types';
import { toastShort } from '../../../app/widgets/toast';
import { checkWatchConnection } from '../../../device/checkWatchConnection';
import { Strings } from '../../../i18n/lookup';

export interface FirmwareUpdateParams {
  mac: string;
  pid: string;
  /** Firmware version that the previous screen knows. The watch is asked again. */
  swVersion: string;
  /** Battery level in percent, or -1 if it isn't known. */
  battery: number;
  /** Called after each failed attempt, and once when the user closes the screen after a successful update. */
  otaCallback?: (mac: string, pid: string, success: boolean, hasReconnected: boolean) => void;
}

const MIN_BATTERY_PERCENT = 20;
const UNKNOWN_BATTERY = -1;

export const isBatteryLow = (battery: number) => battery !== UNKNOWN_BATTERY && battery < MIN_BATTERY_PERCENT;

/** Opens the update screen, or shows why it can't be opened. */
export async function openUpdateIfConnected(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  params: FirmwareUpdateParams,
): Promise<void> {
  if (await checkWatchConnection(params.mac)) openUpdateScreen(navigation, params);
}

/** Opens the update screen for a watch that is known to be connected, or shows that its battery is too low. */
export function openUpdateScreen(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  params: FirmwareUpdateParams,
): void {
  if (isBatteryLow(params.battery)) toastShort(Strings('update_failed_battery'));
  else navigation.navigate('otaScreen', params);
}
