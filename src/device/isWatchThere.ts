import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { announce } from '../platform/announce';
import { inTime, PATIENCE } from '../platform/inTime';
import { Iot } from '../platform/native/Iot';

/** Whether a command would reach the watch. If not, the user is told. Without an address, any watch will do. */
export async function isWatchThere(mac = '', tip: TranslationKey = 'connect_device_tip'): Promise<boolean> {
  const { isDeviceConnect, isDeviceConnecting } = Iot.devicesManager;
  const isConnected = await inTime(PATIENCE, mac ? isDeviceConnect(mac) : isDeviceConnecting()).catch(
    () => false,
  );
  if (!isConnected) announce(Strings(tip));
  return isConnected;
}
