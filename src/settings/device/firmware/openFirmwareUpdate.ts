import type { ScreenNavigation } from '../../../app/navigation/types';
import { toastShort } from '../../../app/widgets/toast';
import { checkWatchConnection } from '../../../device/checkWatchConnection';
import { Strings } from '../../../i18n/lookup';

export interface FirmwareUpdateParams {
  mac: string;
  pid: string;
  /** What the opener knows; the watch is asked again. */
  swVersion: string;
  /** Percent; -1 when the watch hasn't told. */
  battery: number;
  /** Called after each failure, and once when the user leaves after a success. */
  otaCallback?: (mac: string, pid: string, success: boolean, hasReconnected: boolean) => void;
}

const MIN_BATTERY_PERCENT = 20;
const UNKNOWN_BATTERY = -1;

export const isBatteryLow = (battery: number) => battery !== UNKNOWN_BATTERY && battery < MIN_BATTERY_PERCENT;

/** Opens the update page, or says what is in the way. */
export async function openFirmwareUpdate(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  params: FirmwareUpdateParams,
): Promise<void> {
  if (await checkWatchConnection(params.mac)) openUpdateScreen(navigation, params);
}

/** For a watch that is there. */
export function openUpdateScreen(
  navigation: Pick<ScreenNavigation, 'navigate'>,
  params: FirmwareUpdateParams,
): void {
  if (isBatteryLow(params.battery)) toastShort(Strings('update_failed_battery'));
  else navigation.navigate('otaScreen', params);
}
