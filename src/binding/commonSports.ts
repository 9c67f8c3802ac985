import { requestCommonSports } from '../cloud/commonSportsRequests';
import {
  createUserSportLists,
  isSupportedByModel,
  type SportsListSequenceData,
} from '../device/sportCatalogue';
import { WatchSportTypeUtil } from '../device/WatchSportTypeUtil';
import { ConsoleLog } from '../platform/ConsoleLog';
import { Iot } from '../platform/native/Iot';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../platform/withTimeout';

/** Returns the watch's codes for the user's common sports. Sports that the watch model doesn't support are left out. */
export function getCommonSportCodes(
  { allSportList }: SportsListSequenceData,
  pid: string,
): (number | string)[] {
  const sportTypes = new WatchSportTypeUtil();
  const commonSports = allSportList[0]?.data[0] ?? [];
  return commonSports
    .filter(({ key }) => isSupportedByModel(key, pid))
    .map(({ key }) => sportTypes._getSportBleType(key))
    .filter((code) => code !== undefined);
}

/** Sends the user's common sports to a new watch. If this fails, the user can send them from the sports screen. */
export async function sendCommonSports({ mac, pid }: { mac: string; pid: string }): Promise<void> {
  try {
    const codes = getCommonSportCodes(await requestCommonSports(createUserSportLists), pid);
    if (codes.length === 0) return;
    ConsoleLog._onConsoleLog('DeviceAddScreen', `sportsBleType:${JSON.stringify(codes)}`);
    await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.setCommonSportsType(mac, codes));
  } catch {
    ConsoleLog._onConsoleLog('DeviceAddScreen', 'the common sports could not be sent');
  }
}
