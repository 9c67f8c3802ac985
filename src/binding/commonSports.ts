import { isKnownToModel, type SportsListSequenceData } from '../device/sportCatalogue';
import { WatchSportTypeUtil } from '../device/WatchSportTypeUtil';
import { ConsoleLog } from '../platform/ConsoleLog';
import { Iot } from '../platform/native/Iot';

/** The watch codes of the user's common sports, without those that the watch does not know. */
export function commonSportCodes({ allSportList }: SportsListSequenceData, pid: string): (number | string)[] {
  const util = new WatchSportTypeUtil();
  const common = allSportList[0]?.data[0] ?? [];
  return common
    .filter(({ key }) => isKnownToModel(key, pid))
    .map(({ key }) => util._getSportBleType(key))
    .filter((code) => code !== undefined);
}

/** A new watch gets the sports that the user has chosen on the one before. */
export function sendCommonSports({ mac, pid }: { mac: string; pid: string }): void {
  new WatchSportTypeUtil()._onGetSportsListSequenceData({}, (sports) => {
    const codes = commonSportCodes(sports, pid);
    if (codes.length === 0) return;
    ConsoleLog._onConsoleLog('DeviceAddScreen', `sportsBleType:${JSON.stringify(codes)}`);
    Iot.devicesManager.setCommonSportsType(mac, codes).catch(() => {});
  });
}
