import { inTime, PATIENCE } from '../../platform/inTime';
import { Iot } from '../../platform/native/Iot';

/** What people tell their watches apart by. */
export const lastDigits = (mac: string) => mac.slice(8, 12);

/** The watches that are linked now; none when the phone does not tell. */
export async function linkedWatches(): Promise<string[]> {
  try {
    return JSON.parse(await inTime(PATIENCE, Iot.devicesManager.getAllConnectedDevice()));
  } catch {
    return [];
  }
}

export function drop(mac: string): void {
  Iot.devicesManager.disConnectDevice(mac).catch(() => {});
}
