import { Iot } from '../../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/** What people tell their watches apart by. */
export const getMacSuffix = (mac: string) => mac.slice(8, 12);

/** The MAC address of the watch whose link came up last, until that link ends. */
export const lastConnection = { mac: '' };

/** The watches that are linked now. When the phone does not tell, the last news of a link counts. */
export function getConnectedMacs(): Promise<string[]> {
  return requestConnectedMacs().catch(() => (lastConnection.mac ? [lastConnection.mac] : []));
}

/** Fails when the phone does not tell. */
export async function requestConnectedMacs(): Promise<string[]> {
  return JSON.parse(await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.getAllConnectedDevice()));
}

export function disconnectWatch(mac: string): void {
  Iot.devicesManager.disConnectDevice(mac).catch(() => {});
}
