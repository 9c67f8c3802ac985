import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { Iot } from '../platform/native/Iot';
import { showToast } from '../platform/showToast';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';

/** Whether the watch is connected. Without a MAC address, whether any watch is. */
export function isWatchConnected(mac = ''): Promise<boolean> {
  const { isDeviceConnect, isDeviceConnecting } = Iot.devicesManager;
  return withTimeout(DEFAULT_TIMEOUT_MS, mac ? isDeviceConnect(mac) : isDeviceConnecting()).catch(
    () => false,
  );
}

/** Like `isWatchConnected`, but shows an error message if the watch isn't connected. */
export async function checkWatchConnection(
  mac = '',
  errorKey: TranslationKey = 'connect_device_tip',
): Promise<boolean> {
  const isConnected = await isWatchConnected(mac);
  if (!isConnected) showToast(Strings(errorKey));
  return isConnected;
}
