import { inTime, PATIENCE } from '../../platform/inTime';
import { Iot } from '../../platform/native/Iot';

/** What people tell their watches apart by. */
export const lastDigits = (mac: string) => mac.slice(8, 12);

/** The MAC address of the watch whose link came up last, until that link ends. */
export const lastLink = { mac: '' };

/** The watches that are linked now. When the phone does not tell, the last news of a link counts. */
export function linkedWatches(): Promise<string[]> {
  return toldLinks().catch(() => (lastLink.mac ? [lastLink.mac] : []));
}

/** Fails when the phone does not tell. */
export async function toldLinks(): Promise<string[]> {
  return JSON.parse(await inTime(PATIENCE, Iot.devicesManager.getAllConnectedDevice()));
}

export function drop(mac: string): void {
  Iot.devicesManager.disConnectDevice(mac).catch(() => {});
}
