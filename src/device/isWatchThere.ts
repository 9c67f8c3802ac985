import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { announce } from '../platform/announce';
import { inTime, PATIENCE } from '../platform/inTime';
import { Iot } from '../platform/native/Iot';

/** Whether a command would reach the watch. Without an address, any watch will do. */
export function isReachable(mac = ''): Promise<boolean> {
  const { isDeviceConnect, isDeviceConnecting } = Iot.devicesManager;
  return inTime(PATIENCE, mac ? isDeviceConnect(mac) : isDeviceConnecting()).catch(() => false);
}

/** The same. If not, the user is told. */
export async function isWatchThere(mac = '', tip: TranslationKey = 'connect_device_tip'): Promise<boolean> {
  const isConnected = await isReachable(mac);
  if (!isConnected) announce(Strings(tip));
  return isConnected;
}
