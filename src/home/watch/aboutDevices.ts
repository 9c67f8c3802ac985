/*
 * Replaces a watch's entry in the cached list of devices and saves the list.
 */
import { isSameWatch } from '../../device/ConnectDevicePresence';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';

/** Keeps what a watch says of itself, for when it is not connected. */
export function saveAboutDevicesInfo(mac: string, sn: string, softVersion: string): void {
  // Logs only a part of the address: of 17 characters, those at indexes 7 to 15.
  const partOfMac = mac.slice(Math.max(0, Math.floor(mac.length / 2) - 1), -1);
  ConsoleLog._onConsoleLog(
    'HomeScreen',
    `saveAboutDevicesInfo mac:${partOfMac}, sn:${sn}, version:${softVersion}`,
  );
  if (!mac) return;
  const cache = DataCache.getInstance();
  // Dropping the earlier entry first keeps a single one for this watch, now at the end.
  const others = cache.aboutDevicesInfo.filter(({ key }) => !isSameWatch(key, mac));
  cache.aboutDevicesInfo = [...others, { key: mac.toUpperCase(), sn, softVersion }];
  cache.saveAboutDeviceInfo(cache.aboutDevicesInfo);
}
