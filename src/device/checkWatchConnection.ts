import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { Iot } from '../platform/native/Iot';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';

/** Whether a command would reach the watch. Without an address, any watch will do. */
export function isWatchConnected(mac = ''): Promise<boolean> {
  const { isDeviceConnect, isDeviceConnecting } = Iot.devicesManager;
  return withTimeout(DEFAULT_TIMEOUT_MS, mac ? isDeviceConnect(mac) : isDeviceConnecting()).catch(
    () => false,
  );
}

/** The same. If not, the user is told. */
export async function checkWatchConnection(
  mac = '',
  errorKey: TranslationKey = 'connect_device_tip',
): Promise<boolean> {
  const isConnected = await isWatchConnected(mac);
  if (!isConnected) showToast(Strings(errorKey));
  return isConnected;
}
