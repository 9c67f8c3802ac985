import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/** Returns the last digits of a MAC address, which are shown after the name of the watch. */
export const getMacSuffix = (mac: string) => mac.slice(8, 12);

/** The watch that was connected last. The MAC address is empty after it has been disconnected. */
export const lastConnection = { mac: '' };

/**
 * Returns the MAC addresses of the connected watches. If the phone doesn't respond, returns the one in
 * `lastConnection`.
 */
export function getConnectedMacs(): Promise<string[]> {
  return requestConnectedMacs().catch(() => (lastConnection.mac ? [lastConnection.mac] : []));
}

/** Like `getConnectedMacs`, but throws an error if the phone doesn't respond. */
export async function requestConnectedMacs(): Promise<string[]> {
  return JSON.parse(await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getAllConnectedDevice()));
}

export function disconnectWatch(mac: string): void {
  Iot.devicesManager.disConnectDevice(mac).catch(() => {});
}
