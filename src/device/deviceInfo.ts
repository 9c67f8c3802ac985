/*
 * Keeps one entry per watch with its serial number and firmware version in `DataCache`. Saving
 * first filters out the watch's old entry, then appends the new one.
 */
import { ConsoleLog } from '../platform/ConsoleLog';
import { type AboutDeviceEntry, DataCache } from '../platform/DataCache';
import { isSameWatch } from './presence/connectTypes';

/** Returns the serial number and firmware version that the watch reported at its last connection. */
export function getDeviceInfo(mac: string): AboutDeviceEntry | undefined {
  return DataCache.getInstance().aboutDevicesInfo.find(({ key }) => isSameWatch(key, mac));
}

export function saveAboutDevicesInfo(mac: string, sn: string, softVersion: string): void {
  // Only the middle part is logged: of 17 characters, those from index 7 to 15.
  const partialMac = mac.slice(Math.max(0, Math.floor(mac.length / 2) - 1), -1);
  ConsoleLog._onConsoleLog('AboutDevices', `mac:${partialMac}, sn:${sn}, version:${softVersion}`);
  // An empty address is logged but not stored, as its entry would belong to no watch.
  if (mac) saveEntries([...getEntriesExcept(mac), { key: mac.toUpperCase(), sn, softVersion }]);
}

export function deleteAboutDevicesInfo(mac: string): void {
  saveEntries(getEntriesExcept(mac));
}

const getEntriesExcept = (mac: string) =>
  DataCache.getInstance().aboutDevicesInfo.filter(({ key }) => !isSameWatch(key, mac));

function saveEntries(entries: AboutDeviceEntry[]): void {
  const cache = DataCache.getInstance();
  cache.aboutDevicesInfo = entries;
  cache.saveAboutDeviceInfo(entries);
}
